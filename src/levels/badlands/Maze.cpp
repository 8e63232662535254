/*
 * Plays the opening of the maze battle and later sends in its boss. Two knights and the hero, if
 * there is one, start out sick, while the view opens like a pair of eyes, Mr Hinge leaves through
 * a portal and the units talk. These tasks start together and keep in step only by their tick
 * counts, so a changed delay shifts one against the others. The boss task waits for the last wave.
 */
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "levels/BossBlows.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/badlands/Badlands.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

/// Makes the unit sick from time to time, until it dies.
Task feelSickAgainAndAgain(GameUnit* man, int firstDelay) {
    co_await ticks(firstDelay);
    // Death is checked only between bouts, so a unit that dies during the first delay gets none.
    // The pause is 360 to 720 ticks, in steps of 30.
    while (!man->isDead) {
        man->addCast("Vomiting", {.time = 30});
        co_await ticks(30 * man->battle.random.integer(12, 24));
    }
}

// The view is kept across the delay, so the text must outlive it. The callers pass string
// literals.
Task sayLater(GameUnit* man, int delay, std::string_view key) {
    co_await ticks(delay);
    say(man, key);
}

// ---- the player's view, as if he opened his eyes

/// Two black shapes that cover the screen like eyelids. They lie in a layer above all buttons, so
/// that they also cover buttons that are added later.
class Eyelids {
public:
    explicit Eyelids(GameEngine& battle)
        : battle_(battle), top_(addLid(GH / 4)), bottom_(addLid(GH * 3 / 4)) {}

    Handle open(int time) { return move(time, -GH / 4); }
    Handle close(int time) { return move(time, GH / 4); }

private:
    Ref<Node> addLid(float y) {
        constexpr Vec2 SIZE{4 * GW, GH / 2};
        return battle_.scope.own(
            battle_.mcTopMenuLevel->addAt<Shape>({SCREEN_CENTRE.x, y}, SIZE, BLACK));
    }
    // `topY` is the centre of the top lid, and the bottom lid mirrors it. At GH / 4 the lids meet
    // in the middle; at -GH / 4 the top one spans -GH / 2 to 0, just out of view. Both tweens take
    // equally long, so the handle of one is enough to wait for both.
    Handle move(int time, float topY) {
        battle_.scope.tween(top_, ticks(time), {.y = topY});
        return battle_.scope.tween(bottom_, ticks(time), {.y = GH - topY});
    }

    // Must stay declared before the lids, because `addLid` uses it while they are initialised.
    GameEngine& battle_;
    const Ref<Node> top_, bottom_;
};

/// The player sees the field as if he slowly opened his eyes there and then blinked once.
Task wakeUp(GameEngine& battle) {
    Eyelids eyelids(battle);
    co_await ticks(30);
    // Kept in a handle so that the zoom starts together with the lids. The view glides in from
    // tick 30 to 75 and out until 120, and the blink falls into the way out, from 90 to 114.
    const Handle opened = eyelids.open(30);
    PinchZoom& zoom = battle.touches().zoom;
    const float closeUp = battle.subBackModel->yScale + 0.5F;
    zoom.glideTo(battle.scope, SCREEN_CENTRE, closeUp, ticks(45)).then([&battle, &zoom] {
        constexpr float WHOLE_FIELD = 0;
        zoom.glideTo(battle.scope, SCREEN_CENTRE, WHOLE_FIELD, ticks(45));
    });
    co_await opened;
    co_await ticks(30);
    co_await eyelids.close(6);
    co_await ticks(12);
    co_await eyelids.open(6);
}

// ---- Mr Hinge, who has sold them the door to this maze

Task burp(GameEngine& battle, Ref<BoneSprite> hinge) {
    battle.playSound("Burp");
    hinge->playOnce(ANIM_WAIT);
    co_await clipEnd(hinge);
}

Ref<Sprite> openDoor(GameEngine& battle, Vec2 place) {
    const auto door = battle.scope.own(
        battle.effects.createAnimation(*battle.mcUnitsContainer, "eff/27BPortalAnim", place));
    battle.scope.tweenFrom(door, ticks(5), {.scale = 0.1F, .alpha = 0.1F});
    battle.playSound("portal");
    return door;
}

/// Mr Hinge opens a portal for himself and leaves the player's units behind.
Task leaveThroughPortal(GameEngine& battle) {
    const Vec2 place = SCREEN_CENTRE + Vec2{75, 195};
    const auto hinge =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Dick", place));
    co_await ticks(2);
    // Not awaited, so the length of the burp clip doesn't shift the later steps.
    battle.scope.start(burp(battle, hinge));
    co_await ticks(357);
    say(battle, Speaker(hinge), "mazeBoss_story_sc1");
    co_await ticks(89);
    battle.scope.start(burp(battle, hinge));
    co_await ticks(119);
    hinge->playOnce(ANIM_ATTACK1);
    co_await ticks(29);
    battle.createEffect("eff/39BBlasterFire", place + Vec2{55, -50}, {.rotation = 90});
    const auto door = openDoor(battle, place + Vec2{200, 0});
    co_await ticks(89);
    hinge->setSequence(ANIM_RUN);
    // The door stands at the same height, 200 to the right, so only x has to change.
    co_await battle.scope.tween(hinge, ticks(120), {.x = door->x});
    hinge->removeSelf();
    battle.playSound("magic_teleport");
    co_await battle.scope.tween(door, ticks(10), {.y = door->y - 15, .scale = 0.5F});
    door->removeSelf();
}

// ----

Task explainMaze(GameEngine& battle) {
    co_await ticks(210);
    co_await tell(battle, {{.text = "mazeBoss_story_knight1"}, {.text = "mazeBoss_story_knight2"}});
    battle.game.observer.dispatchEvent(START_STORY_ENDED);
}

Task sendHorace(GameEngine& battle) {
    co_await lastWaveStarts(battle);
    // Taken before the delay and held in a variable, so that it lives until the task ends, after
    // `sendGiant` has been called. A temporary would be gone at once.
    const Token coming = battle.waves().awaitBoss();
    co_await ticks(150);
    sendGiant(battle, HORACE, -1);
}

}  // namespace

void maze(GameEngine& battle, Scope& scope) {
    const auto addKnight = [&battle](Vec2 aside) {
        return battle.createMan(
            {.type = KNIGHT, .team = TEAM_PLAYER, .position = SCREEN_CENTRE + aside});
    };
    GameUnit* dizzy = addKnight({-25, -50});
    GameUnit* sick = addKnight({25, 0});
    GameUnit* hero = firstHero(battle);
    sick->addCast("Vomiting", {.time = 120});
    if (hero) hero->addCast("Vomiting", {.time = 90});
    for (const auto& [man, firstDelay] : {std::pair{dizzy, 1560}, {sick, 1380}, {hero, 1800}}) {
        if (man) scope.start(feelSickAgainAndAgain(man, firstDelay));
    }
    scope.start(sayLater(dizzy, 60, "mazeBoss_story_k1_1"));
    scope.start(sayLater(hero, 90, "mazeBoss_story_h1"));
    scope.start(sayLater(dizzy, 180, "mazeBoss_story_k1_2"));
    scope.start(sayLater(sick, 240, "mazeBoss_story_k2"));
    scope.start(wakeUp(battle));
    scope.start(leaveThroughPortal(battle));
    scope.start(explainMaze(battle));
    scope.start(sendHorace(battle));
}

}  // namespace ravel::levels
