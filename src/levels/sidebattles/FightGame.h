// Two giants fight over a battle that is already won, blow by blow in turns: who strikes picks a
// side, who is struck covers one, and only one of them is the player. The beast draws its side
// after him. Five blows that land settle it. The battle slides out of sight meanwhile, and waits.
#pragma once

#include <array>

#include "animation/BoneSprite.h"
#include "battle/GameEngine.h"
#include "engine/Record.h"
#include "levels/sidebattles/HealthBar.h"

namespace ravel::levels {

class FightGame {
public:
    /// Builds all of it out of sight. It belongs to the battle.
    explicit FightGame(GameEngine& battle);

    /// The whole show, until the battle is back on the screen.
    Task play();
    /// How it has ended.
    bool isWin() const { return isWin_; }

private:
    struct Fighter {
        Ref<Group> model;
        Ref<BoneSprite> figure;
        Vec2 home;
        float xPos = 0;  ///< where it rises
        double damageTaken = 0;
        double hp = 1;
        Ref<HealthBar> health;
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
    std::array<Fighter, 2> units_;  ///< the player's comes first
    struct Button {
        Ref<Node> view;
        Vec2 place;
    };
    std::array<std::vector<Button>, 2> buttons_;  ///< by whose turn it is
    std::size_t turn_ = 0;  ///< 0 while the player strikes, 1 while the beast does
    int playerSide_ = 1;    ///< his last choice
    bool isOver_ = false;
    bool isWin_ = false;
};

}  // namespace ravel::levels
