// The first battle and the first lesson of every player.
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/units/CreateFriend.h"
#include "battle/units/GameUnit.h"
#include "engine/Device.h"
#include "levels/Lesson.h"
#include "levels/UnitTypes.h"
#include "levels/meadows/Meadows.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr std::string_view HELP_FIRST_LEVEL = "HELP_FIRST_LEVEL";
constexpr Vec2 HERO_PLACE{GW / 2 + 50, 300};
constexpr Vec2 FIRST_WALK{650, 480};
constexpr std::size_t FIRST_SPOT = 5, ARCHER_SPOT = 3;
/// After some steps of the lesson, the next wave is set to start in this many ticks, no matter how
/// long the step took.
constexpr int HELD_REST = Waves::REST / 2;

Task dropLeaves(GameEngine& battle) {
    static constexpr std::array TREES{Vec2{84, 393}, Vec2{666, 529}, Vec2{954, 397}, Vec2{986, 140},
                                      Vec2{774, 78}};
    Random& random = battle.visualRandom;
    while (true) {
        co_await ticks(15);
        const Vec2 tree = random.pick(TREES);
        const Vec2 place = tree + random.scatter(10);
        battle.createEffect("effLeaf" + std::to_string(random.integer(1, 3)), place,
                            {.rotation = random.offset(1, 360)});
    }
}

/// The player builds his first two towers, with two different cards if he has them.
Task buildTowers(Lesson& lesson) {
    const std::vector<Card>& cards = lesson.battle.setup.towerCards;
    if (cards.empty()) co_return;
    const std::size_t secondCard = cards.size() > 1 ? 1 : 0;
    co_await lesson.buyLevel(towerAt(lesson.battle, FIRST_SPOT), cards.front().name,
                             {"helpL1TapTower", "3_click_1"}, {"helpL1TapKnight", "4_tower_tap"},
                             {"helpL1TapKnight2", "5_tower_help"});
    co_await lesson.buyLevel(towerAt(lesson.battle, ARCHER_SPOT), cards.at(secondCard).name,
                             {"helpL1BuildArcher", "6_unit_build"},
                             {"helpL1SelectArcher", "7_arch_tower_touch"});
}

Task showCoins(Lesson& lesson) {
    const TimeController& hud = lesson.battle.timeController();
    const Token hand =
        lesson.getFinger([&hud] { return Rect::around(hud.getMoneyPosition() + Vec2{0, 20}, {}); },
                         {.isTapping = false});
    lesson.hint({"helpL1ThatsGold", "8_arch_build"});
    co_await lesson.addClickBack();
}

/// Teaches the player to zoom, with two fingers or with the mouse wheel. On a desktop the step also
/// ends after 15 seconds, because some mice have no wheel. Calling the first wave ends it, too.
Task teachZoom(Lesson& lesson) {
    GameEngine& battle = lesson.battle;
    Scope watching(battle.scope);
    const float& scale = battle.subBackModel->yScale;
    float oldScale = scale;
    // Resizing the window changes the scale, too, but that isn't zooming.
    battle.game.device.resized.connect(watching, [&] { oldScale = scale; });
    const auto isDone = [&] {
        const bool hasZoomed = scale != oldScale;
        return hasZoomed || battle.waves().isWaveGoTime();
    };
    const bool isDesktop = battle.game.device.facts.isWin;
    if (isDesktop) {
        lesson.hint({"helpL1WheelZoom"});
        co_await firstOf(until(isDone), ticks(450));
    } else {
        lesson.hint({"helpL1LatsZoom"});
        co_await lesson.pinchDemo(isDone);
    }
}

Task callFirstWave(Lesson& lesson) {
    GameEngine& battle = lesson.battle;
    if (battle.waves().isWaveGoTime()) co_return;
    lesson.hint({"helpL1LatsFight", "9_show_start_wave"});
    const TimeController& hud = battle.timeController();
    const Token hand = lesson.getFinger(
        [&hud] { return Rect::around(hud.getAttackPosition(), {}); }, {.isFront = true});
    co_await battle.game.observer.heard(START_WAVE);
}

Task orcsTalk(GameEngine& battle) {
    co_await ticks(120);
    const auto nearestToExit = [&battle](int team, std::size_t count) {
        auto units = findUnits(battle, {.centre = SCREEN_CENTRE,
                                        .radius = GW,
                                        .team = TEAM_PLAYER,
                                        .isFriend = team == TEAM_PLAYER,
                                        .order = UnitOrder::Danger,
                                        .count = static_cast<int>(count)});
        units.resize(count);  // adds nulls if there are fewer
        return units;
    };
    const auto orcs = nearestToExit(TEAM_ENEMY, 3);
    GameUnit* archer = nearestToExit(TEAM_PLAYER, 1).front();
    co_await ticks(10);
    say(orcs[0], "firstOkrSay1");
    co_await ticks(110);
    say(orcs[2], "firstOkrSay2");
    co_await ticks(90);
    if (orcs[2] && !orcs[2]->isDead) orcs[2]->addCast("Vomiting", {.time = 30});
    co_await ticks(240);
    say(archer, "firstArcherSay1");
}

