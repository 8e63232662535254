// One spot of the field: empty, or a building whose warriors stand at its rally point and come back
// when they have fallen. The battle has one for each spot, from its start to its end.
#pragma once

#include "battle/GameEngine.h"
#include "model/cards/CardDefinitions.h"

namespace ravel {

class TowerMenu;
class TowerRally;

/// A defender card at work on one tower. Tower levels count from 1.
struct TowerCard {
    TowerCard(const CardDefinitions& definitions, const Card& card);

    const DefenderDefinition* line;
    int level;             ///< of the card
    int maxLevel;          ///< the highest tower level that it allows
    int currentLevel = 1;  ///< the next one to buy: 1 on an empty spot, 4 on a tower of level 3

    int levelCount() const { return static_cast<int>(line->unitsArray.size()); }
    int unitAt(int towerLevel) const { return line->unitsArray.at(towerLevel - 1); }
    /// The price of all levels from the next one up to that.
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
    /// Where its warriors stand; chosen when the first one comes.
    std::optional<Vec2> moveToPoint;
    /// Ticks until one of its warriors may use a skill of the building again.
    int coolDown = 0;

    TowerMenu& menu() const { return *menu_; }
    TowerRally& rally() const { return *rally_; }
    Rect tapBox() const { return Rect::around(spot + Vec2{0, -24}, {75, 90}); }
    bool isStartTower() const { return !card_; }
    const std::optional<TowerCard>& card() const { return card_; }
    /// The building, or the empty spot.
    BoneSprite& building() const { return *building_; }
    /// Dead ones too, until they are replaced.
    std::vector<GameUnit*> warriors() const;
    bool hasFallen() const;
    int sellPrice() const { return spentMoney_ * 3 / 4; }
    int risePrice() const { return spentMoney_ / 5; }

    bool isCanPay(const TowerCard& card, int level) const;
    /// The highest level that the card allows and the coins pay for, if any.
    std::optional<int> getMaxLevel(const TowerCard& card) const;
    /// Builds or raises it to that level, for coins.
    void grade(const TowerCard& card, int level);
    /// The same as a gift.
    void setLevel(TowerCard card, int level);
    void sellTower();
    /// Sends its warriors there, and those who come after them.
    void rallyAt(Vec2 place);

    /// Brings back all who have fallen, for `risePrice`.
    void riseAll();
    /// Brings a fallen warrior back where it fell, unless it has been replaced.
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
    /// Brings a fallen warrior back, because his time has come or was paid for.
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
