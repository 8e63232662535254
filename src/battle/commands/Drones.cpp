/*
 * Runs the drones that attack, deliver units and carry them off, each as a task started by a short
 * public function. The tasks share Rig: its group moves along the ground, while the drone's and
 * figure's own y give their height, so flying and climbing are separate tweens that must be timed
 * together. Heights are negative y values. An attack ends in a crash, whereas the other flights
 * end by removing the rig. Strikes and deliveries are copied into their tasks, so the caller's
 * structs needn't outlive the call.
 */
#include "battle/commands/Drones.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "model/effects/EffectDefinitions.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

// Shadows are small while the drone is high and grow as it comes down, so each change of height is
// paired with a shadow tween of the same length.
constexpr Props HIGH_SHADOW{.xScale = 0.3F, .yScale = 0.2F};
constexpr Props LOW_SHADOW{.xScale = GROUND_SHADOW.x, .yScale = GROUND_SHADOW.y};
// Started by attack and stopped by crash, so an attack must reach its crash for the loop to end.
constexpr const char* HUM = "handsome_quad_loop";

/// A drone and its shadow, in a group whose position is the point on the ground below the drone.
struct Rig {
    // The shadow and the drone are created inside `model`, so that member has to stay declared
    // before them.
    Rig(GameEngine& battle, Vec2 place, float height)
        : battle(battle),
          model(battle.scope.own(battle.mcEffectsContainer->addAt<Group>(place))),
          shadow(model->add<Shape>(16.F, Color::grey(0.1F, 0.3F))),
          drone(battle.effects.createAnimation(*model, "anim/Drone", {0, -height})) {
        shadow->xScale = *HIGH_SHADOW.xScale;
        shadow->yScale = *HIGH_SHADOW.yScale;
    }

    /// Adds the figure of a unit that the drone carries.
    Ref<BoneSprite> addFigure(int type, float height) const {
        const Ref<BoneSprite> figure =
            battle.effects.createAnim(*model, battle.game.roster.getData(type).skin, {0, -height});
        // The rig has a shadow of its own, which stays on the ground while the figure is in the
        // air.
        figure->setPartVisible("Shadow", false);
        figure->toBack();
        return figure;
    }
    // Moves the point on the ground and leaves the height as it is. The handle lets a caller wait
    // for the arrival.
    Handle fly(Vec2 to, int time, Ease ease = Ease::linear) const {
        return battle.scope.tween(model, ticks(time), {.x = to.x, .y = to.y}, {.ease = ease});
    }
    // The drone's place in the layer's coordinates, including its height and the mirroring that
    // dive gives the group.
    Vec2 dronePosition() const { return model->transform() * drone->position(); }

    GameEngine& battle;
    Ref<Group> model;
    Ref<Shape> shadow;
    Ref<Sprite> drone;
};

// ---- attacking

GameUnit* pickTarget(GameEngine& battle, int team) {
    const std::vector<GameUnit*> found = findUnits(battle, {.team = team,
                                                            .order = UnitOrder::Shuffled,
                                                            .count = 1,
                                                            .noInvisible = true,
                                                            .noSpirits = true});
    return found.empty() ? nullptr : found.front();
}

void hurtBelow(const Rig& rig, float radius, int team, double damage) {
    Random& random = rig.battle.visualRandom;
    const UnitQuery below{.centre = rig.dronePosition(),
                          .radius = radius,
                          .team = team,
                          .noFlying = true,
                          .noSpirits = true};
    bigBumCommand(rig.battle, below, [&](GameUnit& unit) {
        // -1 if the unit is to the right of the drone, otherwise 1.
        const int side = rig.model->x < unit.position().x ? -1 : 1;
        const float scale = 0.5F + static_cast<float>(random.real()) / 2;
        AddBlood(unit).newR(rig.dronePosition(), side, 0, {.scale = scale, .withStain = true});
        unit.haveDemage({.damage = damage, .damageType = DamageType::PHYS});
        // Checked after the damage, so that a unit finished by this very hit counts.
        if (isFinished(unit)) bangManHead(unit, {.isLong = true});
    });
}

