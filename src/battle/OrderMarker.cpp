#include "battle/OrderMarker.h"

#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

constexpr Placing SIZE{.scale = 0.5F};

Vec2 heartOf(const GameUnit& unit) { return unit.hartPoint() - unit.position(); }

}  // namespace

OrderMarker::OrderMarker(GameEngine& battle) : battle_(battle), shown_(battle.scope) {}

void OrderMarker::showMove(Vec2 place) {
    addEffect(*battle_.mcEffectsContainer, "moveToAnimation", place);
}

void OrderMarker::showCross(Vec2 place) {
    addEffect(*battle_.mcEffectsContainer, "ShowPlaceCross", place);
}

void OrderMarker::showFight(GameUnit& enemy) {
    addEffect(*enemy.model, "TowerEffectFight", heartOf(enemy));
}

// If the mark is the same as before, it is only moved. A new one for each movement of the finger
// would never get beyond its first frame.
void OrderMarker::addEffect(Group& parent, const std::string& name, Vec2 place) {
    if (!sprite_ || sprite_->parent() != &parent || sprite_->name != name) {
        removeEffect();
        sprite_ = shown_.own(battle_.effects.createAnimation(parent, name, place, SIZE));
        sprite_->name = name;
    }
    sprite_->setPosition(place);
}

void OrderMarker::removeEffect() { shown_.clear(); }

void OrderMarker::confirmMove(Vec2 place) {
    battle_.createEffect("TowerEffectMoveTo", place, SIZE);
}

void OrderMarker::confirmFight(GameUnit& enemy) {
    enemy.showEffect("TowerEffectFight", heartOf(enemy), SIZE.scale, true);
}

void OrderMarker::refuse(Vec2 place) { battle_.createEffect("ShowPlaceCross", place, SIZE); }

}  // namespace ravel
