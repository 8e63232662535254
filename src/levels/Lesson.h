// A lesson in a battle: the helper of ui/HelpElements.h, and steps that several levels teach. A
// step only checks whether its goal is reached, and repeats its instructions until then, so no
// wrong tap or open menu can block a lesson. The battle goes on during a lesson, so its waves must
// be light enough for slow readers.
#pragma once

#include "levels/Script.h"
#include "ui/HelpElements.h"

namespace ravel {
class Tower;
}

namespace ravel::levels {

/// True if the player wants help, hasn't had this lesson yet, and begins the battle with its first
/// wave.
bool isLessonDue(const GameEngine& battle, std::string_view help);
/// Saves that the lesson was given, so that it isn't repeated.
void finishLesson(const GameEngine& battle, std::string_view help);

/// Reports to the analytics how far a new player has come, each step only once per save.
void reportProgress(const GameEngine& battle, std::string_view step);

struct Hint {
    std::string_view text;    ///< a text key
    std::string_view step{};  ///< name of the step that the player has reached, for the analytics
};

/// The steps of lessons, such as teaching the player to buy a tower. They wait for ticks or taps,
/// because milliseconds also pass while the battle is paused. Only the helper's words and hand are
/// timed in milliseconds.
class Lesson : public HelpElements {
public:
    explicit Lesson(GameEngine& battle);

    GameEngine& battle;

    /// The helper says the text. If he isn't on the screen, he appears first.
    void hint(const Hint& hint);

    /// Cancels all touches, closes all menus on the field, and deselects all towers and units.
    void clearField();
    /// Moves the view to `point` in `time` ticks, and blocks all touches meanwhile. If `scale` is
    /// 0, the whole field is shown.
    Task lookAt(Vec2 point, float scale, int time);
    Task showField(int time);

    /// If the player has fewer than `enough` coins, gives him the missing ones and shows them
    /// falling onto the tower.
    void giveCoins(const Tower& tower, int enough);
    /// Teaches the player to buy `card` in the tower's menu: shows where to tap, gives him the
    /// missing coins, and points at the card. Ends when the tower was built, upgraded or sold.
    /// Buying takes two taps; the helper says `again` after the first one.
    Task buyLevel(Tower& tower, std::string card, Hint tap, Hint pick, Hint again = {});

    /// Closes all menus, shows the whole field, and then how to drag the unit `man` to `to`. Ends
    /// when the player has sent the unit at least `atLeast` away from `post`, its first position,
    /// and the unit is that far away itself, or when it is dead. If the player has moved the unit
    /// before, the step ends at once. It doesn't count if the unit walks to an enemy by itself.
    Task moveDemo(const GameUnit& man, Vec2 post, Vec2 to, float atLeast);

    /// Returns a function that tells where `box`, an area of the field, is on the screen. Its
    /// answer stays right when the player pans or zooms.
    LiveRect onField(const Rect& box) const;

private:
    /// Keeps the helper and his words away from open tower menus. Called whenever a tower menu
    /// opens or closes.
    void keepOffRings();
    Task openMenu(Tower& tower);
    int priceOf(const Tower& tower, std::string_view card) const;

    Scope listening_;
    Token ring_, list_;
};

}  // namespace ravel::levels
