/*
 * Plays a scripted scene on top of the running battle: a motorbike rides in, the princess leaps
 * off it, and the bike crashes into a minotaur. `princessScene` keeps the timetable and awaits the
 * two rides, `rideBy` and `rideIn`. The latter runs the helmet, the somersault and the swords side
 * by side, then calls `crash`. Two clocks are at work: what is started in `scene` keeps its pace
 * in slow motion, while what is started in `battle.scope` slows down with the battle. The minotaur
 * and the flying princess are mere figures, until `landPrincess` adds her as a unit.
 */
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/UnitTypes.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 ROAR{270, 300};     // where the minotaur stops
constexpr Vec2 CRASH{300, 330};    // where the motorbike hits him
constexpr Vec2 LANDING{500, 500};  // where the princess lands
constexpr float BIKE_HEIGHT = 90, BIKE_HEIGHT_NEAR = 640;

/// Converts seconds to ticks of the scene's clock. That clock counts displayed frames, so the scene
/// moves smoothly even in slow motion.
Duration seconds(float count) { return ticks(roundHalfUp(count * FRAMES_PER_SECOND)); }

// Leaves `isFriend` unset, unlike `letUnitsCheer`, and so finds enemies. `count` caps the result:
// `throwSwords` passes 2 to get at most two targets.
std::vector<GameUnit*> enemiesNear(GameEngine& battle, Vec2 centre, float radius, int count = 100) {
    return findUnits(battle, {.centre = centre, .radius = radius, .count = count});
}

Task callForPrincess(GameEngine& battle) {
    Lesson lesson(battle);
    lesson.hint({"helpL1CallPrincess"});
    co_await ticks(180);
}

/// Adds the minotaur only as a figure, not as a unit, so that nobody can kill him before the
/// motorbike hits him.
Ref<BoneSprite> addMinotaur(GameEngine& battle) {
    // He starts beyond the left edge but already at the height of ROAR, because `runInAndRoar`
    // changes only his x.
    const Vec2 outside{-50 - battle.game.screen.INDENT, ROAR.y};
    return battle.scope.own(battle.effects.createAnim(
        *battle.mcUnitsContainer, battle.game.roster.getData(MINOTAUR).skin, outside, ANIM_RUN));
}

// The scene doesn't wait for this task, so `time` must be short enough to bring him to ROAR before
// the motorbike crashes.
Task runInAndRoar(GameEngine& battle, Ref<BoneSprite> minotaur, int time) {
    co_await battle.scope.tween(minotaur, ticks(time), {.x = ROAR.x});
    minotaur->playOnce(ANIM_CAST);
    co_await ticks(20);
    battle.playSound("minotaur_hit");
}

Ref<BoneSprite> addBike(Scope& scene, GameEngine& battle, Group& layer, Vec2 place, float height) {
    const auto bike = scene.own(battle.effects.createAnim(layer, "BikeBig", place));
    // Multiplies the current scale by wanted height / measured height. A figure that measures 180
    // at scale 1 gets 90 / 180 = 0.5.
    bike->setScale(bike->yScale * height / bike->bounds().height());
    return bike;
}

/// The motorbike as it is seen on the field. It faces left, since it comes from the right.
Ref<BoneSprite> addSmallBike(Scope& scene, GameEngine& battle, Group& layer, Vec2 place) {
    const auto bike = addBike(scene, battle, layer, place, BIKE_HEIGHT);
    bike->xScale = -bike->xScale;
    return bike;
}

/// The motorbike rides past in the foreground, much larger than on the field.
Task rideBy(Scope& scene, GameEngine& battle) {
    const float aside = battle.game.screen.INDENT;
    const auto bike =
        addBike(scene, battle, *battle.mcTopMenuLevel, {-570 - aside, 880}, BIKE_HEIGHT_NEAR);
    co_await scene.tween(bike, seconds(0.8F), {.x = 440, .y = 860, .rotation = -10});
    {
        // Slows the battle for this leg alone: the block ends the token's life before the last
        // leg. The bike keeps its pace, since it moves on the scene's clock.
        const Token slow = slowMotion(battle);
        co_await scene.tween(bike, seconds(0.9F), {.x = 540, .y = 820, .rotation = -16});
    }
    co_await scene.tween(bike, seconds(0.4F), {.x = GW + aside + 600, .y = 740, .rotation = -35},
                         {.ease = Ease::inQuad});
    bike->removeSelf();
    battle.playSound("bike2");
}

