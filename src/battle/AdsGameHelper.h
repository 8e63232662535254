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
struct BattleHelp;

class AdsGameHelper {
public:
    /// Watches from now on.
    static void start(GameEngine& battle);
    explicit AdsGameHelper(GameEngine& battle);

    /// Every now and then a film pays for raising a tower that the player can't pay. No battle
    /// offers this yet.
    Task towerAdsLoop();

private:
    GameUnit* nearestToEscape() const;
    void testDanger();
    Vec2 getIconPoint(const GameUnit& enemy) const;
    void showHelp(Vec2 place);
    void hideHelp();
    void eventIconTaped();
    /// Sends soldiers to the exit.
    void executeMagic();
    Tower* getTower() const;

    GameEngine& battle_;
    const BattleHelp& rules_;
    int count_ = 0;
    Scope watching_;
    Scope pulsing_;
    Ref<Group> model_;
};

}  // namespace ravel
