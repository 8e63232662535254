// Two sheep that are only scenery: they can't be attacked.
#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/Clips.h"

namespace ravel::levels {
namespace {

constexpr int REST = 900;  // ticks between two talks, and until a potion disappears
constexpr std::array POTION_PLACES{Vec2{424, 620}, Vec2{294, 280}};  // each on a road
// A unit must be closer than this to the potion. healFirstVisitor compares squared distances, so
// the limit there is 30 * 30 = 900.
constexpr float REACH = 30;

struct Sheep {
    Ref<BoneSprite> figure;

    // Works out the offset of the speech bubble on each call, from the current bounds and scale.
    // With a top of -80 and a yScale of 0.5, the bubble sits at -40 - 10 = -50.
    Speaker speaker() const {
        return {figure, {0, figure->localBounds().top * figure->yScale - 10}};
    }
};

Sheep addSheep(GameEngine& battle, Vec2 place, int facing) {
    const Sheep sheep{
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Sheep", place))};
    // Multiplies instead of assigning, so that the figure keeps the size it was created with. A
    // facing of -1 mirrors it.
    sheep.figure->xScale *= static_cast<float>(facing);
    // Each sheep's handler owns its own `taps`, so tapping one sheep doesn't annoy the other. It
    // returns false even for a tap it has answered, which leaves the touch to others.
    sheep.figure->onTouch([&battle, sheep, taps = 0](const Touch& touch) mutable {
        if (!touch.isBegan()) return false;
        ++taps;
        // True for taps 4, 8, 12 and so on.
        const bool isAnnoyed = taps % 4 == 0;
        if (isAnnoyed) say(battle, sheep.speaker(), "storr_i_cant_die");
        battle.playSound("Goat" + std::to_string(battle.visualRandom.integer(1, 3)));
        return false;
    });
    return sheep;
}

/// Heals and protects the first unit near the potion, on either side. Returns true if there was
/// one.
bool healFirstVisitor(GameEngine& battle, Vec2 place) {
    const auto isNear = [place](const GameUnit* man) {
        return !man->isDead && dist2(man->position(), place) < REACH * REACH;
    };
    const auto& men = battle.manArray();
    const auto visitor = std::ranges::find_if(men, isNear);
    if (visitor == men.end()) return false;
    GameUnit& man = **visitor;
    man.addHp(100);
    man.addCast("AddProtection", {.time = 300});
    battle.createEffect("effGFireC", place);
    return true;
}

Task throwPotion(GameEngine& battle, Vec2 from) {
    constexpr int FLIGHT = 40, CHECK_PERIOD = 10;
    const Vec2 jitter = battle.random.scatter(30);
    const Vec2 place = battle.random.pick(POTION_PLACES) + jitter;
    const auto potion = battle.scope.own(battle.effects.createAnimation(
        *battle.mcEffectsContainer, "anim/Potion", from, {.scale = 0.3F}));
    // Not awaited: the potion spins while it flies, and stops 2 ticks before the flight of 40
    // ticks ends.
    battle.scope.tween(potion, ticks(38), {.rotation = 180 + battle.visualRandom.offset(1, 360)});
    co_await upDownMoveNew(battle.scope, potion, place, FLIGHT,
                           {.maxScale = 0.35F, .height = 0.5F});
    potion->moveTo(*battle.mcUnitsContainer);
    // At most 900 / 10 = 90 checks. The first visitor uses up the potion; without one it shrinks
    // away.
    for (int wait = 0; wait < REST; wait += CHECK_PERIOD) {
        co_await ticks(CHECK_PERIOD - 1);
        if (healFirstVisitor(battle, place)) {
            potion->removeSelf();
            co_return;
        }
    }
    co_await battle.scope.tween(potion, ticks(10), {.scale = 0.01F});
    potion->removeSelf();
}

Task talk(GameEngine& battle) {
    const Sheep first = addSheep(battle, {754, 380}, 1);
    const Sheep second = addSheep(battle, {840, 382}, -1);
    // Runs through the stories 1, 2, 3, 1 and so on, as 3 % 3 + 1 is 1 again.
    for (int story = 1;; story = story % 3 + 1) {
        co_await ticks(REST);
        const std::string text = "Wood3_story_d_" + std::to_string(story) + "_";
        const int lineCount = story == 3 ? 3 : 2;
        for (int line = 1; line <= lineCount; ++line) {
            // The second sheep speaks the odd lines, so it begins each story and also ends story
            // 3, which has three lines.
            const Sheep& sheep = line % 2 == 1 ? second : first;
            co_await say(battle, sheep.speaker(), text + std::to_string(line));
        }
        second.figure->playOnce(ANIM_ATTACK1);
        const Vec2 hoof = second.figure->position() - Vec2{15, 8};
        // The potion gets a task of its own, so the pause before the next story runs while the
        // potion flies and lies on the road.
        battle.scope.after(ticks(10),
                           [&battle, hoof] { battle.scope.start(throwPotion(battle, hoof)); });
    }
}

}  // namespace

void talkingSheep(GameEngine& battle, Scope& scope) { scope.start(talk(battle)); }

}  // namespace ravel::levels
