#include "battle/FieldTouches.h"

#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"

namespace ravel {

FieldTouches::FieldTouches(GameEngine& battle)
    : zoom(battle.game, battle.scope, battle.subBackModel,
           {.content = {-battle.game.screen.INDENT_MIN, 0, GW + battle.game.screen.INDENT_MIN, GH},
            .maxScale = MAX_SCALE}),
      battle_(battle) {
    zoom.lookAt(SCREEN_CENTRE, 0);
    zoom.relay.connect([this](const Touch& touch) { eventUnitClick(touch); });
}

Vec2 FieldTouches::getScalePoint(Vec2 onScreen) const {
    return battle_.subBackModel->contentToLocal(onScreen);
}

Tower* FieldTouches::getClickTower(Vec2 onField) const {
    for (const auto& tower : battle_.towerArray()) {
        if (tower->tapBox().contains(onField)) return tower.get();
    }
    return nullptr;
}

void FieldTouches::eventUnitClick(const Touch& touch) {
    Tower* tower = getClickTower(getScalePoint(touch.point));
    if (touch.isBegan()) pressedTower_ = tower;
    if (touch.isEnded() && tower && tower == pressedTower_) tower->menu().showMenu();
}

}  // namespace ravel
