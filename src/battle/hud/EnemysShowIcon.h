// While a wave waits, an icon pulses at the entry of each road that it will take; its ring fills as
// the rest runs out. Two taps on one call the wave.
#pragma once

#include "engine/Image.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class GameEngine;

class EnemysShowIcon {
public:
    explicit EnemysShowIcon(GameEngine& battle);

    void showIcon(const Wave& wave);
    /// The share of the rest that is left.
    void showProgress(double left);
    void remove();

private:
    void addIcon(int line);
    Vec2 placeOf(int line) const;

    GameEngine& battle_;
    Scope shown_;
    float fieldIndent_;  // a field stays as wide as it began, or a resize would change the fight
    std::vector<Ref<Sprite>> rings_;
    int tappedLine_ = 0;
};

}  // namespace ravel
