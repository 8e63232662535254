#include "battle/GameEngine.h"
#include "battle/commands/AddBlood.h"
#include "levels/meadows/Meadows.h"

namespace ravel::levels {

void badDiver(GameEngine& battle, Scope& scope) {
    const auto leg = scope.own(
        battle.effects.createAnimation(*battle.mcBackContainer, "anim/WoterLeg", {466, 728}));
    // Always returns false, so that the field gets the touch, too: it may begin a drag.
    leg->onTouch([&battle, &leg = *leg](const Touch& touch) {
        if (touch.phase != Touch::Phase::Began) return false;
        AddBlood(battle, UnitType::NONE).add(leg.position(), 0.5F);
        battle.playSound("sndBrutalDeath");
        leg.removeSelf();
        return false;
    });
}

}  // namespace ravel::levels