// Reaches minotaurs that are real units. The figure from `addMinotaur` is not a unit, so the query
// can't find it.
void letMinotaursRoar(GameEngine& battle) {
    for (GameUnit* man : enemiesNear(battle, {300, 300}, 800)) {
        if (man->data.type == MINOTAUR)
            man->addUrgentState(
                DoState({ActChangeSkin(*man, ANIM_CAST), ActWaitEndAnimation(*man)}));
    }
}

// The figure is a bike with its rider. The names of the rider's parts begin with A.
constexpr std::string_view HELMET = "A1";
bool isRidersPart(std::string_view name) { return name.starts_with('A'); }

void hideRider(BoneSprite& bike) {
    for (const BoneSprite::ShownPart& part : bike.shownParts()) {
        if (isRidersPart(part.name)) bike.setPartVisible(part.name, false);
    }
}

/// Moves the object up and down again. Other tweens can move it sideways at the same time.
Task leap(Scope& scene, Ref<Node> node, float height, float landingY) {
    // Both halves together take two seconds, so callers give their sideways tweens two seconds as
    // well. The height counts from where the object is at the start: the bike at y = 330 with
    // height 60 rises to 270 and returns to 330.
    co_await scene.tween(node, seconds(1), {.y = node->y - height}, {.ease = Ease::outQuad});
    co_await scene.tween(node, seconds(1), {.y = landingY}, {.ease = Ease::inQuad});
}

/// The princess loses the kidnapper's helmet, which flies to the ground.
Task throwHelmet(Scope& scene, GameEngine& battle, Ref<BoneSprite> bike) {
    // The helmet is cut out of a second bike, because the first one must stay whole until
    // `breakIntoParts`.
    const auto copy = addSmallBike(scene, battle, *battle.mcEffectsContainer, bike->position());
    Ref<Image> helmet;
    for (const Ref<Image>& part : getParts(*copy, *battle.mcEffectsContainer)) {
        // `!helmet` keeps the first match, so a second part with the same name would be removed
        // like the rest.
        if (part->name == HELMET && !helmet) {
            helmet = scene.own(part);
        } else {
            part->removeSelf();
        }
    }
    if (!helmet) co_return;
    flyingShadow(scene, *battle.mcBackContainer, bike->position(), {450, 550}, 60, 10);
    scene.tween(helmet, seconds(2), {.x = 450, .rotation = -820});
    co_await leap(scene, helmet, 200, 550);
    co_await scene.tween(helmet, seconds(1), {.alpha = 0}, {.delay = FRAMES_PER_SECOND});
    helmet->removeSelf();
}

Task throwSword(Scope& scene, GameEngine& battle, Vec2 from, GameUnit& target) {
    constexpr int FLIGHT = 10;
    const Vec2 aim = target.position();  // the target hardly moves in slow motion
    const auto sword = battle.scope.own(battle.mcEffectsContainer->addAt<Image>(
        from, battle.game.pictures.get("images/small/NinjaSword.png"), 0.5F));
    sword->rotation = angleOf(from - aim) - 90;
    co_await scene.tween(sword, ticks(FLIGHT), {.x = aim.x - 20, .y = aim.y});
    createFallObject(battle, sword);
    // The target may have died during the flight, and must not die a second time. The sword drops
    // to the ground in either case.
    if (target.isDead) co_return;
    const Vec2 roll{battle.visualRandom.offset(-50, 50), 10 + battle.visualRandom.offset(1, 50)};
    const Vec2 headLanding = target.position() + roll;
    bangManHead(target, {.point = headLanding, .isLong = true});
}

/// Start this task in the scene's scope. In the battle's scope it would run in slow motion, and the
/// motorbike would crash before the swords are thrown.
Task throwSwords(Scope& scene, GameEngine& battle, Ref<Node> princess) {
    co_await ticks(4);
    // Swords are started, not awaited, so they overlap: with two targets they leave at ticks 4 and
    // 12 and arrive at ticks 14 and 22. Each starts from where the princess is at that moment.
    for (GameUnit* man : enemiesNear(battle, {300, 300}, 300, 2)) {
        scene.start(throwSword(scene, battle, princess->position(), *man));
        co_await ticks(8);
    }
}

