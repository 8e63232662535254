// Who meets whom in the first battles of the forest.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/magicforest/MagicForest.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

// ---- MagicForest2

/// When the story that announces him has been told.
Task bringKnight(GameEngine& battle) {
    co_await battle.game.observer.heard(START_STORY_ENDED);
    const Vec2 entry{battle.game.screen.right() + 25, GH / 2};
    GameUnit& knight = *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = entry});
    moveCommand(knight, SCREEN_CENTRE, {.isStayPoint = true});
    co_await say(&knight, "Magic_forest_story_2_2");
    if (GameUnit* hero = firstHero(battle)) {
        hero->rotateTo(SCREEN_CENTRE);
        co_await say(hero, "Magic_forest_story_2_3");
    }
    co_await say(&knight, "Magic_forest_story_2_4");
    say(firstHero(battle), "Magic_forest_story_2_5");
}

// ---- MagicForest3

GameUnit* firstSoldier(const GameEngine& battle) {
    const auto isIt = [](const GameUnit* man) {
        return man->team == TEAM_PLAYER && !man->isHero && !man->isDead;
    };
    const auto soldier = std::ranges::find_if(battle.manArray(), isIt);
    return soldier == battle.manArray().end() ? nullptr : *soldier;
}

Task loseTheWay(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    Scope calls(battle.scope);
    calls.start(
        bark(battle, {.texts = {"MF_3_w1_1", "MF_3_w1_2", "MF_3_w1_3", "MF_3_w1_4", "MF_3_w1_5"},
                      .delay = 180,
                      .rest = 300}));
    co_await waveStarts(battle, 2);
}

Task denyEverything(GameEngine& battle) {
    co_await waveStarts(battle, 2);
    GameUnit* hero = firstHero(battle);
    if (!hero) co_return;
    say(hero, "MF_3_w2_hero");
    Scope calls(battle.scope);
    calls.start(bark(battle, {.texts = {"MF_3_w2_1", "MF_3_w2_2", "MF_3_w2_3", "MF_3_w2_4"},
                              .delay = 240,
                              .rest = 300,
                              .isOnce = true,
                              .isInOrder = true}));
    co_await waveStarts(battle, 3);
}

/// Of the trees that speak at once. If all of them were, nobody could read it.
constexpr int MOST_ANSWERED = 2;

/// When a tree has spoken, up to four soldiers answer, and one wolf asks a last question.
void marvel(GameEngine& battle) {
    std::vector<const char*> lines{"MF_3_last_3_knight_1", "MF_3_last_3_knight_2",
                                   "MF_3_last_3_knight_3", "MF_3_last_3_knight_4"};
    battle.looks.shuffle(lines);
    GameUnit* wolf = nullptr;
    for (GameUnit* man : battle.manArray()) {
        if (man->isDead) continue;
        if (man->team == TEAM_ENEMY && man->data.type != SMALL_TREE && !wolf) wolf = man;
        if (man->team != TEAM_PLAYER || man->isHero || lines.empty()) continue;
        battle.scope.after(ticks(battle.looks.integer(1, 180)),
                           [man, line = lines.back()] { say(man, line); });
        lines.pop_back();
    }
    battle.scope.after(ticks(120), [wolf] { say(wolf, "MF_3_last_4"); });
}

Task findOut(GameEngine& battle) {
    co_await waveStarts(battle, 3);
    GameUnit* soldier = firstSoldier(battle);
    if (!soldier) co_return;
    co_await say(soldier, "MF_3_w2_knight_1");
    co_await say(soldier, "MF_3_w2_knight_2");
    int trees = 0;
    co_await battle.game.observer.heard(ENEMY_CREATED, [&](GameUnit& man) {
        return man.data.type == SMALL_TREE && ++trees > 1 && firstHero(battle);
    });
    co_await say(firstHero(battle), "MF_3_last_1");
    int answered = 0;
    for (GameUnit* man : battle.manArray()) {
        if (man->data.type != SMALL_TREE || man->isDead) continue;
        const Handle told = say(man, "MF_3_last_2");
        if (answered++ < MOST_ANSWERED) told.then([&battle] { marvel(battle); });
    }
}

// ---- MagicForest4

Task gossip(GameEngine& battle) {
    co_await waveStarts(battle, 2);
    co_await ticks(0);  // the battle stands while the wolf is questioned
    crowdTalk(battle,
              {"magic_forest_4_2_d_1", "magic_forest_4_2_d_2", "magic_forest_4_2_d_3",
               "magic_forest_4_2_d_4"},
              30, {}, UnitQuery::EVERYBODY);
}

}  // namespace

void loneKnight(GameEngine& battle, Scope& scope) {
    scope.start(
        bark(battle, {.texts = {"MF_2_enemy_1", "MF_2_enemy_2", "MF_2_enemy_3", "MF_2_enemy_4"},
                      .type = SMALL_TREE,
                      .delay = 120,
                      .rest = 900}));
    scope.start(bringKnight(battle));
}

void hiddenTrees(GameEngine& battle, Scope& scope) {
    scope.start(loseTheWay(battle));
    scope.start(denyEverything(battle));
    scope.start(findOut(battle));
}

void villageGossip(GameEngine& battle, Scope& scope) { scope.start(gossip(battle)); }

}  // namespace ravel::levels
