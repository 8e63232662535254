// The standard button. It shrinks while it is pressed, and clicks when the finger is lifted near
// the point where it came down. Objects that are added to its model shrink with it.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

namespace ravel {

class Game;

/// The look of a long button: its background picture ("btn-green", "btn-blue" ...), icon and text.
struct Caption {
    std::string back = "btn-green";
    std::string icon{};
    std::string text{};
    float width = 224;
    /// If true, the text is a price. It is then set in the body font, and the button gets a guard.
    bool isPrice = false;
};
/// Buttons that show nothing but a price in gems or money look the same on all screens.
inline Caption gemPrice(int gems, float width = Caption{}.width) {
    return {"btn-gold", "gem", std::to_string(gems), width, true};
}
inline Caption moneyPrice(std::string price, float width = Caption{}.width) {
    return {"btn-gold", "", std::move(price), width, true};
}

class BtnNew : public Group {
public:
    /// A button without a picture. Add its content to the model.
    BtnNew(Game& game, Callback onRelease);
    /// A button with a single picture, which is also its name. While pressed it shows the picture
    /// with the suffix "-down", if there is one.
    BtnNew(Game& game, const std::string& picture, Callback onRelease);
    BtnNew(Game& game, const Caption& caption, Callback onRelease);

    Callback returnFunction;
    std::string sound = "ui_button";  ///< empty: no sound
    /// If true, the button also keeps touches that don't click it. If false, objects below it get
    /// them as well.
    bool isTrue = true;

    Group& getModel() const { return *model_; }
    /// Changes the text of a long button.
    void setText(std::string text);
    /// Adds the cost to a long button, right of its text.
    void addCost(std::string_view icon, int cost);
    /// Adds a text to the button. While pressed, it has the colour `pressed`.
    Ref<Text> addText(Vec2 place, std::string text, const TextStyle& style, Color pressed);
    /// A disabled button looks the same, but ignores touches and lets them through.
    void disable(bool isDisabled = true);
    bool isDisabled() const { return !listener_.isActive(); }
    /// A locked button is grey and disabled.
    void lock(bool isLocked = true);

private:
    struct Label {
        Ref<Text> text;
        Color up, down;
    };

    void showPictures(Ref<Image> back, const std::string& picture);
    bool eventTouch(const Touch& touch);
    void press(std::optional<int> finger);

    Game& game_;
    Ref<Group> model_;
    Ref<Image> back_;
    Ref<Text> words_;
    Ref<Image> icon_;
    std::vector<Label> labels_;
    const Picture* up_ = nullptr;
    const Picture* down_ = nullptr;
    Handle listener_;
    Scope pressed_;
    std::optional<int> finger_;
};

}  // namespace ravel
