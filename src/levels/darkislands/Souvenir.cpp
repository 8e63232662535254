#include "battle/GameEngine.h"
#include "levels/Stories.h"
#include "levels/darkislands/DarkIslands.h"

namespace ravel::levels {
namespace {

constexpr Vec2 SWORD{526.55F, 347.8F};
constexpr Vec2 QUEEN = SCREEN_CENTRE + Vec2{200, 0};

/// After the win the queen comes for her sword, in which the princess is caught.
Task takeItBack(GameEngine& battle, Ref<Node> sword) {
    co_await won(battle);
    const Token held = battle.holdEnd();
    co_await ticks(105);
    const auto queen = addQueen(battle, QUEEN);
    showTeleport(battle, QUEEN);
    co_await ticks(20);
    sword->stopTweens();
    co_await battle.scope.tween(sword, ms(3000), {.y = -200});
    sword->removeSelf();
    showTeleport(battle, QUEEN);
    queen->removeSelf();
    co_await tell(battle, {left("HelpHero", "dl_5_e_1"), right("HelpNim", "dl_5_e_2"),
                           right("HelpNim", "dl_5_e_3"), right("HelpNim", "dl_5_e_4")});
}

}  // namespace

void souvenir(GameEngine& battle, Scope& scope) {
    const auto sword = battle.scope.own(
        battle.effects.createAnimation(*battle.mcUnitsContainer, "backs/dl_sword", SWORD));
    // Milliseconds also pass while the battle is paused, so the sword never stops hovering.
    battle.scope.tween(sword, ms(5000), {.y = SWORD.y + 50},
                       {.ease = Ease::inOutBack, .runs = Motion::FOR_EVER, .isPingPong = true});
    scope.start(takeItBack(battle, sword));
    scope.start(tellAtStart(battle, {left("HelpNim", "dl_4_1"), right("HelpKnight", "dl_4_2"),
                                     left("HelpHero", "dl_4_3")}));
}

}  // namespace ravel::levels
