// Single battles with the cards and heroes of an existing save, which doesn't change. They show
// whether harder modes can be won, and how much a tower line or a hero helps.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Game;
struct BattlePlan;

struct SingleBattles {
    /// Names of places on the map, or of battles in data/levels/rules.json.
    std::vector<std::string> battles;
    /// Only these tower lines may be used; all if empty.
    std::vector<std::string> lines;
    /// These heroes fight instead of those that the player has selected.
    std::optional<std::vector<std::string>> heroes;
    /// The player first gets every card of the album at its highest level.
    bool isRich = false;

    /// Both harder modes of every battle that was won.
    static std::vector<std::string> allModes(const Game& game);
    /// Adds all cards at their highest level, enough copies of each for three heroes.
    static void enrich(Game& game);
    /// Plans the battle. The heroes named above come without equipment, at the level of the
    /// player's best hero, with all skills that they can learn at that level.
    BattlePlan prepare(Game& game, const std::string& battle) const;
};

}  // namespace ravel