// One attack run: approach, sweep through the target, climb back. It leaves the drone at full
// height with the small shadow, as the next dive expects.
Task dive(Rig rig, const DroneDefinition& numbers, const GameUnit& target, int team,
          double damage) {
    constexpr int DESCENT = 10;
    Scope& scope = rig.battle.scope;
    const Vec2 meeting = target.getNextPosition(numbers.flight);
    const float side = meeting.x > rig.model->x ? -1 : 1;
    rig.model->xScale = side;
    // Stops `aim` short of the meeting point on the near side: coming from x = 100 to a meeting at
    // 400 with an `aim` of 50, `side` is -1 and the drone stops at 350.
    const Vec2 beforeTarget = meeting + Vec2{side * numbers.aim, 0};
    co_await rig.fly(beforeTarget, numbers.flight);

    rig.battle.playSound("handsome_quad_att");
    const Vec2 through = target.getNextPosition(numbers.flight / 2);
    // Mirrors the drone's place at the point where the target will be halfway through the flight.
    // From 350 with the target expected at 410, it flies to 470 and crosses the target at half
    // time.
    const Vec2 behindTarget = through * 2 - rig.model->position();
    // Not awaited, because the descent, the hits and the climb happen during this flight.
    rig.fly(behindTarget, numbers.flight);
    rig.drone->rotation = -20;
    scope.tween(rig.drone, ticks(DESCENT),
                {.y = target.data.hartPoint.y, .scale = 0.3F, .rotation = 0});
    co_await scope.tween(rig.shadow, ticks(DESCENT), LOW_SHADOW);
    for (int i = 0; i < 10; ++i) {
        co_await ticks(0);
        // Damage is dealt anew in each of the ten passes, so a unit that stays within the radius
        // can be hurt several times in one dive.
        hurtBelow(rig, numbers.radius, team, damage);
    }
    scope.tween(rig.drone, ticks(DESCENT), {.y = -numbers.height, .scale = 1});
    co_await scope.tween(rig.shadow, ticks(DESCENT), HIGH_SHADOW);
}

void smoke(GameEngine& battle, Vec2 place, float scale) {
    const Vec2 beside = battle.visualRandom.scatter(10);
    battle.createEffect("emitters/smokeWhite", place + beside,
                        {.scale = scale, .rotation = battle.visualRandom.offset(1, 360)});
}

Task crash(Rig rig) {
    constexpr int FALL = 30;
    GameEngine& battle = rig.battle;
    // Relative to the rig, since the drone and its shadow are tweened inside the group: up to 150
    // to either side and 1 to 30 further down.
    const Vec2 landing{battle.visualRandom.offset(-150, 150), battle.visualRandom.offset(1, 30)};
    Group& layer = *battle.mcEffectsContainer;
    battle.effects.createEffect(layer, "effBMBang", rig.dronePosition(), {.scale = 0.3F});
    battle.playSound("handsome_quad_fall");
    battle.game.sounds.stopLoopSound(HUM);
    battle.scope.tween(rig.shadow, ticks(FALL),
                       {.x = landing.x, .y = landing.y, .xScale = 1, .yScale = 0.7F});
    battle.scope.tween(rig.drone, ticks(FALL),
                       {.rotation = 360 + battle.visualRandom.offset(1, 360)});
    const Handle fall = upDownMove(battle.scope, rig.drone, landing, FALL);
    // Trails smoke for as long as the fall lasts. Each pass has to wait, or the tween couldn't
    // progress and the loop wouldn't end.
    while (fall.isActive()) {
        smoke(battle, rig.dronePosition(), 0.4F);
        co_await ticks(0);
    }
    // Kept because the smoke goes on for ten passes after the rig is gone.
    const Vec2 wreck = rig.dronePosition();
    battle.effects.createEffect(layer, "effBMBang", wreck, {.scale = 0.5F});
    rig.model->removeSelf();
    for (int i = 0; i < 10; ++i) {
        co_await ticks(0);
        smoke(battle, wreck, 0.6F);
    }
}

