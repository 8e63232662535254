#include "battle/commands/Celebrations.h"

#include "battle/GameEngine.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr int BONUS_COINS = 20;

Task tossCoin(GameEngine& battle, Vec2 from) {
    Group& layer = *battle.mcEffectsContainer;
    const auto coin = battle.scope.own(battle.effects.createAnimation(layer, "anim/Monet", from));
    const Vec2 way{battle.looks.offset(-100, 100), battle.looks.offset(-80, 80)};
    const float top = from.y - 50 + battle.looks.offset(-20, 20);
    co_await battle.scope.tween(coin, ticks(15), {.x = from.x + way.x / 2, .y = top});
    co_await battle.scope.tween(coin, ticks(20), {.x = from.x + way.x, .y = from.y + way.y});
    battle.effects.createEffect(layer, "effGoldStars", coin->position(), {.scale = 0.3F});
    coin->removeSelf();
}

}  // namespace

void showFireWorks(GameEngine& battle) {
    battle.game.sounds.playSound("ui_win_fireworks");
    for (int left = battle.looks.integer(21, 30); left > 0; --left) {
        battle.scope.after(ticks(battle.looks.integer(0, 59)), [&battle] {
            Random& random = battle.looks;
            const Vec2 place{random.offset(151, 874), random.offset(51, 350)};
            const Placing how{1 + static_cast<float>(random.real()), random.offset(1, 360)};
            battle.effects.createEffect(*battle.mcTopMenuLevel, "effects/FireWork1", place, how);
        });
    }
}

void addAdsBonusGold(GameEngine& battle) {
    // Of the coins at the start: building while the bonus is on its way must not lessen it.
    const auto bonus = static_cast<int>(battle.money() * battle.setup.startGoldBonus);
    const auto drop = [&battle, bonus](Vec2 place) {
        battle.game.sounds.playSound("archer_eagle_coins");
        battle.addMoney(bonus);
        for (int i = 0; i < BONUS_COINS; ++i) battle.scope.start(tossCoin(battle, place));
    };
    battle.host.bringGoldBonus(battle, SCREEN_CENTRE + Vec2{-100, 100}, battle.scope.guard(drop));
}

}  // namespace ravel
