// A hero during a whole battle: his unit and his portrait, and after each death his grave and the
// wait for his return. The player can skip this wait for gems. Each return creates a new unit.
// Owned by the `HeroManager`.
#pragma once

#include "battle/heroes/HeroIcon.h"
#include "model/heroes/HeroSetup.h"

namespace ravel {

class GameUnit;

struct Arrival {
    float flash = 2;      ///< scale of the flash on the ground
    int whiteTime = 100;  ///< milliseconds for which the screen stays white
};
/// Shows the light in which a hero appears.
void showArrival(GameEngine& battle, Vec2 place, const Arrival& arrival = {});

class Hero {
public:
    /// `num` is the position of the portrait in its row, from 1. The hero has no unit before
    /// `createHero`.
    Hero(GameEngine& battle, const HeroSetup& setup, int num);

    HeroIcon icon;
    Signal<> fell;
    /// Repeats the player's last order to the hero if a stun has interrupted it.
    Handle task;

    const std::string& name() const { return setup_.name; }
    /// The hero's unit. While he is dead, the unit that died.
    GameUnit& man() const { return *man_; }
    bool isDead() const { return countdown_ > 0; }
    /// The current price of his return, in gems.
    int price() const;

    /// Creates the hero's unit with full health, and sends `HERO_RISE`.
    void createHero(Vec2 place);
    void setSelected(bool isSelected);
    /// Must be called once per tick.
    void doSome();
    /// Revives the hero for gems. If the player has too few, the battle pauses and the gem shop
    /// opens first.
    void buyRise();

private:
    int restoreTime() const;
    bool canPay() const;
    void eventHeroDie();
    void addGrave();
    void riseForGems();
    void riseHero();

    GameEngine& battle_;
    const HeroSetup& setup_;
    GameUnit* man_ = nullptr;
    Vec2 fellAt_;
    int countdown_ = 0;
    int dieCount_ = 0;
    int riceCount_ = 0;  // how often the player has paid for his return
    Scope life_;         // of the current unit and its grave
    Scope shopping_;
};

}  // namespace ravel