Task attack(GameEngine& battle, DroneStrike strike) {
    const DroneDefinition& numbers = battle.game.effectDefinitions.drone("CreateDrone");
    const int team = strike.team.value_or(numbers.team);
    const Rig rig(battle, strike.from, 0);
    battle.game.sounds.playLoopSound(HUM);
    // The rig was built with the small shadow of a high drone, so this starts from the large one
    // and shrinks back to it as the drone rises.
    battle.scope.tweenFrom(rig.shadow, ticks(numbers.rise), LOW_SHADOW);
    rig.drone->alpha = 0.1F;
    co_await battle.scope.tween(rig.drone, ticks(numbers.rise), {.y = -numbers.height, .alpha = 1});
    for (int dives = 0; dives < strike.count; ++dives) {
        const GameUnit* target = pickTarget(battle, team);
        // Without a target the remaining dives are dropped, and the drone crashes at once. A count
        // of 0 leads there too.
        if (!target) break;
        co_await dive(rig, numbers, *target, team, strike.damage);
    }
    co_await crash(rig);
}

// ---- bringing and taking away

/// Sends drones to take the unit away until it is gone, because a drone can miss a unit that moves.
Task fetchRepeatedly(const GameUnit& man, int time) {
    while (true) {
        co_await ticks(time);
        // Tested after the wait and before the next drone, so none is sent for a unit that died
        // meanwhile. The loop has no other end.
        if (man.isDead) co_return;
        droneStealMan(man);
    }
}

Task bringUnit(GameEngine& battle, DroneDelivery delivery) {
    const DroneDefinition& numbers = battle.game.effectDefinitions.drone("CreateDroneDog");
    const int type = delivery.type.value_or(numbers.type);
    const Vec2 start{numbers.start - battle.game.screen.INDENT, delivery.point.y};
    Scope& scope = battle.scope;
    const Rig rig(battle, start, numbers.height);
    // Hangs the figure `figureBelow` under the drone: a height of 200 and a gap of 40 put it at
    // -160. The definition must set `figureBelow`.
    const Ref<BoneSprite> figure = rig.addFigure(type, numbers.height - *numbers.figureBelow);
    rig.fly(delivery.point, numbers.flight, Ease::outCubic);
    // Lets the descent end together with the flight: with 60 and 20 ticks, it starts after 40.
    co_await ticks(numbers.flight - numbers.descent);
    // The drone stops one gap above the ground while the figure reaches 0, so the distance between
    // them stays the same on the way down.
    scope.tween(rig.drone, ticks(numbers.descent), {.y = -*numbers.figureBelow});
    scope.tween(rig.shadow, ticks(numbers.descent), LOW_SHADOW);
    co_await scope.tween(figure, ticks(numbers.descent), {.y = 0});

    // The figure was only a picture; the real unit takes its place at the delivery point.
    figure->removeSelf();
    Spawn spawn{
        .type = type, .team = delivery.team.value_or(numbers.team), .position = delivery.point};
    if (delivery.isOnRoad) {
        const Way::Nearest road = battle.way.getClosedWay(delivery.point);
        // Joins the road at its nearest point, so that the unit goes on from there.
        spawn.way = road.way;
        spawn.currentPoint = road.i;
    }
    GameUnit* man = battle.createMan(spawn);
    man->rotateUnit(1);
    const int timeOnField = delivery.time.value_or(numbers.time);
    // With a time of 0 or less, no drone is sent to fetch the unit, and it stays.
    if (timeOnField > 0) scope.start(fetchRepeatedly(*man, timeOnField));
    co_await ticks(10);
    scope.tween(rig.drone, ticks(30), {.y = -numbers.height});
    scope.tween(rig.shadow, ticks(30), HIGH_SHADOW);
    co_await rig.fly(start, numbers.flight, Ease::inCubic);
    rig.model->removeSelf();
}

