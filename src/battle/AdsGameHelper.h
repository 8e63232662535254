// Help that the player is offered in a battle. When an enemy is about to escape, a sign stands over
// his way out; a tap on it sends a few fighters there for half a minute. The battle's scope owns
// it.
#pragma once

#include "engine/Geometry.h"
#include "engine/Scope.h"
#include "engine/Task.h"

namespace ravel {

class GameEngine;
class GameUnit;
class Group;
class Tower;

class AdsGameHelper {
public:
    /// Watches from now on.
    static void start(GameEngine& battle);
    explicit AdsGameHelper(GameEngine& battle);

    /// Every now and then a film pays for raising a tower that the player can't pay. No battle
    /// offers this yet.
    Task towerAdsLoop();

private:
    struct Rules {
        int checkTime = 0, pointsLeft = 0, unitsCount = 0, count = 0, pause = 0;
        std::vector<int> units{};
        int lifeTime = 0, randomTime = 0, spread = 0, targetSpread = 0;
        int NEXT_TOWER_ADS_TIME = 0;
    };
    static Rules readRules(const std::string& dataFolder);

    GameUnit* nearestToEscape() const;
    void testDanger();
    Vec2 getIconPoint(const GameUnit& enemy) const;
    void showHelp(Vec2 place);
    void hideHelp();
    void eventIconTaped();
    void executeMagic();
    Tower* getTower() const;

    GameEngine& battle_;
    const Rules rules_;
    int count_ = 0;
    Scope watching_;
    Scope pulsing_;
    Ref<Group> model_;
};

}  // namespace ravel
