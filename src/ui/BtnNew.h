// The button of all screens. It shrinks under the finger and clicks when the finger is lifted on it
// near to where it came down. What is put into its model shrinks with it.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

namespace ravel {

class Game;

/// A long button: which of the pictures "btn-green", "btn-blue" ... it is, and what stands on it.
struct Caption {
    std::string back = "btn-green";
    std::string icon{};
    std::string text{};
    float width = 224;
    bool isPrice = false;  ///< its text is one: in the face of plain words, and under guard
};
/// What costs gems or money looks the same on all screens, and has nothing on it but its price.
inline Caption gemPrice(int gems, float width = Caption{}.width) {
    return {"btn-gold", "gem", std::to_string(gems), width, true};
}
inline Caption moneyPrice(std::string price, float width = Caption{}.width) {
    return {"btn-gold", "", std::move(price), width, true};
}

class BtnNew : public Group {
public:
    /// Without a look of its own: fill its model.
    BtnNew(Game& game, Callback onRelease);
    /// One picture, which is also its name; pressed it shows that name with "-down", if there is
    /// one.
    BtnNew(Game& game, const std::string& picture, Callback onRelease);
    BtnNew(Game& game, const Caption& caption, Callback onRelease);

    Callback returnFunction;
    std::string sound = "ui_button";  ///< empty: silent
    /// What it answers to a touch that doesn't click: true keeps that from what lies beneath.
    bool isTrue = true;

    Group& getModel() const { return *model_; }
    /// Changes the words of a long button.
    void setText(std::string text);
    /// To the right of a long button's words: what a tap on it costs.
    void addCost(std::string_view icon, int cost);
    /// Words of the caller's own on it, which have the colour `pressed` under the finger.
    Ref<Text> addText(Vec2 place, std::string text, const TextStyle& style, Color pressed);
    /// It looks the same, but lets all touches through.
    void disable(bool isDisabled = true);
    bool isDisabled() const { return !listener_.isActive(); }
    /// Grey and disabled.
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
