// A player who does anything that is possible in a battle, at random moments. He is also the host
// of his battles, so that the pause button works. The same random numbers lead to the same actions.
#pragma once

#include "battle/GameEngine.h"

namespace ravel {

/// Returns a battle on a real field with its rules, but with random short waves, cards and heroes.
BattleSetup randomSetup(Game& game, Random& random);

class RandomPlayer final : public BattleHost {
public:
    explicit RandomPlayer(Random& random) : random_(random) {}

    /// Plays one frame; in most frames he does nothing.
    void play(GameEngine& battle);
    /// Lifts all fingers and ends the pause.
    void letGo(GameEngine& battle);

    void showPauseMenu(const Token& pause) override { pause_ = pause; }

private:
    void useTower(GameEngine& battle, Tower& tower);
    void castMagic(GameEngine& battle);
    void moveRandomUnit(GameEngine& battle);
    void moveFinger(GameEngine& battle);
    Vec2 randomPlace();
    Vec2 likelyTarget(GameEngine& battle);

    Random& random_;
    Token pause_;
    std::array<std::optional<Vec2>, 2> fingers_;
};

}  // namespace ravel
