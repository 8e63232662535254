// Turns what the player owns into plain values for battles and previews.
#pragma once

#include <functional>
#include <map>
#include <span>

#include "model/cards/ShownValues.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

/// Adds everything that the player owns now to the plan, even what the level's rules forbid: the
/// deck screen and the battle leave that out.
BattleSetup setupFor(const Game& game, const BattlePlan& plan);

/// Changes the choices for the planned battle. Does nothing if no battle is planned, since an ad
/// may end when the player has left the deck screen.
void changeChoice(Game& game, const std::function<void(BattleChoice&)>& change);

/// Returns the hero with his current level, skills and equipment.
HeroSetup getHeroSetup(const Game& game, const std::string& name);
/// Replaces all equipment of `hero`. The save isn't changed, so this is for items that are lent to
/// a guest or tried on in a shop.
void setHeroItems(HeroSetup& hero, const Game& game, std::map<std::string, Card> items);
/// Returns the hero in those of these cards that he can wear. In all other places he keeps his own
/// equipment.
HeroSetup dressedIn(const Game& game, const std::string& name, std::span<const CardRecord> cards);

/// Returns what the hero's levels and equipment add to his unit.
Stats getHeroInfoCardData(const HeroSetup& hero);
/// Returns the hero's total stats for a screen: those of his unit, his levels and his equipment.
/// Health and damage are rounded, and values of 0 are left out.
std::vector<ShownValue> getHeroStrength(const Game& game, const HeroSetup& hero,
                                        std::initializer_list<Stat> stats);

}  // namespace ravel
