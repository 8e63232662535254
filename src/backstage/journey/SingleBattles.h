// Battles that the automatic player fights one by one, with the cards and heroes of an existing
// save. The save doesn't change. The results show whether harder modes can be won, and how much a
// kind of tower or a hero helps.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Game;
struct BattlePlan;

struct SingleBattles {
    /// The battles to fight. Each is the name of a place on the map, or of a battle in
    /// data/levels/rules.json. If the first is "modes", those of `allModes` are fought instead.
    std::vector<std::string> battles;
    /// The player may build only these kinds of towers; if this is empty, he may build all.
    std::vector<std::string> lines;
    /// If set, these heroes fight instead of those that the player has selected.
    std::optional<std::vector<std::string>> heroes;
    /// If true, the player first gets every card of the album at its highest level.
    bool isRich = false;

    /// The names of all harder modes of the levels that the player has won.
    static std::vector<std::string> allModes(const Game& game);
    /// Gives the player all cards at their highest level, with enough copies of each for three
    /// heroes.
    static void enrich(Game& game);
    /// Plans the battle. If `heroes` is set, these heroes come without equipment. They have the
    /// level of the player's best hero, and all skills that they can learn at that level.
    BattlePlan prepare(Game& game, const std::string& battle) const;
};

}  // namespace ravel