/// Drops the figure of the unit that the drone has lifted; it bursts on the ground.
Task dropBody(GameEngine& battle, Ref<BoneSprite> body, Vec2 ground, AddBlood blood) {
    const Ref<Group> holder =
        battle.scope.own(battle.mcEffectsContainer->addAt<Group>(ground - Vec2{0, 245}));
    holder->insert(body);
    // Puts the middle of the body at the holder's origin, so the half turn spins it around its
    // centre rather than its feet.
    body->setPosition({0, body->bounds().height() / 2});
    holder->alpha = 0;
    // The body stays invisible for 30 ticks, then fades in while it falls 245 within 20 ticks and
    // lands upside down.
    co_await ticks(30);
    const Ref<Shape> shadow = addShadow(battle, ground, 16, GROUND_SHADOW);
    battle.scope.tweenFrom(shadow, ticks(20), HIGH_SHADOW);
    battle.scope.tween(holder, ticks(10), {.alpha = 1});
    battle.scope.tween(holder, ticks(20), {.rotation = 180});
    co_await battle.scope.tween(holder, ticks(20), {.y = ground.y}, {.ease = Ease::inQuad});
    blood.add(ground);
    holder->removeSelf();
    shadow->removeSelf();
}

/// A drone flies to where `wanted` will be and takes away the unit that it finds there. With
/// `isKill`, a dog hangs from the drone and holds the unit, which is dropped afterwards.
Task takeAway(const GameUnit& wanted, const char* droneName, bool isKill) {
    GameEngine& battle = wanted.battle;
    Scope& scope = battle.scope;
    const DroneDefinition& numbers = battle.game.effectDefinitions.drone(droneName);
    const Rig rig(battle, wanted.position() + Vec2{numbers.start, 0}, numbers.height);
    const Vec2 meeting = wanted.getNextPosition(numbers.flight);
    const int team = wanted.team;
    const Motion sinking{.ease = Ease::inCubic};
    float lowestHeight = *numbers.figureBelow;
    Ref<BoneSprite> holdingDog;
    if (isKill) {
        holdingDog = rig.addFigure(numbers.type, numbers.height - *numbers.figureBelow);
        scope.tween(holdingDog, ticks(numbers.flight), {.y = -numbers.lifted}, sinking);
        // The dog stops `lifted` above the ground and the drone one gap above the dog: with 30 and
        // 40, they end at -30 and -70.
        lowestHeight += numbers.lifted;
    }
    scope.tweenFrom(rig.model, ticks(10), {.alpha = 0.1F});
    scope.tween(rig.drone, ticks(numbers.flight), {.y = -lowestHeight}, sinking);
    scope.tween(rig.shadow, ticks(numbers.flight), LOW_SHADOW, sinking);
    co_await rig.fly(meeting, numbers.flight);

    // Looks for units of the same team at the meeting point, so another one standing there may be
    // taken instead, or none at all.
    GameUnit* caught = findUnit(battle, {.centre = meeting,
                                         .radius = numbers.radius,
                                         .team = team,
                                         .isFriend = true,
                                         .isHarts = false,
                                         .count = 1});
    const int climb = caught ? 60 : 30;
    // Created before deleteIt below, because the blood is needed later, when the body drops.
    const AddBlood blood(caught ? *caught : wanted);
    const Motion rising{.delay = 10};
    Ref<BoneSprite> body;
    if (caught) {
        body = createManCopy(*caught, *rig.model);
        // The copy comes with the unit's place on the field, but inside the rig the feet belong at
        // the origin.
        body->setPosition({});
        body->setSequence(ANIM_STAY);
        body->play();
        body->toBack();
        // The unit leaves the battle here; from now on only its copy is seen.
        caught->deleteIt();
        // Rises as far as the drone does, so the distance holds. With a height of 200 and the
        // drone at -70, the body ends at -130, the dog at -160 and the drone at -200.
        scope.tween(body, ticks(climb), {.y = lowestHeight - numbers.height}, rising);
    }
    if (holdingDog) {
        const float heldBelowDrone = *numbers.figureBelow - numbers.height;
        scope.tween(holdingDog, ticks(climb), {.y = heldBelowDrone}, rising);
    }
    scope.tween(rig.drone, ticks(climb), {.y = -numbers.height}, rising);
    scope.tween(rig.shadow, ticks(climb), HIGH_SHADOW, rising);
    scope.tween(rig.model, ticks(10), {.alpha = 0.1F}, {.delay = climb});
    // Without a kill, the drone moves off to the left as it climbs; with one, it rises straight
    // up, and the body falls back onto the meeting point.
    if (!isKill) rig.fly(meeting - Vec2{100, 0}, climb, Ease::inCubic);
    // Covers the delay of 10 before the climb, and the fade that starts after `climb` ticks.
    co_await ticks(climb + 10);
    if (isKill && body) scope.start(dropBody(battle, body, meeting, blood));
    rig.model->removeSelf();
}

