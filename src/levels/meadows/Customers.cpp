// The customers of the magic hut in the third battle. The hut turns each of them into somebody
// else.
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

constexpr Vec2 BEFORE_HUT = HUT + Vec2{75, 0};

/// Shows a symbol above the figure, which fades out after `time` ticks.
Ref<Sprite> showMood(GameEngine& battle, const Ref<BoneSprite>& actor, int mood, int time = 120) {
    const Vec2 place = actor->position() - Vec2{0, actor->bounds().height() + 8};
    auto picture = battle.scope.own(
        battle.effects.createSprite(*battle.mcEffectsContainer, "sprite/Emotions", place));
    picture->setFrame(mood);
    battle.scope.tweenFrom(picture, ticks(15), {.scale = 0.1F, .alpha = 0.1F});
    battle.scope.tween(picture, ticks(15), {.alpha = 0}, {.delay = time}).then([picture] {
        picture->removeSelf();
    });
    return picture;
}

/// Adds a figure at `place`, facing right (`side` 1) or left (-1).
Ref<BoneSprite> enter(GameEngine& battle, std::string_view skin, Vec2 place, std::string_view clip,
                      float side) {
    auto actor =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, skin, place, clip));
    actor->xScale *= side;
    return actor;
}

Handle walk(GameEngine& battle, const Ref<BoneSprite>& actor, Vec2 goal, int time) {
    const float side = goal.x < actor->x ? -1 : 1;
    actor->xScale = std::abs(actor->xScale) * side;
    actor->setSequence(ANIM_RUN);
    return battle.scope.tween(actor, ticks(time), {.x = goal.x, .y = goal.y});
}

/// The head of a killed orc rolls in from the left edge of the screen.
Task rollHead(GameEngine& battle, Vec2 place) {
    constexpr int TIME = 120;
    battle.playSound("death3");
    const auto head =
        battle.scope.own(getManPart(battle, *battle.mcUnitsContainer, "OrkSmall", "Head"));
    head->setPosition(place);
    battle.scope.tween(
        head, ticks(TIME),
        {.x = 150 - battle.game.screen.INDENT_MIN, .y = place.y + 30, .rotation = 810});
    const AddBlood blood(battle, UnitType::ORK);
    constexpr int DROPS = TIME / 5;
    for (int drop = 0; drop < DROPS; ++drop) {
        co_await ticks(4);
        const Vec2 aside{battle.visualRandom.offset(-10, 10), battle.visualRandom.offset(11, 20)};
        blood.newBot(head->position() + aside, 0.5F);
    }
    co_await ticks(60);
    co_await battle.scope.tween(head, ticks(30), {.alpha = 0.1F});
    head->removeSelf();
}

/// Blood and sounds of a hunt just outside the screen.
void showHunt(GameEngine& battle, Vec2 place) {
    for (int hit = 0; hit < 20; ++hit) {
        battle.scope.after(ticks(battle.visualRandom.integer(1, 60)), [&battle, place] {
            Random& random = battle.visualRandom;
            const Vec2 aside{random.offset(-10, 50), random.offset(-45, 15)};
            AddBlood(battle, UnitType::ORK).newR(place + aside, 1, random.offset(-10, 20));
            battle.game.sounds.playOneOf("pudge_hit");
            if (random.chance(0.5)) battle.game.sounds.playOneOf("death");
        });
    }
}

/// A rabbit in love comes to the hut, and leaves as a hunter of orcs.
Task serveRabbit(GameEngine& battle, Ref<BoneSprite> hut) {
    co_await ticks(60);
    const float edge = battle.game.screen.INDENT + 30;
    const auto rabbit = enter(battle, "Rabit", {GW + edge, GH / 2}, ANIM_RUN, -1);
    co_await walk(battle, rabbit, BEFORE_HUT, 360);
    rabbit->setSequence("say");
    showMood(battle, rabbit, IN_LOVE);
    co_await ticks(120);
    hut->playOnce("attack");
    co_await ticks(30);
    battle.playSound("minotaur_hit");
    battle.createEffect("effBangOB", BEFORE_HUT);
    rabbit->removeSelf();
    const auto hunter = enter(battle, "RabitX", BEFORE_HUT, "wait", -1);
    co_await ticks(hunter->numFrames() - 2);
    const Vec2 away{-edge, 550};
    co_await walk(battle, hunter, away, 150);
    hunter->removeSelf();
    showHunt(battle, away);
    co_await ticks(60);
    co_await rollHead(battle, away);
}

/// The orc throws his sword away before he goes to the hut.
Task dropSword(GameEngine& battle, Ref<BoneSprite> orc) {
    const auto parts = copyParts(*orc, "Sword", *battle.mcFireBallsLevel);
    orc->setPartVisible("Sword", false);
    if (parts.empty()) co_return;
    const Ref<Image> sword = battle.scope.own(parts.front());
    const Vec2 aside{battle.visualRandom.offset(11, 30), battle.visualRandom.offset(1, 20)};
    co_await upDownMove(battle.scope, sword, orc->position() + aside, 15);
    sword->moveTo(*battle.mcBackContainer);
    co_await battle.scope.tween(sword, ticks(60), {.alpha = 0.1F}, {.delay = 90});
    sword->removeSelf();
}

