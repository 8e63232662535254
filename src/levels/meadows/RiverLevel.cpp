// The second battle: the player learns to move soldiers from one bridge to the other.
#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/UnitQueries.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr std::string_view HELP_RIVER_LEVEL = "HELP_RIVER_LEVEL";
constexpr std::size_t BRIDGE = 3;  // the tower's spot beside the first bridge
constexpr Vec2 OTHER_BRIDGE{505, 441};

/// Returns the soldier nearest to the centre of the screen, who answers the hero.
GameUnit* centralSoldier(GameEngine& battle) {
    for (GameUnit* man : findUnits(battle, {.centre = SCREEN_CENTRE,
                                            .radius = GW,
                                            .isFriend = true,
                                            .order = UnitOrder::Nearest,
                                            .count = 3})) {
        if (!man->isHero) return man;
    }
    return nullptr;
}

Task showMove(Lesson& lesson, Vec2 post) {
    const auto firstKnight = [&tower = towerAt(lesson.battle, BRIDGE)]() -> const GameUnit* {
        const auto knights = tower.warriors();
        return knights.empty() ? nullptr : knights.front();
    };
    while (const GameUnit* man = firstKnight()) {
        co_await lesson.moveDemo(*man, post, OTHER_BRIDGE, 20);
        const bool isStillThere = man == firstKnight();
        if (isStillThere) co_return;  // otherwise the tower was upgraded and has new knights
    }
}

/// The player's units talk between the first two waves. They stay silent if the second wave starts
/// before all enemies of the first are gone.
Task talkBetweenWaves(GameEngine& battle) {
    Observer& observer = battle.game.observer;
    co_await observer.heard(START_WAVE);
    reportProgress(battle, "37_start_wave");
    co_await observer.heard(WAVE_ENDED);
    const int event = co_await firstOf(observer.heard(START_WAVE), observer.heard(ENEMYS_NOT_HERE));
    const bool hasNextWaveStarted = event == 0;
    if (hasNextWaveStarted) co_return;
    {
        Lesson lesson(battle);
        for (const char* text : {"level2KnightTalk1", "level2KnightTalk2", "level2KnightTalk3"}) {
            lesson.hint({text});
            co_await lesson.addClickBack();
        }
    }
    crowdTalk(battle,
              {"level2CloudTalk1", "level2CloudTalk2", "level2CloudTalk3", "level2CloudTalk4"}, 60);
    co_await ticks(240);
    say(firstHero(battle), "level2HeroLastWord");
}

Task teachMoving(GameEngine& battle) {
    Token locked = battle.waves().lock();
    const Vec2 post = *towerAt(battle, BRIDGE).moveToPoint;
    reportProgress(battle, "34_level2_start_help");
    co_await monologue(battle,
                       {"helpRiverHeroFlorrit1", "helpRiverHeroFlorrit2", "helpRiverHeroFlorrit3"});
    say(centralSoldier(battle), "helpRiverKnightFlorrit1");
    co_await ticks(60);

    Lesson lesson(battle);
    lesson.hint({"helpRiverMove", "35_move_help_show"});
    co_await showMove(lesson, post);
    lesson.hint({"helpRiverBuild", "36_move_help_done"});
    locked.reset();
    battle.scope.start(talkBetweenWaves(battle));

    co_await ticks(150);
    finishLesson(battle, HELP_RIVER_LEVEL);
    lesson.hideKnight();
    co_await ticks(30);
    co_await monologue(battle,
                       {"level2Monolog1", "level2Monolog2", "level2Monolog3", "level2Monolog4"});
    co_await ticks(30);
    say(centralSoldier(battle), "level2MonologKnight");
}

Task endMonologue(GameEngine& battle) {
    co_await lastWaveStarts(battle);
    co_await monologue(battle, {"helpRiverHeroEndFlorrit1", "helpRiverHeroEndFlorrit2",
                                "helpRiverHeroEndFlorrit3"});
}

/// The sheep bleats at the first tap and bursts at the second.
void addSheep(GameEngine& battle) {
    const auto sheep = battle.scope.own(
        battle.effects.createAnim(*battle.mcUnitsContainer, "SheepBlack", {762, 719}));
    sheep->onTouch([&battle, &sheep = *sheep, taps = 0](const Touch& touch) mutable {
        if (!touch.isBegan()) return false;
        ++taps;
        if (taps == 1) {
            battle.playSound("Goat" + std::to_string(battle.visualRandom.integer(1, 3)));
            return false;
        }
        AddBlood(battle, UnitType::BIST).add(sheep.position(), 0.75F);
        battle.playSound("sndBrutalDeath");
        sheep.removeSelf();
        return false;
    });
}

void fallInLove(GameUnit& man) {
    const Ref<Sprite> mood = man.addEffect("sprite/Emotions", {0, -50});
    mood->setFrame(IN_LOVE);
    mood->pause();
    man.battle.scope.tweenFrom(mood, ticks(15), {.scale = 0.1F, .alpha = 0.1F});
    man.battle.scope.after(ticks(120), [&man] { man.removeEffect("sprite/Emotions"); });
}

/// The unit walks to `place`, but stops as soon as somebody hits it.
void walkUntilHurt(GameUnit& man, Vec2 place, bool isAtOnce) {
    const auto isHurt = [&man, hp = man.hp] { return man.hp != hp; };
    man.addUrgentState(MoveState(man, place, {}, isHurt), isAtOnce);
}

/// A rabbit lures the first enemies that come near it off the field. An enemy who is hit stops, but
/// follows again when the rabbit turns. Once the rabbit has left the field, the player gets 50
/// coins.
Task lureEnemies(GameEngine& battle) {
    constexpr Vec2 TURN{200, 300};
    const Vec2 escape{GW + battle.game.screen.INDENT + 40, 450};
    const auto rabbit =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Rabit", {200, 600}));
    const UnitQuery near{.centre = rabbit->position(), .radius = 120, .isHarts = false, .count = 5};
    co_await until([&battle, near] { return findUnit(battle, near) != nullptr; });
    const std::vector<GameUnit*> followers = findUnits(battle, near);
    for (GameUnit* man : followers) fallInLove(*man);
    rabbit->setSequence(ANIM_RUN);
    for (const Vec2 goal : {TURN, escape}) {
        for (GameUnit* man : followers) walkUntilHurt(*man, goal, goal == TURN);
        const Vec2 way = goal - rabbit->position();
        rabbit->xScale = std::abs(rabbit->xScale) * (way.x < 0 ? -1.F : 1.F);
        const float speed = std::sqrt(10.F);
        const int time = roundHalfUp(way.length() / speed);
        co_await battle.scope.tween(rabbit, ticks(time), {.x = goal.x, .y = goal.y});
    }
    battle.addMoney(50);
    battle.playSound("sndMonet");
    rabbit->removeSelf();
}

}  // namespace

void riverLevel(GameEngine& battle, Scope& scope) {
    scope.start(endMonologue(battle));
    addSheep(battle);
    giveKnights(battle, BRIDGE, 1);
    if (isLessonDue(battle, HELP_RIVER_LEVEL)) scope.start(teachMoving(battle));
    scope.start(lureEnemies(battle));
}

}  // namespace ravel::levels
