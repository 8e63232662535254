// One spot of the field: empty, or a building whose warriors stand at its rally point and come back
// when they have fallen. The battle has one for each spot, from its start to its end.
#pragma once

#include "battle/GameEngine.h"
#include "model/cards/CardDefinitions.h"

namespace ravel {

class TowerMenu;

/// A defender card at work on one tower. Tower levels count from 1.
struct TowerCard {
    TowerCard(const CardDefinitions& definitions, const Card& card);

    const DefenderDefinition* line;
    int level;             ///< of the card
    int maxLevel;          ///< the highest tower level that it allows
    int currentLevel = 1;  ///< the next one to buy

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
    Rect tapBox() const { return Rect::around(spot + Vec2{0, -24}, {75, 90}); }
    bool isStartTower() const { return !card_; }
    const std::optional<TowerCard>& card() const { return card_; }
    /// The building, or the empty spot.
    BoneSprite& building() const { return *building_; }
    /// Dead ones too, until they are replaced.
    std::vector<GameUnit*> warriors() const;
    int sellPrice() const { return spentMoney_ * 3 / 4; }

    bool isCanPay(const TowerCard& card, int level) const;
    /// Builds or raises it to that level, for coins.
    void grade(const TowerCard& card, int level);
    /// The same as a gift.
    void setLevel(TowerCard card, int level);
    void sellTower();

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
    Vec2 formationOffset(std::size_t slot) const;
    Vec2 findClosedPoint(int type) const;
    void showBuilding(const std::string& skin);
    static void dismiss(Slot& slot);

    Ref<Group> buildingGroup_;
    Ref<BoneSprite> building_;
    std::unique_ptr<TowerMenu> menu_;
    std::optional<TowerCard> card_;
    std::vector<Slot> slots_;
    int spentMoney_ = 0;
};

}  // namespace ravel
