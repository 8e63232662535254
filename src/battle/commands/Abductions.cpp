/*
 * Plays two scripted attacks as coroutines in the battle's scope. The hook's chain comes in, a
 * unit is looked for only when it has arrived, and a copy of that unit leaves with the chain. The
 * dog is carried in by a drone, falls and bursts, and then the callback is called. Awaited tweens
 * set the order of the steps; the others run beside them.
 */
#include "battle/commands/Abductions.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"

namespace ravel {
namespace {

void dragOffUnitAt(GameEngine& battle, Vec2 point, Vec2 wayBack, int time) {
    const std::vector<GameUnit*> found = findUnits(
        battle, {.centre = point, .radius = 30, .team = UnitQuery::EVERYBODY, .count = 1});
    if (found.empty()) return;
    GameUnit& man = *found.front();
    AddBlood(man).add(man.position());
    // The copy takes over the picture, because the unit itself leaves the battle at once. It must
    // be made before `deleteIt`.
    const Ref<BoneSprite> copy = battle.scope.own(createManCopy(man, *battle.mcEffectsContainer));
    copy->setPosition(point);
    man.deleteIt();
    const Vec2 end = point + wayBack;
    battle.scope.tween(copy, ticks(time), {.x = end.x, .y = end.y}).then([copy] {
        copy->removeSelf();
    });
    battle.playSound("come_to_pudge_v2");
    // The hook pulls for 20 ticks, so both sounds, after 35 and 53, come when the unit is already
    // gone.
    for (const auto& [delay, sound] : {std::pair{35, "pudge_hit1"}, {53, "pudge_hit2"}})
        battle.scope.after(ticks(delay), [&battle, sound] { battle.playSound(sound); });
}

Task throwHook(GameEngine& battle, Ref<Group> hook) {
    constexpr int ONE_WAY = 20;
    constexpr float BEYOND_TARGET = 20;
    const Ref<Image> chain = hook->add<Image>(battle.game.pictures.get("images/Hook.png"));
    const float length = chain->localBounds().height();
    // The chain's length is also its stroke. With a length of 300, its y goes from 430 to 130,
    // which puts its upper end at 130 - 150 = -20, so it passes the target by 20.
    const float yAtTarget = length / 2 - BEYOND_TARGET;
    const float yAtStart = yAtTarget + length;
    chain->y = yAtStart;
    battle.playSound("pudge_hook");
    co_await battle.scope.tween(chain, ticks(ONE_WAY), {.y = yAtTarget});
    // The chain withdraws along the group's own y axis, 90 degrees from its rotation: downwards
    // for 0, to the left for 90. The unit's copy gets the same distance and time as the chain, so
    // both stay together.
    const Vec2 wayBack = direction(hook->rotation + 90) * length;
    dragOffUnitAt(battle, hook->position(), wayBack, ONE_WAY);
    co_await battle.scope.tween(chain, ticks(ONE_WAY), {.y = yAtStart});
    hook->removeSelf();
}

Task leaveBloodTrail(GameEngine& battle, Ref<Node> dog, int side) {
    const AddBlood blood(battle, UnitType::ORK);
    for (int i = 0; i < 45 && !dog->isRemoved(); ++i) {
        const float rotation = battle.visualRandom.offset(-5, 5);
        const float scale = 0.4F * (1 + static_cast<float>(battle.visualRandom.real()));
        // The sprays point back, against the dog's flight.
        blood.newR(dog->position(), -side, rotation, {.scale = scale});
        co_await ticks(0);
    }
}

Task flyAway(GameEngine& battle, Ref<Node> carrier, Ref<Node> shadow, Vec2 end) {
    battle.scope.tween(shadow, ticks(60), {.x = end.x}, {.ease = Ease::inQuad});
    // With its delay of 50, the fade of 10 ticks ends together with the flight of 60.
    battle.scope.tween(carrier, ticks(10), {.alpha = 0.1F}, {.delay = 50});
    co_await battle.scope.tween(carrier, ticks(60), {.x = end.x, .y = end.y},
                                {.ease = Ease::inQuad});
    carrier->removeSelf();
    shadow->removeSelf();
}

Task bringDog(GameEngine& battle, Vec2 point, std::function<void(Vec2)> landed) {
    Scope& scope = battle.scope;
    // A point in the right half is approached from the left, and the other way round: for side 1,
    // the start is 450 to the left of the point and 200 above it.
    const int side = point.x >= GW / 2 ? 1 : -1;
    const auto sign = static_cast<float>(side);
    const Vec2 start = point + Vec2{-450 * sign, -200};
    const Vec2 hover = point + Vec2{-400 * sign, -120};
    constexpr Vec2 DRONE_ABOVE_DOG{0, 15};

    const Ref<Group> model = scope.own(battle.mcEffectsContainer->addAt<Group>(start));
    model->xScale = sign;
    const Ref<BoneSprite> dog = battle.effects.createAnim(*model, "Dog", {}, ANIM_RUN);
    dog->y = dog->bounds().height() / 2;
    dog->setPartVisible("Shadow", false);
    // This shadow lies at the landing height and follows the dog only in x. Its scale shows the
    // height: smaller while the dog hovers, full size when it lands.
    const Ref<Shape> shadow = addShadow(battle, {start.x, point.y}, 16);
    const Ref<Sprite> drone = scope.own(battle.effects.createAnimation(
        *battle.mcFireBallsLevel, "anim/Drone", start - DRONE_ABOVE_DOG));

    const Motion arriving{.ease = Ease::outBack};
    const Vec2 droneHover = hover - DRONE_ABOVE_DOG;
    scope.tween(drone, ticks(30), {.x = droneHover.x, .y = droneHover.y}, arriving);
    scope.tween(shadow, ticks(30), {.x = hover.x, .xScale = 0.4F, .yScale = 0.3F}, arriving);
    co_await scope.tween(model, ticks(30), {.x = hover.x, .y = hover.y}, arriving);

    // Until now, one shadow served both. It goes with the falling dog, so the drone needs its own.
    const Ref<Shape> droneShadow = addShadow(battle, {drone->x, point.y}, 16);
    scope.start(leaveBloodTrail(battle, model, side));
    scope.tween(dog, ticks(15), {.rotation = 15});
    co_await ticks(15);
    const Motion falling{.ease = Ease::inQuad};
    scope.tween(shadow, ticks(30), {.x = point.x, .xScale = 1, .yScale = 0.7F}, falling);
    co_await scope.tween(model, ticks(30), {.x = point.x, .y = point.y}, falling);

    scope.start(flyAway(battle, drone, droneShadow, point + Vec2{-200 * sign, -215}));
    AddBlood(battle, UnitType::NONE).addOnwards(point, side);
    shadow->removeSelf();
    model->removeSelf();
    // Called last, when the dog is already removed. An empty function is allowed.
    if (landed) landed(point);
}

}  // namespace

void createHook(GameEngine& battle, Vec2 point, float rotation) {
    const Ref<Group> hook = battle.scope.own(battle.mcEffectsContainer->addAt<Group>(point));
    hook->rotation = rotation;
    battle.scope.start(throwHook(battle, hook));
}

void launchDog(GameEngine& battle, Vec2 point, std::function<void(Vec2)> landed) {
    battle.scope.start(bringDog(battle, point, std::move(landed)));
}

}  // namespace ravel
