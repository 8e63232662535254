// A spot on the field where a tower can be built: empty, or with a building and its warriors. Dead
// warriors come back after some time. Each spot has one `Tower` during the whole battle.
#pragma once

#include "battle/GameEngine.h"
#include "model/cards/CardDefinitions.h"

namespace ravel {

class TowerMenu;
class TowerRally;

/// A defender card that is used for one tower. Tower levels count from 1.
struct TowerCard {
    TowerCard(const CardDefinitions& definitions, const Card& card);

    const DefenderDefinition* line;
    int level;             ///< of the card
    int maxLevel;          ///< the highest tower level that the card allows
    int currentLevel = 1;  ///< the next level to buy: 1 on an empty spot, 4 on a tower of level 3

    int levelCount() const { return static_cast<int>(line->unitsArray.size()); }
    int unitAt(int towerLevel) const { return line->unitsArray.at(towerLevel - 1); }
    /// Returns the price of all levels from `currentLevel` up to `towerLevel`.
    int getUnitCost(int towerLevel) const;
};

class Tower {
public:
    static constexpr float attackDistance = 150;

    Tower(GameEngine& battle, Vec2 spot);
    ~Tower();

    GameEngine& battle;
    const Vec2 spot;
    const Ref<Group> mcTower;
    /// Where the warriors stand. Chosen when the tower is built.
    std::optional<Vec2> moveToPoint;
    /// Ticks until a warrior may use a skill of the building again.
    int coolDown = 0;

    TowerMenu& menu() const { return *menu_; }
    TowerRally& rally() const { return *rally_; }
    Rect tapBox() const { return Rect::around(spot + Vec2{0, -24}, {75, 90}); }
    bool isStartTower() const { return !card_; }
    const std::optional<TowerCard>& card() const { return card_; }
    /// The figure of the building, or of the empty spot.
    BoneSprite& building() const { return *building_; }
    /// Includes dead warriors until they are replaced.
    std::vector<GameUnit*> warriors() const;
    bool hasFallen() const;
    int sellPrice() const { return spentMoney_ * 3 / 4; }
    int risePrice() const { return spentMoney_ / 5; }

    bool isCanPay(const TowerCard& card, int level) const;
    /// Returns the highest level that the card allows and the player can pay, if there is one.
    std::optional<int> getMaxLevel(const TowerCard& card) const;
    /// Builds the tower or raises it to `level`, and takes the price.
    void grade(const TowerCard& card, int level);
    /// Like `grade`, but free.
    void setLevel(TowerCard card, int level);
    void sellTower();
    /// Sends the warriors to `place`, and all later ones, too.
    void rallyAt(Vec2 place);

    /// Revives all dead warriors and takes `risePrice`.
    void riseAll();
    /// Revives a dead warrior where it died, unless it has been replaced.
    void riseMan(const GameUnit& unit);

    void doSome();
    void youWariorDied(const GameUnit& unit);
    void remove();

private:
    struct Slot {
        GameUnit* warrior = nullptr;
        int respawnTimer = 0;
        Ref<Sprite> respawnBar;
    };

    void createNewMan(int type, std::size_t slot, bool playVoice);
    GameUnit& replace(Slot& slot, int type, Vec2 place);
    /// Replaces a dead warrior, after the waiting time or because the player has paid.
    void eventReloadingComplette(std::size_t slot);
    Vec2 formationOffset(std::size_t slot) const;
    Vec2 findClosedPoint(int type) const;
    void showBuilding(const std::string& skin);
    void showEmptySpot();
    void collapse();
    static void dismiss(Slot& slot);

    Ref<Group> buildingGroup_;
    Ref<BoneSprite> building_;
    std::optional<TowerCard> card_;
    std::vector<Slot> slots_;
    int spentMoney_ = 0;
    std::unique_ptr<TowerRally> rally_;
    std::unique_ptr<TowerMenu> menu_;
};

}  // namespace ravel
