// Offers help during a battle: when an enemy is about to escape, a sign appears at his exit. If the
// player taps it, some fighters come there for half a minute. Owned by the battle's scope.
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
    /// Starts watching the battle.
    static void start(GameEngine& battle);
    explicit AdsGameHelper(GameEngine& battle);

    /// From time to time, offers an ad that pays for a tower's upgrade which the player can't
    /// afford. Not used by any battle yet.
    Task towerAdsLoop();

private:
    GameUnit* nearestToEscape() const;
    void testDanger();
    Vec2 getIconPoint(const GameUnit& enemy) const;
    void showHelp(Vec2 place);
    void hideHelp();
    void eventIconTaped();
    /// Sends fighters to the exit.
    void executeMagic();
    Tower* getTower() const;

    GameEngine& battle_;
    const BattleHelp& rules_;
    int count_ = 0;
    Scope watching_;
    Scope signScope_;
    Ref<Group> model_;
};

}  // namespace ravel
