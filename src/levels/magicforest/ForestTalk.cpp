// Dialogue on the field in the first battles of the forest.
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

/// The knight comes when the opening story, which announces him, is over.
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

bool isSoldier(const GameUnit& man) { return man.team == TEAM_PLAYER && !man.isHero; }
bool isWolf(const GameUnit& man) { return man.team == TEAM_ENEMY && man.data.type != SMALL_TREE; }

GameUnit* findLiving(const GameEngine& battle, bool (*isWanted)(const GameUnit& man)) {
    const auto found = std::ranges::find_if(battle.manArray(), [isWanted](const GameUnit* man) {
        return !man->isDead && isWanted(*man);
    });
    return found == battle.manArray().end() ? nullptr : *found;
}

/// During the first wave, enemies wonder where they are as they arrive.
Task loseTheWay(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    Scope calls(battle.scope);
    calls.start(
        bark(battle, {.texts = {"MF_3_w1_1", "MF_3_w1_2", "MF_3_w1_3", "MF_3_w1_4", "MF_3_w1_5"},
                      .delay = 180,
                      .rest = 300}));
    co_await waveStarts(battle, 2);
}

/// The hero asks who hides there. Trees and wolves answer that nobody does.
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

/// Up to four soldiers comment on what a tree has said.
void letSoldiersAnswer(GameEngine& battle) {
    std::vector<const char*> lines{"MF_3_last_3_knight_1", "MF_3_last_3_knight_2",
                                   "MF_3_last_3_knight_3", "MF_3_last_3_knight_4"};
    battle.visualRandom.shuffle(lines);
    for (GameUnit* man : battle.manArray()) {
        if (man->isDead || !isSoldier(*man) || lines.empty()) continue;
        battle.scope.after(ticks(battle.visualRandom.integer(1, 180)),
                           [man, line = lines.back()] { say(man, line); });
        lines.pop_back();
    }
}

/// A soldier suspects a tree. But the hero claims that trees can't walk, and the trees answer him.
Task findOut(GameEngine& battle) {
    co_await waveStarts(battle, 3);
    GameUnit* soldier = findLiving(battle, isSoldier);
    if (!soldier) co_return;
    co_await say(soldier, "MF_3_w2_knight_1");
    co_await say(soldier, "MF_3_w2_knight_2");
    int trees = 0;  // The hero speaks when the second tree comes, or a later one if he is dead.
    co_await battle.game.observer.heard(ENEMY_CREATED, [&](GameUnit& man) {
        if (man.data.type != SMALL_TREE) return false;
        ++trees;
        return trees > 1 && firstHero(battle) != nullptr;
    });
    co_await say(firstHero(battle), "MF_3_last_1");
    Handle chorus;
    int speaking = 0;
    for (GameUnit* man : battle.manArray()) {
        if (man->data.type != SMALL_TREE || man->isDead) continue;
        chorus = say(man, "MF_3_last_2");
        ++speaking;
    }
    if (speaking == 0) co_return;
    co_await chorus;
    // Only two trees are answered, since nobody could read more texts at once.
    const int answeredTrees = std::min(speaking, 2);
    for (int tree = 0; tree < answeredTrees; ++tree) letSoldiersAnswer(battle);
    co_await ticks(120);
    say(findLiving(battle, isWolf), "MF_3_last_4");
}

// ---- MagicForest4

Task gossip(GameEngine& battle) {
    co_await waveStarts(battle, 2);
    co_await ticks(0);  // waits until the battle is no longer paused by the scene of this wave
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
