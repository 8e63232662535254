// A screen for developers: `--screen theatre` shows any figure, effect, trick, field or sound on
// any field and at any speed. Type a part of a name to shorten the list. Tapping a name again may
// show another random variant.
#pragma once

#include "backstage/theatre/Acts.h"
#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

class Text;
class TextEntry;

inline constexpr ScreenId MENU_THEATRE{"theatre"};

class Theatre final : public Screen {
public:
    enum class Kind { Figure, Effect, Trick, Field, Sound };
    /// What a figure does. Figures that belong to no unit can only show their clips; only heroes
    /// have items.
    enum class Role { Clips, Walk, Fight, Items };

    Theatre(Game& game, Group& parent);

    /// The names of everything of that kind in the assets.
    const std::vector<std::string>& namesOf(Kind kind) const { return names_.at(kind); }
    /// Shows the thing of that kind and name. A field also stays as the background for what is
    /// shown next.
    void show(Kind kind, std::string name, Role role = Role::Clips);

private:
    void readNames();
    void addList();
    void addControls();
    Text& addButton(Group& parent, const Rect& box, const std::string& name, Callback action);
    void fillList();
    void turnPage(int by);
    void setGround(const std::string& field);
    void perform();
    std::unique_ptr<Act> makeAct();
    void stepAct();

    std::map<Kind, std::vector<std::string>> names_;
    std::map<std::string, std::string> soundKinds_;
    Kind listed_ = Kind::Figure;
    int page_ = 0;

    Kind kind_ = Kind::Figure;
    std::string name_;
    Role role_ = Role::Clips;
    std::size_t clip_ = 0;
    std::size_t speed_ = 0;
    bool isClose_ = true;
    float ticksDue_ = 0;

    Ref<Group> boards_, list_;
    Ref<Image> ground_;
    Ref<TextEntry> search_;
    Ref<Text> title_;
    Text* speedLabel_ = nullptr;
    std::unique_ptr<Act> act_;
};

}  // namespace ravel