// Takes a figure that already stands on the field. Its position serves as the rig's goal, so its
// layer must share coordinates with the layer for effects.
Task carryOff(GameEngine& battle, Ref<BoneSprite> figure) {
    constexpr int TIME = 60;
    constexpr float HEIGHT = 200, GRIP = 40;
    constexpr Vec2 ASIDE{100, 0};
    Scope& scope = battle.scope;
    const Vec2 feet = figure->position();
    const Rig rig(battle, feet + ASIDE, HEIGHT);
    scope.tweenFrom(rig.drone, ticks(5), {.alpha = 0});
    scope.tween(rig.drone, ticks(TIME), {.y = -GRIP}, {.ease = Ease::outCubic});
    scope.tween(rig.shadow, ticks(TIME), LOW_SHADOW);
    co_await rig.fly(feet, TIME);

    rig.model->insert(figure);
    // The rig has arrived at the figure's feet, so resetting the position after the change of
    // parent keeps the figure in place.
    figure->setPosition({});
    figure->setPartVisible("Shadow", false);
    figure->toBack();
    scope.tween(figure, ticks(TIME), {.y = -HEIGHT}, {.ease = Ease::inCubic});
    // GRIP is the distance from the figure's feet to the drone: 0 and -40 at pickup, -200 and -240
    // at the end.
    scope.tween(rig.drone, ticks(TIME), {.y = -HEIGHT - GRIP}, {.ease = Ease::inCubic});
    scope.tween(rig.shadow, ticks(TIME), HIGH_SHADOW);
    // Fades from tick 48 to 58, just before the flight ends at 60 and the rig is removed.
    scope.tween(rig.model, ticks(10), {.alpha = 0.1F}, {.delay = TIME - 12});
    co_await rig.fly(feet - ASIDE, TIME);
    rig.model->removeSelf();
}

}  // namespace

void createDrone(GameEngine& battle, const DroneStrike& strike) {
    battle.scope.start(attack(battle, strike));
}

void createDroneDog(GameEngine& battle, const DroneDelivery& delivery) {
    battle.scope.start(bringUnit(battle, delivery));
}

// Returns at once; the unit stays in the battle until the drone reaches it, and the task holds it
// by reference.
void droneStealMan(const GameUnit& man) {
    man.battle.scope.start(takeAway(man, "DroneStealMan", /*isKill=*/false));
}

void droneDogKill(const GameUnit& man) {
    man.battle.scope.start(takeAway(man, "DroneDogKill", /*isKill=*/true));
}

void droneCarryOff(GameEngine& battle, const Ref<BoneSprite>& figure) {
    battle.scope.start(carryOff(battle, figure));
}

}  // namespace ravel