/// Shoots one flame to each side of the hut.
void blowFlames(GameEngine& battle) {
    for (const float side : {1.F, -1.F}) {
        const auto flame = battle.createEffect("effBluyFlame", HUT, {.rotation = -90});
        flame->yScale *= side;
    }
}

/// A sad, thirsty orc comes to the hut, and leaves happily with ice cream.
Task serveOrc(GameEngine& battle, Ref<BoneSprite> hut) {
    co_await waveStarts(battle, 2);
    reportProgress(battle, "55_l3_w2_started");
    const Vec2 door{-30 - battle.game.screen.INDENT, 640};
    const auto soldier = enter(battle, "OrkSmall", door, ANIM_RUN, 1);
    co_await ticks(60);
    co_await walk(battle, soldier, {300, 500}, 360);
    soldier->setSequence(ANIM_STAY);
    co_await ticks(60);
    soldier->removeSelf();
    const auto orc = enter(battle, "OrkSad", soldier->position(), ANIM_STAY, 1);
    co_await ticks(60);
    battle.scope.start(dropSword(battle, orc));
    co_await ticks(60);
    co_await walk(battle, orc, BEFORE_HUT, 120);
    orc->setSequence(ANIM_STAY);
    showMood(battle, orc, THIRSTY);
    co_await ticks(120);
    hut->setSequence("stayLab");
    blowFlames(battle);
    co_await ticks(120);
    hut->setSequence(ANIM_STAY);
    blowFlames(battle);
    orc->removeSelf();
    const auto happy = enter(battle, "OrkHappy", BEFORE_HUT, "runIce", -1);
    if (const auto ice = happy->getPart("Ice"))
        battle.createEffect("effBangWoodB", happy->transform() * *ice * Vec2{});
    say(firstHero(battle), "level3OrkLab");
    constexpr int WAY_HOME = 180;
    const Ref<Sprite> mood = showMood(battle, happy, GLAD, WAY_HOME);
    battle.scope.tween(
        mood, ticks(WAY_HOME),
        {.x = mood->x + door.x - BEFORE_HUT.x, .y = mood->y + door.y - BEFORE_HUT.y});
    co_await battle.scope.tween(happy, ticks(WAY_HOME), {.x = door.x, .y = door.y});
    happy->removeSelf();
}

/// Enemies near `place` fall in love with the beautiful woman and follow her off the field. After
/// that they return to their road.
void lureEnemies(GameEngine& battle, Vec2 place, float edge) {
    static constexpr std::string_view LOVE = "newManEffects/Love";
    bigBumCommand(battle, {.centre = place, .radius = 120}, [&](GameUnit& man) {
        man.addEffect(LOVE, {0, 2 * man.data.hartPoint.y});
        battle.scope.after(ticks(120), [&man] { man.removeEffect(LOVE); });
        man.addUrgentState(MoveState(man, {-edge - 70, place.y}));
    });
}

/// An old woman comes to the hut, and leaves as a beautiful one.
Task serveWitch(GameEngine& battle, Ref<BoneSprite> hut) {
    co_await waveStarts(battle, 4);
    reportProgress(battle, "56_l3_w4_started");
    const float edge = battle.game.screen.INDENT + 30;
    const auto witch = enter(battle, "Baba", {-edge, 220}, ANIM_RUN, 1);
    co_await walk(battle, witch, BEFORE_HUT, 300);
    witch->setSequence(ANIM_STAY);
    witch->xScale = -std::abs(witch->xScale);
    showMood(battle, witch, VAIN, 90);
    co_await ticks(90);
    showMood(battle, hut, SPEECHLESS, 90);
    co_await ticks(90);
    witch->playOnce(ANIM_DEATH);
    witch->isRemovedAtEnd = true;
    co_await ticks(40);
    const auto beauty = enter(battle, "OrkBaba", {BEFORE_HUT.x, HUT.y - 2}, ANIM_STAY, -1);
    beauty->setPartVisible("Sword", false);
    co_await ticks(30);
    co_await walk(battle, beauty, beauty->position() + Vec2{-30, 60}, 30);
    lureEnemies(battle, beauty->position(), edge);
    co_await walk(battle, beauty, {-edge - 20, beauty->y - 100}, 120);
    beauty->removeSelf();
}

}  // namespace

void serveCustomers(GameEngine& battle, Scope& scope, const Ref<BoneSprite>& hut) {
    scope.start(serveRabbit(battle, hut));
    scope.start(serveOrc(battle, hut));
    scope.start(serveWitch(battle, hut));
}

}  // namespace ravel::levels
