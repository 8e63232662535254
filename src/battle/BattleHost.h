// The interface through which a battle uses the screens around it. The application passes an
// implementation to each battle. This base class does nothing and is enough for a battle without
// display.
#pragma once

#include <optional>
#include <string>

#include "engine/Handle.h"
#include "engine/Token.h"

namespace ravel {

class Node;

struct BattleResult {
    bool isWon = false;
    int monstersTotal = 0;  ///< number of lives at the start
    int lives = 0;
};

struct BattleMusic {
    std::string start = "orcs_forest_prebattle_final.mp3";
    std::string game = "orcs_forest_battle_final.mp3";
    std::string last;  ///< for the last wave; if empty, the music doesn't change
};

/// The dialogues before a battle and after it is won. Both are optional.
struct BattleStory {
    using Scene = std::function<void(Callback done)>;

    Scene pre{}, after{};
    std::string node{};  ///< if set, the dialogues are shown only once for this place of the map
};

class BattleHost {
public:
    virtual ~BattleHost() = default;

    virtual BattleMusic music() const { return {}; }
    /// The battle is paused as long as `pause` exists.
    virtual void showPauseMenu(const Token& /*pause*/) {}
    /// Called once when the result is final, before the battle's last scene. Saves everything that
    /// the battle has changed. The returned function shows the result. It is called after the level
    /// was unloaded, while the battle's layers and clock still exist.
    virtual Callback settleResult(const BattleResult& /*result*/) {
        return [] {};
    }
    /// Called when the player has too few gems. The battle is paused until `closed` is called.
    virtual void showGemShop(const Callback& closed) { closed(); }

    // Implementations may leave out the functions below. Those that get a callback may call it
    // later, or never if the player leaves the battle.

    /// Returns the dialogues of this battle. The harder modes of a level have none.
    virtual std::optional<BattleStory> story() { return std::nullopt; }
    /// Called before enemies of this type appear, even if the player knows them already.
    virtual void showUnitHelp(int /*type*/) {}
    /// Lets the host explain the icon with which the player buys several levels of a tower at once.
    virtual void showUpgradeHelp(Node& /*icon*/) {}
    /// From now on, the player is offered help when enemies are about to escape.
    virtual void startOffers() {}
    /// Makes fun of a defeat before the result is shown.
    virtual void showWasted(const Callback& done) { done(); }
};

}  // namespace ravel