/// Returns the archers' tower or, if that can't be upgraded any more, another one. Null if no tower
/// can be upgraded.
Tower* findUpgradableTower(const GameEngine& battle) {
    const auto canUpgrade = [](const Tower& tower) {
        if (!tower.card()) return false;
        const int nextLevel = tower.card()->currentLevel;
        return nextLevel <= std::min(tower.card()->maxLevel, tower.card()->levelCount());
    };
    Tower& archers = towerAt(battle, ARCHER_SPOT);
    if (canUpgrade(archers)) return &archers;
    for (const auto& tower : battle.towerArray()) {
        if (canUpgrade(*tower)) return tower.get();
    }
    return nullptr;
}

Task teachUpgrade(Lesson& lesson) {
    GameEngine& battle = lesson.battle;
    Tower* tower = findUpgradableTower(battle);
    if (!tower) co_return;
    constexpr int FEW_COINS = 110, ENOUGH_COINS = 160;
    if (battle.money() < FEW_COINS) lesson.giveCoins(*tower, ENOUGH_COINS);
    co_await lesson.buyLevel(*tower, tower->card()->line->name,
                             {"helpL1LatsGrade", "11_grade_help_show"},
                             {"helpL1TapGrade", "12_grade_tower_tap"});
}

/// Shows the whole field while the units fight for `time` ticks.
Task watchFight(Lesson& lesson, int time) {
    constexpr int GLIDE = 20;
    co_await lesson.showField(GLIDE);
    co_await ticks(time - GLIDE);
}

/// The second wave also starts by itself, but only after the player has had time to read how to
/// call it.
Task callSecondWave(Lesson& lesson) {
    GameEngine& battle = lesson.battle;
    battle.waves().waveTimer = HELD_REST;
    co_await ticks(10);
    lesson.hint({"helpL1StartWave", "13_grade_archer"});
    co_await lesson.lookAt({0, towerAt(battle, ARCHER_SPOT).spot.y - 30}, 1.5F, 40);
    // If the player has moved the field so that the wave's icon isn't visible, the hand points at
    // the button in the corner of the screen.
    const LiveRect waveButton = [&battle] {
        for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons()) {
            const Rect box = icon->contentBounds();
            if (battle.game.screen.visible().contains(box.centre())) return box;
        }
        return Rect::around(battle.timeController().getAttackPosition(), {});
    };
    const Token hand = lesson.getFinger(waveButton, {.isFront = true});
    // The first tap opens a list of enemies at the lower right of the icon.
    const Token clear = lesson.keepClear({[waveButton] {
        const Rect icon = waveButton();
        return Rect{icon.left, icon.top, icon.right + 250, icon.bottom + 190};
    }});
    if (!battle.waves().isWaveGoTime()) co_await battle.game.observer.heard(START_WAVE);
}

Task shineOnHero(GameEngine& battle) {
    battle.playSound("hero_appear");
    constexpr float GROWTH = 0.1F;
    for (int flash = 1; flash <= 10; ++flash) {
        co_await ticks(8);
        const float strength = GROWTH * static_cast<float>(flash);
        for (const char* effect : {"eff/21YLuch", "effGLightUp"}) {
            const auto light = battle.effects.createEffect(*battle.mcUnitsContainer, effect,
                                                           HERO_PLACE + Vec2{0, 2});
            light->yScale *= 2;
            const float fullWidth = light->xScale;
            light->xScale = fullWidth * strength;
            light->alpha = strength;
            battle.scope.tween(
                light, ms(495),
                {.xScale = fullWidth * (strength + GROWTH), .alpha = strength + GROWTH});
        }
        createFlash(battle, HERO_PLACE, {.scale = 2 * strength});
    }
}

GameUnit* bringHero(GameEngine& battle) {
    const auto& chosen = battle.setup.selectedHeros;
    Hero* hero = battle.heroes().addHero(chosen.empty() ? "Hero1" : chosen.front(), HERO_PLACE);
    if (!hero) return nullptr;
    constexpr int FIRST_HEALTH = 1000;
    GameUnit& man = hero->man();
    man.maxHp = FIRST_HEALTH;
    man.addHp(FIRST_HEALTH, false);
    createFriend(man, {.type = DOG, .isRestartable = true});
    showArrival(battle, HERO_PLACE, {.flash = 1, .whiteTime = 200});
    shaker(battle);
    return &man;
}

