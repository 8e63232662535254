// What shows, under a finger that is giving an order, what its release would do. A battle has one,
// shared by towers, heroes and units, so a new mark replaces the one before.
#pragma once

#include <string>

#include "engine/Image.h"

namespace ravel {

class GameEngine;
class GameUnit;

class OrderMarker {
public:
    explicit OrderMarker(GameEngine& battle);

    /// "Go here", at a place of the field.
    void showMove(Vec2 place);
    /// "Not possible".
    void showCross(Vec2 place);
    /// "Attack"; it goes along with the enemy.
    void showFight(GameUnit& enemy);
    void removeEffect();

    // What answers the release. These play once.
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
