// What a battle wants from the screens around it. The application hands one in; this class itself
// is the host of a battle that nobody watches.
#pragma once

#include <optional>
#include <string>

#include "engine/Handle.h"
#include "engine/Token.h"

namespace ravel {

class Node;

struct BattleResult {
    bool isWon = false;
    int monstersTotal = 0;  ///< lives at the start
    int lives = 0;
};

struct BattleMusic {
    std::string start = "orcs_forest_prebattle_final.mp3";
    std::string game = "orcs_forest_battle_final.mp3";
    std::string last;  ///< for the last wave; empty: no change
};

/// What is told before a battle and after it is won; either may be missing.
struct BattleStory {
    using Scene = std::function<void(Callback done)>;

    Scene pre{}, after{};
    std::string node{};  ///< a node's story is told once; without a node, every time
};

class BattleHost {
public:
    virtual ~BattleHost() = default;

    virtual BattleMusic music() const { return {}; }
    /// The battle stands until `pause` is dropped.
    virtual void showPauseMenu(const Token& /*pause*/) {}
    /// Called once, before the battle's last scene: saves all that the battle brings, and returns
    /// what opens the result. That is called when the level is unloaded; the battle's layers and
    /// clock are still there.
    virtual Callback settleResult(const BattleResult& /*result*/) {
        return [] {};
    }
    /// The player lacks gems; the battle stands until `closed` is called.
    virtual void showGemShop(const Callback& closed) { closed(); }

    // What only adds to the show. Answers may come late, or never if the battle is left.

    /// None for the harder modes of a node.
    virtual std::optional<BattleStory> story() { return std::nullopt; }
    /// Enemies of that type are about to come, perhaps not for the first time.
    virtual void showUnitHelp(int /*type*/) {}
    /// May explain the icon that buys several tower levels at once.
    virtual void showUpgradeHelp(Node& /*icon*/) {}
    /// From now on the player may be offered help for watching a film.
    virtual void startOffers() {}
    /// Makes fun of a defeat, before its result is shown.
    virtual void showWasted(const Callback& done) { done(); }
};

}  // namespace ravel
