// One hero through a whole battle: his unit, his portrait, and after each fall his grave and the
// wait for his return, which gems cut short. The `HeroManager` owns him. Every return is a new
// unit.
#pragma once

#include "battle/heroes/HeroIcon.h"
#include "model/heroes/HeroSetup.h"

namespace ravel {

class GameUnit;

struct Arrival {
    float flash = 2;      ///< scale of the flash on the ground
    int whiteTime = 100;  ///< milliseconds for which the screen stays white
};
/// The light in which a hero comes.
void showArrival(GameEngine& battle, Vec2 place, const Arrival& arrival = {});

class Hero {
public:
    /// `num` is the place of his portrait, from 1. He has no unit before `createHero`.
    Hero(GameEngine& battle, const HeroSetup& setup, int num);

    HeroIcon icon;
    Signal<> fell;
    /// Sees to it that he does what a finger has ordered him last.
    Handle task;

    const std::string& name() const { return setup_.name; }
    /// While he is dead, the unit that fell.
    GameUnit& man() const { return *man_; }
    bool isDead() const { return countdown_ > 0; }
    /// The gems that his return costs now.
    int price() const;

    /// Puts him on the field in full health, and sends `HERO_RISE`.
    void createHero(Vec2 place);
    void setSelected(bool isSelected);
    /// Once a tick.
    void doSome();
    /// Brings him back for gems; if they are too few, the battle waits for the shop first.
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
    int riceCount_ = 0;  // how often gems have brought him back
    Scope life_;         // of this unit and of its grave
    Scope shopping_;
};

}  // namespace ravel
