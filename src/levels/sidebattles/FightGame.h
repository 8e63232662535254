// A duel of two giants that decides a battle. They take turns: one strikes high or low, and the
// other covers himself high or low. The player chooses for his giant, and the beast chooses at
// random. The giant that is hit five times loses.
#pragma once

#include <array>

#include "animation/BoneSprite.h"
#include "battle/GameEngine.h"
#include "engine/Record.h"
#include "levels/sidebattles/HealthBar.h"

namespace ravel::levels {

class FightGame {
public:
    /// Builds the duel without showing it. The duel ends with the battle at the latest.
    explicit FightGame(GameEngine& battle);

    /// Runs the whole duel. The battle slides out of sight, and comes back at the end.
    Task play();
    /// True if the player has won the duel.
    bool isWin() const { return isWin_; }

private:
    struct Fighter {
        Ref<Group> model;
        Ref<BoneSprite> figure;
        Vec2 home;
        float xPos = 0;  ///< x of the place where it rises
        /// Share of its health that it loses with each hit.
        double damageTaken = 0;
        double healthLeft = 1;  ///< from 1 to 0
        Ref<HealthBar> healthBar;
    };

    void addClouds(Group& layer, float y);
    void addButton(std::size_t turn, const Record& record);
    Fighter makeFighter(const Record& record, int facing);
    void addHealth(Fighter& fighter, const std::string& image, int facing);
    void moveClouds();

    Task enter();
    Task leave();
    Task announce(std::string words);
    Task pickSide();
    Task playTurn();
    Task hurt(Fighter& victim);
    Task knockOut(Fighter& loser, Fighter& winner);

    GameEngine& battle_;
    Scope scope_;
    const Ref<Group> model_;
    Ref<Group> back_, giants_, front_, top_;
    bool isPlayers(const Fighter& fighter) const { return &fighter == &units_.front(); }
    std::array<Fighter, 2> units_;  ///< the player's is the first
    struct Button {
        Ref<Node> view;
        Vec2 place;
    };
    std::array<std::vector<Button>, 2> buttons_;  ///< index: whose turn it is
    std::size_t turn_ = 0;                        ///< 0: the player strikes; 1: the beast strikes
    int playerSide_ = 1;                          ///< the side that the player chose last
    bool isOver_ = false;
    bool isWin_ = false;
};

}  // namespace ravel::levels