/// The princess flies through the air, turning around her centre.
Task somersault(Scope& scene, GameEngine& battle, Vec2 from) {
    // The group serves as the pivot. The figure hangs 20 below its origin, so turning the group
    // swings her around a point above her feet.
    const auto flyer = scene.own(battle.mcEffectsContainer->addAt<Group>(from - Vec2{0, 30}));
    const auto figure = battle.effects.createAnim(*flyer, battle.game.roster.getData(TAMSIN).skin,
                                                  {0, 20}, ANIM_RUN);
    figure->xScale = -figure->xScale;
    // Her own shadow would turn in the air with her. `flyingShadow` draws one on the ground
    // instead.
    figure->setPartVisible("Shadow", false);
    flyingShadow(scene, *battle.mcBackContainer, from, LANDING, 66, 15);
    scene.start(throwSwords(scene, battle, flyer));
    scene.tween(flyer, seconds(2), {.x = LANDING.x, .rotation = 620});
    // The leap ends at y = 300, still in the air. The last 0.2 seconds drop her to LANDING and
    // complete the turn from 620 to 720 degrees, two full turns, so that she arrives upright.
    co_await leap(scene, flyer, 200, 300);
    co_await scene.tween(flyer, seconds(0.2F), {.y = LANDING.y, .rotation = 720});
    flyer->removeSelf();
}

Task smoke(GameEngine& battle, Vec2 place) {
    Random& random = battle.visualRandom;
    for (int puff = 0; puff < 5; ++puff) {
        // Each puff lies 10 further left on average, along the bike's way: the first within 20 of
        // the crash, the fifth between 60 and 20 to the left of it.
        const Vec2 aside{random.offset(-20, 20) - 10 * static_cast<float>(puff),
                         random.offset(-20, 20)};
        const float size = 1.5F + 1.2F * static_cast<float>(random.real());
        battle.effects.createEffect(*battle.mcUnitsContainer, "effBMBang", place + aside,
                                    {.scale = size, .facing = random.sign()});
        co_await ticks(2);
    }
}

Task breakIntoParts(Scope& scene, GameEngine& battle, Ref<BoneSprite> bike) {
    co_await scene.tween(bike, seconds(0.2F), {.alpha = 0.1F});
    Random& random = battle.visualRandom;
    for (const Ref<Image>& part : getParts(*bike, *battle.mcEffectsContainer)) {
        if (isRidersPart(part->name)) {
            part->removeSelf();
            continue;
        }
        // From here on the battle's scope owns and moves the pieces, so they follow the battle's
        // clock and don't depend on the scene.
        battle.scope.own(part);
        // Between 31 and 45 ticks. The rotation takes one tick less, so that it is over before the
        // piece is removed.
        const int flight = 30 + random.integer(1, 15);
        const Vec2 landing =
            part->position() + Vec2{random.offset(-450, -350), random.offset(-50, 50)};
        battle.scope.tween(part, ticks(flight - 1), {.rotation = random.offset(-720, 720)});
        flyingShadow(battle.scope, *battle.mcBackContainer, part->position(), landing, flight,
                     7 + random.offset(1, 5));
        upDownMove(battle.scope, part, landing, flight, {.coef = 0.002F}).then([part] {
            part->removeSelf();
        });
    }
}

void crash(Scope& scene, GameEngine& battle, const Ref<BoneSprite>& bike,
           const Ref<BoneSprite>& minotaur) {
    const Vec2 place = bike->position();
    battle.effects.createEffect(*battle.mcUnitsContainer, "effBBang", place - Vec2{0, 2});
    battle.scope.start(smoke(battle, place));
    for (GameUnit* man : enemiesNear(battle, place, 100)) {
        if (man->data.type == MINOTAUR) {
            man->death();
        } else {
            bangManParts(*man, place);
        }
    }
    // The figure can't die as a unit does, so its death is acted: the clip plays once without
    // looping, and the figure disappears after 80 ticks.
    minotaur->setSequence(ANIM_DEATH);
    minotaur->isLooping = false;
    battle.scope.after(ticks(80), [minotaur] { minotaur->removeSelf(); });
    scene.start(breakIntoParts(scene, battle, bike));
    battle.playSound("bang");
    shaker(battle, {.dy = 4});
}

