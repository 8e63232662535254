// The heroes of a battle, and the one of them who is selected: the next tap on the field is his
// order, unless it is on another hero, a tower or its warriors. It also steers whatever free unit a
// finger drags. The battle owns and ticks it.
#pragma once

#include "battle/heroes/Hero.h"

namespace ravel {

class HeroManager {
public:
    explicit HeroManager(GameEngine& battle);

    /// He stays until the battle ends. Null, and an error in the log, if the setup has no such
    /// hero.
    Hero* addHero(std::string_view name, Vec2 place);
    /// These two answer null if there is none.
    Hero* getHeroByName(std::string_view name) const;
    Hero* getHeroByMan(const GameUnit& man) const;

    Hero* selected() const { return selected_; }
    /// Asked for the selected one, it lets go of him.
    void selectHero(Hero& hero);
    void unselect() { selection_.clear(); }

    /// Once a tick.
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
