// A lesson in a battle: the helper of ui/HelpElements.h, and steps that several levels teach. A
// step only checks whether its goal is reached, and repeats its instructions until then, so no
// wrong tap or open menu can block a lesson. The battle goes on meanwhile, so its waves must be
// light enough for slow readers.
#pragma once

#include "levels/Script.h"
#include "ui/HelpElements.h"

namespace ravel {
class Tower;
}

namespace ravel::levels {

/// True if the player wants help, hasn't had this lesson yet, and begins with the first wave.
bool isLessonDue(const GameEngine& battle, std::string_view help);
/// Saves that the lesson was given, so that it isn't repeated.
void finishLesson(const GameEngine& battle, std::string_view help);

/// Reports to the analytics how far a new player has come, each step only once per save.
void reportProgress(const GameEngine& battle, std::string_view step);

struct Hint {
    std::string_view text;    ///< a text key
    std::string_view step{};  ///< name of the step that the player has reached, for the analytics
};

/// Steps wait for ticks or taps, because milliseconds also pass while the battle is paused. Only
/// the helper's words and hand are timed in milliseconds.
class Lesson : public HelpElements {
public:
    explicit Lesson(GameEngine& battle);

    GameEngine& battle;

    /// The helper says the text. If he isn't on the screen, he appears first.
    void hint(const Hint& hint);

    /// Closes all tower menus and deselects all towers and units.
    void clearField();
    /// Moves the view there while all touches are blocked. A scale of 0 shows the whole field.
    Task lookAt(Vec2 point, float scale, int time);
    Task showField(int time);

    /// If the player has fewer than `enough` coins, gives him the rest and shows them falling on
    /// the tower.
    void giveCoins(const Tower& tower, int enough);
    /// Teaches the player to buy `card` in the tower's menu: shows where to tap, gives him the
    /// missing coins, and points at the card. Ends when the tower was built, upgraded or sold.
    /// Buying takes two taps; the helper says `again` after the first one.
    Task buyLevel(Tower& tower, std::string card, Hint tap, Hint pick, Hint again = {});

    /// Shows how to drag `man` to `to`, until the player has sent him at least `atLeast` away from
    /// `post` and he has walked there, or until he is dead. `post` is his first position, so the
    /// step ends at once if the player has moved him before. Walking to an enemy by himself doesn't
    /// count.
    Task moveDemo(const GameUnit& man, Vec2 post, Vec2 to, float atLeast);

    /// Returns where that area of the field is on the screen, even after the player pans or zooms.
    Spot onField(const Rect& box) const;

private:
    /// Keeps the helper and his words away from open tower menus. Called whenever one opens or
    /// closes.
    void keepOffRings();
    Task openMenu(Tower& tower);
    int priceOf(const Tower& tower, std::string_view card) const;

    Scope listening_;
    Token ring_, list_;
};

}  // namespace ravel::levels