Task moveHero(Lesson& lesson, GameUnit& hero) {
    lesson.hint({"helpL1TakeHeroHere", "16_hero_move_help"});
    co_await lesson.moveDemo(hero, HERO_PLACE, FIRST_WALK, 50);
    reportProgress(lesson.battle, "17_hero_move_done");
}

bool isPrincess(const GameUnit& man) { return man.data.type == TAMSIN; }

Task wonderAtHeads(GameEngine& battle) {
    co_await battle.game.observer.heard(HEAD_OFF);
    crowdTalk(battle, {"helpL1S1", "helpL1S2", "helpL1S3", "helpL1S4", "…", "…"}, 10, isPrincess);
    co_await ticks(210);
    say(firstHero(battle), "helpL1Lol");
}

/// The hero introduces himself to the soldiers. Meanwhile the waves are locked, so this function
/// counts down the time until the next wave. Otherwise the player would later be paid too much for
/// calling that wave early.
Task heroTalks(Lesson& lesson) {
    GameEngine& battle = lesson.battle;
    Waves& waves = battle.waves();
    waves.waveTimer = HELD_REST;
    Scope talking(battle.scope);
    talking.every(ticks(1), [&waves] {
        if (!waves.isWaveGoTime()) --waves.waveTimer;
    });
    say(firstHero(battle), "helpL1NotHero");
    co_await ticks(60);
    lesson.hint({"helpL1ItsOk"});
    co_await ticks(180);
    say(firstHero(battle), "helpL1NotMage");
    reportProgress(lesson.battle, "18_say_some");
    co_await ticks(60);
    crowdTalk(battle, {"helpL1K1", "helpL1K2", "helpL1K3", "helpL1K4", "…", "…"}, 30);
    battle.scope.start(wonderAtHeads(battle));
    co_await ticks(90);
    lesson.hideKnight();
    co_await ticks(90);
    reportProgress(lesson.battle, "19_say_ends");
    say(firstHero(battle), "helpL1Parting");
}

Task teach(GameEngine& battle) {
    const bool areEnemiesSlow = isSlow(battle.game);
    Waves& waves = battle.waves();
    Lesson lesson(battle);
    reportProgress(battle, "1_s_level");
    {
        // Without this the player could call a wave before the helper greets him.
        const Token noTouches = lesson.addBackRect();
        co_await ticks(15);
    }
    lesson.hint({"helpL1GoodDay", "2_show_help"});
    co_await lesson.addClickBack();
    co_await buildTowers(lesson);
    co_await showCoins(lesson);
    co_await teachZoom(lesson);
    co_await callFirstWave(lesson);

    reportProgress(battle, "10_start_wave");
    lesson.hideKnight();
    Token noMoreWaves = waves.lock();
    battle.scope.start(orcsTalk(battle));
    co_await watchFight(lesson, areEnemiesSlow ? 1080 : 690);
    co_await teachUpgrade(lesson);
    noMoreWaves.reset();
    co_await callSecondWave(lesson);

    reportProgress(battle, "14_start_wave_2");
    lesson.hideKnight();
    noMoreWaves = waves.lock();
    co_await watchFight(lesson, areEnemiesSlow ? 1320 : 990);
    battle.scope.start(shineOnHero(battle));
    co_await lesson.showField(30);
    co_await ticks(60);
    reportProgress(battle, "15_hero_show");
    if (GameUnit* hero = bringHero(battle)) {
        say(hero, "helpL1WhereAmI");
        co_await ticks(90);
        co_await moveHero(lesson, *hero);
        co_await heroTalks(lesson);
    }
    noMoreWaves.reset();
    if (!waves.isWaveGoTime()) {
        waves.startNextWave();
    } else if (waves.currentWave() < waves.waveCount()) {
        co_await battle.game.observer.heard(START_WAVE);
    }
    // If the lesson were finished earlier, a player who restarts the battle would never meet the
    // hero and the princess.
    finishLesson(battle, HELP_FIRST_LEVEL);
    co_await princessScene(battle);
}

}  // namespace

void firstLevel(GameEngine& battle, Scope& scope) {
    scope.start(dropLeaves(battle));
    giveKnights(battle, 6, 1);
    giveKnights(battle, 4, 2);
    if (isLessonDue(battle, HELP_FIRST_LEVEL)) scope.start(teach(battle));
}

}  // namespace ravel::levels
