// Single battles with what a player has collected, which they leave as it is. They tell whether the
// harder modes can be won, and what a tower line or a hero is worth.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Game;
struct BattlePlan;

struct SingleBattles {
    /// Places of the map or battles of data/levels/rules.json.
    std::vector<std::string> battles;
    /// No other tower lines than these, if there are any.
    std::vector<std::string> lines;
    /// In place of those whom he would take along.
    std::optional<std::vector<std::string>> heroes;
    /// He first gets every card of the album, as high as it goes.
    bool isRich = false;

    /// Both harder modes of every battle.
    static std::vector<std::string> allModes(const Game& game);
    /// All cards at their highest level, and each of them for three heroes.
    static void enrich(Game& game);
    /// Heroes that are named here come without equipment, at the level of his best one and with all
    /// that they can learn till then.
    BattlePlan prepare(Game& game, const std::string& battle) const;
};

}  // namespace ravel
