// For developers: `--screen theatre` shows any figure, effect, trick, field or sound by its name,
// on any ground and at any speed. Type to narrow the list; tapping a name again draws another look.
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
    /// What a figure does. One that no unit has only shows its clips, and only heroes have items.
    enum class Role { Clips, Walk, Fight, Items };

    Theatre(Game& game, Group& parent);

    /// All that the assets have of a kind.
    const std::vector<std::string>& namesOf(Kind kind) const { return names_.at(kind); }
    /// A field stays as the ground of what is shown after it.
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