Task rideIn(Scope& scene, GameEngine& battle, Ref<BoneSprite> minotaur) {
    const float outside = GW + battle.game.screen.INDENT + 50;
    const auto bike = addSmallBike(scene, battle, *battle.mcUnitsContainer, {outside, CRASH.y});
    battle.playSound("this_one_is");
    co_await scene.tween(bike, ticks(20), {.x = 600});

    // The bike is now at (600, 330). Helmet, princess and bike all set out from there, while the
    // enemies are slowed.
    Token slow = slowMotion(battle);
    scene.start(throwHelmet(scene, battle, bike));
    hideRider(*bike);
    const Handle landed = scene.start(somersault(scene, battle, bike->position()));
    flyingShadow(scene, *battle.mcBackContainer, bike->position(), CRASH, 60, 30, 0.28F);
    scene.tween(bike, seconds(1), {.rotation = 30});
    scene.tween(bike, seconds(2), {.x = CRASH.x});
    co_await leap(scene, bike, 60, CRASH.y);
    // Normal speed must return before `crash`, whose smoke and flying pieces run on the battle's
    // clock and would otherwise crawl.
    slow.reset();
    crash(scene, battle, bike, minotaur);
    // The somersault lasts 2.2 seconds and the bike's leap 2, so she is still in the air at the
    // crash. Waiting here keeps the caller from adding the real princess beside the flying figure.
    co_await landed;
}

void letUnitsCheer(GameEngine& battle, const GameUnit* hero, const GameUnit& princess) {
    const UnitQuery everybody{.isFriend = true};
    for (GameUnit* man : findUnits(battle, everybody)) {
        // Undead units of the player have no clip for cheering.
        if (man == hero || man == &princess || !man->mcGuy->hasClip(ANIM_WAIT)) continue;
        man->addUrgentState(DoState({ActChangeSkin(*man, ANIM_WAIT), ActWaitEndAnimation(*man)}));
    }
}

Task greet(GameEngine& battle, GameUnit& princess) {
    GameUnit* hero = firstHero(battle);
    // Without a hero there is nobody to greet her, and the units don't cheer either.
    if (!hero) co_return;
    letUnitsCheer(battle, hero, princess);
    co_await ticks(30);
    say(hero, "helpSayHiToPrincess");
    co_await ticks(60);
    say(&princess, "helpPrincessRebuff");
}

// The unit replaces the figure where it vanished: the group ended at LANDING, with the figure 20
// below its origin, hence (500, 520).
GameUnit& landPrincess(GameEngine& battle) {
    GameUnit& princess =
        *battle.createMan({.type = TAMSIN, .team = TEAM_PLAYER, .position = LANDING + Vec2{0, 20}});
    princess.isBot.setBase(true);
    moveCommand(princess, ROAR, {.isStayPoint = true, .isAgresiv = true});
    return princess;
}

}  // namespace

Task princessScene(GameEngine& battle) {
    const bool areEnemiesSlow = isSlow(battle.game);
    reportProgress(battle, "20_start_last_wave");
    // The waits belong together with the minotaur's running time. Normally the ride begins 60 + 69
    // = 129 ticks after he sets out, and he needs 240; with slow enemies it is 180 + 75 = 255 and
    // 330. Change one, and check that he still arrives before the crash.
    co_await ticks(areEnemiesSlow ? 180 : 60);
    battle.scope.start(callForPrincess(battle));
    const auto minotaur = addMinotaur(battle);
    battle.scope.start(runInAndRoar(battle, minotaur, areEnemiesSlow ? 330 : 240));
    co_await ticks(areEnemiesSlow ? 180 : 60);

    reportProgress(battle, "21_show_rect");
    battle.cutScene().addRect();
    battle.playSound("bike");
    // The player may have zoomed in elsewhere, and would then miss the crash.
    battle.touches().zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ticks(30));
    co_await ticks(areEnemiesSlow ? 75 : 69);

    // Lives until this task ends, after the victory. So the helmet can still fade and the bike
    // fall apart when `rideIn` has already returned.
    Scope scene(battle.scope, battle.showClock);
    reportProgress(battle, "22_show_bike");
    // Started through `scene` rather than awaited directly, so that its waits count on the scene's
    // clock.
    co_await scene.start(rideBy(scene, battle));
    co_await ticks(30);
    letMinotaursRoar(battle);
    co_await ticks(30);
    reportProgress(battle, "23_show_s_bike");
    co_await scene.start(rideIn(scene, battle, minotaur));
    battle.scope.start(greet(battle, landPrincess(battle)));
    battle.cutScene().hideRect();
    co_await battle.game.observer.heard(WIN_EVENT);
    reportProgress(battle, "24_win");
}

}  // namespace ravel::levels
