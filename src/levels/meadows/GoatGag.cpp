// A goat stands in King Gorm's yard, until an orc shoots her with a machine gun.
#include "battle/GameEngine.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr std::string_view HELP_GOAT_KILL = "HELP_GOAT_KILL";
constexpr Vec2 GOAT{284, 115};
constexpr std::string_view BLEATING = "bee";

// Never ends by itself. shootGoat() has to cancel it before the death clip, or the next bleat
// would replace that clip.
Task bleat(GameEngine& battle, Ref<BoneSprite> goat) {
    while (true) {
        co_await ticks(90);
        battle.playSound("Goat" + std::to_string(battle.visualRandom.integer(1, 3)));
        goat->playOnce(BLEATING);
        co_await clipEnd(goat);
    }
}

Task fire(GameEngine& battle, Vec2 gun) {
    constexpr int SHOTS = 31;
    Random& visualRandom = battle.visualRandom;
    // One shot per tick, so the burst lasts 31 ticks. shootGoat() relies on this length for the
    // goat's pause.
    for (int shot = 0; shot < SHOTS; ++shot) {
        co_await ticks(1);
        const auto spark =
            battle.createEffect("effNinjaSpark", gun, {.scale = 0.5F, .rotation = 90});
        spark->xScale *= static_cast<float>(visualRandom.sign());
        const Vec2 wound{visualRandom.offset(-7, 7), visualRandom.offset(-22, -8)};
        const std::string splash = "blood/r" + std::to_string(visualRandom.integer(1, 7));
        battle.createEffect(splash, GOAT + wound,
                            {.scale = 0.5F, .rotation = visualRandom.offset(-10, 20)});
    }
}

Task shootGoat(GameEngine& battle, Ref<BoneSprite> goat, Handle bleating) {
    constexpr Vec2 STAND = GOAT - Vec2{80, 0};
    SoundManager& sounds = battle.game.sounds;
    // Has the same y as STAND, so the gunner's walks only need to change x.
    const Vec2 outside{-20 - battle.game.screen.INDENT, STAND.y};
    const auto gunner = battle.scope.own(
        battle.effects.createAnim(*battle.mcUnitsContainer, "OrkRambo", outside, "runGun"));
    co_await battle.scope.tween(gunner, ticks(150), {.x = STAND.x});
    sounds.playSound("MinigunStarting");
    gunner->playOnce("startGun", "gun");
    co_await clipEnd(gunner);
    bleating.cancel();
    goat->setSequence(ANIM_DEATH);
    goat->isLooping = false;
    // Freezes the goat partway through her fall while the shots go on. The 20 ticks must stay
    // below the 31 of fire(): a pause that came after play() below would stop the clip for good,
    // and clipEnd() would wait forever. The clip must not loop either, as its end is the sign to
    // remove her.
    battle.scope.after(ticks(20), [goat] { goat->pause(); });
    sounds.playLoopSound("MinigunLoop");
    co_await fire(battle, STAND + Vec2{38, -15});
    sounds.stopLoopSound("MinigunLoop");
    sounds.playSound("MinigunEnding");
    gunner->pause();
    goat->play();
    co_await clipEnd(goat);
    goat->removeSelf();
    gunner->xScale *= -1;
    gunner->setSequence("runGun");
    // Needed because the gunner was paused when the shooting ended.
    gunner->play();
    co_await battle.scope.tween(gunner, ticks(90), {.x = outside.x});
    gunner->removeSelf();
}

Task standForSale(GameEngine& battle) {
    const auto goat =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Goat", GOAT));
    const Handle bleating = battle.scope.start(bleat(battle, goat));
    co_await waveStarts(battle, 2);
    // Called before the shooting, so the gag counts as seen even if the battle ends while the
    // gunner is still on his way.
    finishLesson(battle, HELP_GOAT_KILL);
    co_await shootGoat(battle, goat, bleating);
}

}  // namespace

void goatGag(GameEngine& battle, Scope& scope) {
    if (!battle.game.data.hasSeen(HELP_GOAT_KILL)) scope.start(standForSale(battle));
}

}  // namespace ravel::levels
