// The battles on Chef Ladle's island. He has no customers, so he catches units with a hook.
#include "battle/Waves.h"
#include "battle/commands/Abductions.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/Stories.h"
#include "levels/islands/Islands.h"
#include "levels/islands/Props.h"
#include "services/constants/Clips.h"

namespace ravel::levels {
namespace {

/// Returns the unit of the player that the cook's hook will catch. Spares the player's last one.
GameUnit* pickGuest(GameEngine& battle) {
    std::vector<GameUnit*> guests = battle.manArray();
    std::erase_if(guests,
                  [](const GameUnit* man) { return man->isDead || man->team != TEAM_PLAYER; });
    const bool isLastOne = guests.size() < 2;
    return isLastOne ? nullptr : battle.random.pick(guests);
}

/// Returns the angle of the hook. If the left or right edge of the screen is near `place`, the hook
/// comes from there, otherwise from the upper or lower edge, whichever is nearer.
float hookDirection(Vec2 place, const ScreenGeometry& screen) {
    constexpr float SIDE = 400;
    if (place.x > screen.right() - SIDE) return -90;
    if (place.x < screen.left() + SIDE) return 90;
    return place.y < GH / 2 ? 180 : 0;
}

/// Until the last wave, marks the place of one of the player's units from time to time. Four
/// seconds later the hook catches whoever stands there.
Task fetchGuests(GameEngine& battle, int firstDelay) {
    constexpr int WARNING = 120, REST = 600, RETRY = 30;
    const Waves& waves = battle.waves();
    co_await ticks(firstDelay);
    while (waves.currentWave() < waves.waveCount()) {
        const GameUnit* guest = pickGuest(battle);
        if (!guest) {
            co_await ticks(RETRY);
            continue;
        }
        const Vec2 heart = guest->hartPoint();
        {
            const Token mark = markDanger(battle, guest->position());
            co_await ticks(WARNING);
        }
        createHook(battle, heart, hookDirection(heart, battle.game.screen));
        co_await ticks(REST);
    }
}

Task welcome(GameEngine& battle) {
    constexpr int WALK = 120;
    co_await ticks(30);
    const float door = battle.game.screen.left() - 50;
    const auto cook = battle.scope.own(
        battle.effects.createAnim(*battle.mcUnitsContainer, "PudgeCook", {door, 512}, ANIM_RUN));
    co_await battle.scope.tween(cook, ticks(WALK), {.x = 100});
    cook->setSequence(ANIM_STAY);
    co_await tell(battle,
                  {left("PudgeCook", "helpPudge_in_1"), right("HelpHero", "helpPudge_in_2"),
                   left("PudgeCook", "helpPudge_in_3"), right("HelpHeroCool", "helpPudge_in_4"),
                   left("PudgeCook", "helpPudge_in_5")});
    finishStory(battle);
    cook->xScale *= -1;
    cook->setSequence(ANIM_RUN);
    co_await battle.scope.tween(cook, ticks(WALK), {.x = door});
    cook->removeSelf();
    co_await fetchGuests(battle, 60);
}

}  // namespace

void cooksIsland(GameEngine& battle, Scope& scope, std::string_view layout) {
    constexpr int FIRST_DELAY = 150;
    placeProps(battle, layout);
    if (layout == "Pudge5")
        battle.effects.createAnimation(*battle.mcEffectsContainer, "anim/SmokeBrevery", {929, 557});
    const bool isFirstVisit = layout == "Pudge1" && isStoryDue(battle);
    scope.start(isFirstVisit ? welcome(battle) : fetchGuests(battle, FIRST_DELAY));
}

}  // namespace ravel::levels
