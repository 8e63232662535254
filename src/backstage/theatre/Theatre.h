// A screen for developers. `--screen theatre` opens it. It shows any figure, effect, trick, field
// or sound of the game, on any field and at any speed.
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
    /// What a figure does. Every figure can show its animations (clips). Only units can walk and
    /// fight, and only heroes have items.
    enum class Role { Clips, Walk, Fight, Items };

    Theatre(Game& game, Group& parent);

    /// The names of all things of this kind, such as all figures.
    const std::vector<std::string>& namesOf(Kind kind) const { return names_.at(kind); }
    /// Shows the thing of this kind and name. A field also stays as the background of everything
    /// that is shown later.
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
