// Somebody who does anything that a player can, at any moment and for no reason. He is the host of
// his battles, too, so that the pause button works. All he does follows from his `Random`.
#pragma once

#include "battle/GameEngine.h"

namespace ravel {

/// A real field and its rules, with a few short waves of any enemies, any deck and any heroes.
BattleSetup randomSetup(Game& game, Random& random);

class RandomPlayer final : public BattleHost {
public:
    explicit RandomPlayer(Random& random) : random_(random) {}

    /// One frame's worth of whims; mostly none.
    void play(GameEngine& battle);
    /// Lifts his fingers and lets the battle run.
    void letGo(GameEngine& battle);

    void showPauseMenu(const Token& pause) override { pause_ = pause; }

private:
    void useTower(GameEngine& battle, Tower& tower);
    void castMagic(GameEngine& battle);
    void sendSomebody(GameEngine& battle);
    void moveFinger(GameEngine& battle);
    Vec2 anyPlace();
    Vec2 temptingPoint(GameEngine& battle);

    Random& random_;
    Token pause_;
    std::array<std::optional<Vec2>, 2> fingers_;
};

}  // namespace ravel
