/*
 * Shows rewards and healing with fireworks, coins and hearts, and pays the bonus gold. The showing
 * is decoration driven by `visualRandom`; money changes only in the callback that addAdsBonusGold
 * hands to the eagle.
 */
#include "battle/commands/Celebrations.h"

#include "battle/commands/Eagle.h"
#include "battle/units/GameUnit.h"
#include "engine/ScreenGeometry.h"
#include "model/levels/BattleSetup.h"
#include "ui/Fireworks.h"

namespace ravel {
namespace {

Task tossCoin(GameEngine& battle, Vec2 from, Vec2 to, CoinShower shower) {
    Group& layer = *battle.mcEffectsContainer;
    const auto coin = battle.scope.own(battle.effects.createAnimation(layer, "anim/Monet", from));
    // With a height of 50, the coin turns 30 to 70 above its start.
    const float top = from.y - shower.height + battle.visualRandom.offset(-20, 20);
    const float middle = (from.x + to.x) / 2;
    const Motion rising{.ease = shower.isThrown ? Ease::outQuad : Ease::linear};
    const Motion falling{.ease = shower.isThrown ? Ease::inQuad : Ease::linear};
    // Sideways and vertical movement are separate tweens of equal length. The sideways one is
    // never eased, so easing the vertical one bends the path into an arc, while linear easing
    // leaves two straight lines.
    battle.scope.tween(coin, ticks(shower.rise), {.x = middle});
    co_await battle.scope.tween(coin, ticks(shower.rise), {.y = top}, rising);
    battle.scope.tween(coin, ticks(shower.fall), {.x = to.x});
    co_await battle.scope.tween(coin, ticks(shower.fall), {.y = to.y}, falling);
    battle.effects.createEffect(layer, "effGoldStars", coin->position(), {.scale = 0.3F});
    coin->removeSelf();
}

}  // namespace

void showFireWorks(GameEngine& battle) {
    battle.playSound("ui_win_fireworks");
    for (int left = battle.visualRandom.integer(21, 30); left > 0; --left) {
        // The rockets are all scheduled now, but start spread over 60 ticks.
        battle.scope.after(ticks(battle.visualRandom.integer(0, 59)), [&battle] {
            burstRocket(battle.effects, battle.visualRandom, *battle.mcTopMenuLevel);
        });
    }
}

void tossCoins(GameEngine& battle, Vec2 from, Vec2 to, const CoinShower& shower) {
    const auto randomWithin = [&](float reach) {
        // The cast drops fractions, so a reach of 0.9 gives no spread.
        return battle.visualRandom.offset(-static_cast<int>(reach), static_cast<int>(reach));
    };
    for (int i = 0; i < shower.count; ++i) {
        const float x = to.x + randomWithin(shower.spread.x);
        const float y = to.y + randomWithin(shower.spread.y);
        battle.scope.start(tossCoin(battle, from, {x, y}, shower));
    }
}

void showHearts(const GameUnit& man, float scale) {
    GameEngine& battle = man.battle;
    for (int i = 1; i <= 6; ++i) {
        // Up to half the unit's width to either side: a width of 60 gives -30 to 30.
        const float x = battle.visualRandom.offset(-10, 10) * man.data.unitWidth / 20;
        const float y = battle.visualRandom.offset(-10, 10) * man.data.unitHeight / 20;
        battle.effects.tCreateBitmapEffect(battle.scope, *battle.mcEffectsContainer,
                                           "newManEffects/Hart", man.hartPoint() + Vec2{x, y},
                                           {.delay = 4 * i}, {.scale = scale});
    }
}

void addAdsBonusGold(GameEngine& battle) {
    // The bonus is computed now, so that towers built before the coins arrive don't reduce it.
    const auto bonus = static_cast<int>(battle.money() * battle.setup.startGoldBonus);
    const auto drop = [&battle, bonus](Vec2 place) {
        battle.playSound("archer_eagle_coins");
        battle.addMoney(bonus);
        // Start and end are the same place, so the coins spring up and scatter around it.
        tossCoins(battle, place, place);
    };
    sendEagle(battle, SCREEN_CENTRE + Vec2{-100, 100}, drop);
}

}  // namespace ravel
