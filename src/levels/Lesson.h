// A lesson in a battle: the helper of ui/HelpElements.h, and the steps that several levels teach. A
// lesson never asks what the player has touched, only whether the thing is done, and shows the way
// again until it is: so no wrong tap, early sale or open menu can leave anybody stuck. Meanwhile
// the battle goes on, so its waves must be light enough for slow readers. Its steps wait for ticks
// or taps, or they would go on over the pause menu; only the helper's words and hand are timed in
// milliseconds.
#pragma once

#include "levels/Script.h"
#include "ui/HelpElements.h"

namespace ravel {
class Tower;
}

namespace ravel::levels {

/// Whether to teach it: help is wanted, and this was not shown yet.
bool isLessonDue(const GameEngine& battle, std::string_view help);
/// Marks the lesson as shown, so that it never comes again.
void finishLesson(const GameEngine& battle, std::string_view help);

/// Tells the analytics, once in the life of a save, how far a new player has come.
void reportProgress(const GameEngine& battle, std::string_view step);

struct Hint {
    std::string_view text;    ///< a text key
    std::string_view step{};  ///< which the player has reached with it, as the analytics call it
};

class Lesson : public HelpElements {
public:
    explicit Lesson(GameEngine& battle);

    GameEngine& battle;

    /// The helper says it, and comes first if he isn't there.
    void hint(const Hint& hint);

    /// No ring stays open over it, and nobody selected.
    void clearField();
    /// Glides there while nothing can be touched. A scale of 0 shows the whole field.
    Task lookAt(Vec2 point, float scale, int time);
    Task showField(int time);

    /// Gives the player what he lacks of that many coins, and lets them fall on the tower.
    void giveCoins(const Tower& tower, int enough);
    /// Until the tower is built, one level higher, or sold. Shows where to tap, gives the coins
    /// that the player lacks, and points at that card in the tower's ring. `again` is said after
    /// the first of the two taps that it takes.
    Task buyLevel(Tower& tower, std::string card, Hint tap, Hint pick, Hint again = {});

    /// Shows how he is dragged there, until he was sent that far from `post` and has gone, or is
    /// dead. That is where he stood before anybody could send him, so whoever was quicker than the
    /// lesson is done at once. What he walks by himself, to an enemy, doesn't count.
    Task moveDemo(const GameUnit& man, Vec2 post, Vec2 to, float atLeast);

    /// A place of the field, for hands and holes.
    Spot onField(const Rect& box) const;

private:
    /// The helper and his words keep clear of the towers' open rings. Whenever one opens or closes.
    void keepOffRings();
    Task openMenu(Tower& tower);
    int priceOf(const Tower& tower, std::string_view card) const;

    Scope listening_;
    Token ring_, list_;
};

}  // namespace ravel::levels
