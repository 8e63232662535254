// Shows at the player's finger which order a release would give. All towers, heroes and units of a
// battle share this object, so a new mark replaces the last one.
#pragma once

#include <string>

#include "engine/Image.h"

namespace ravel {

class GameEngine;
class GameUnit;

class OrderMarker {
public:
    explicit OrderMarker(GameEngine& battle);

    /// The mark for "go here".
    void showMove(Vec2 place);
    /// The mark for "not possible".
    void showCross(Vec2 place);
    /// The mark for "attack". It moves with the enemy.
    void showFight(GameUnit& enemy);
    void removeEffect();

    // Short effects after the finger was lifted.
    void confirmMove(Vec2 place);
    void confirmFight(GameUnit& enemy);
    void refuse(Vec2 place);

private:
    void addEffect(Group& parent, const std::string& name, Vec2 place);

    GameEngine& battle_;
    Scope shown_;
    Ref<Sprite> sprite_;
};

}  // namespace ravel
