// Manages the heroes of a battle and the selected one. The next tap on the field is an order to the
// selected hero, unless it hits another hero, a tower or a tower's warriors. Heroes and summoned
// units can also be dragged to their goal.
#pragma once

#include "battle/heroes/Hero.h"

namespace ravel {

class HeroManager {
public:
    explicit HeroManager(GameEngine& battle);

    /// Adds a hero until the end of the battle. If the setup has no such hero, logs an error and
    /// returns null.
    Hero* addHero(std::string_view name, Vec2 place);
    /// This function and the next one return null if there is no such hero.
    Hero* getHeroByName(std::string_view name) const;
    Hero* getHeroByMan(const GameUnit& man) const;

    Hero* selected() const { return selected_; }
    /// Deselects the hero if he is selected already.
    void selectHero(Hero& hero);
    void unselect() { selection_.clear(); }

    /// Must be called once per tick.
    void doSome();

private:
    void closeTowers();
    void eventFieldTouch(const Touch& touch);
    void eventUnitDragged(GameUnit& man, const Touch& touch);
    void eventUnitTapped(const GameUnit& man, const Touch& touch);
    void giveOrder(Touch touch);
    void dragFromIcon(Hero& hero, int finger);

    GameEngine& battle_;
    std::vector<std::unique_ptr<Hero>> heroes_;
    Hero* selected_ = nullptr;
    Scope selection_;
};

}  // namespace ravel
