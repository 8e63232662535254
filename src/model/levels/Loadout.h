// Turns what the player owns into the plain values that a battle or a preview works with.
#pragma once

#include <functional>
#include <map>
#include <span>

#include "model/cards/ShownValues.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

/// The planned battle with all that the player owns now. What a level's rules forbid is left in:
/// the deck screen and the battle see to that.
BattleSetup setupFor(const Game& game, const BattlePlan& plan);

/// What is chosen or lent belongs to the planned battle, and to no screen. Without one (a film may
/// end when the player has left) nothing happens.
void changeChoice(Game& game, const std::function<void(BattleChoice&)>& change);

/// With his level, skills and equipment as they are now.
HeroSetup getHeroSetup(const Game& game, const std::string& name);
/// Gives him these in place of all that he wears, in this value only: for items that are lent to a
/// guest or tried on in a shop.
void setHeroItems(HeroSetup& hero, const Game& game, std::map<std::string, Card> items);
/// A hero in those of these cards that he can wear, and for the rest as he is dressed now.
HeroSetup dressedIn(const Game& game, const std::string& name, std::span<const CardRecord> cards);

/// What his levels and his equipment together add to his unit.
Stats getHeroInfoCardData(const HeroSetup& hero);
/// With those of his unit, for a screen: in whole points, and without what is 0.
std::vector<ShownValue> getHeroStrength(const Game& game, const HeroSetup& hero,
                                        std::initializer_list<Stat> stats);

}  // namespace ravel
