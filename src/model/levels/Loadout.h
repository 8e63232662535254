// Turns what the player owns into plain values for battles and previews.
#pragma once

#include <functional>
#include <map>
#include <span>

#include "model/cards/ShownValues.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

/// Returns the setup for this plan with everything that the player owns now. It even contains what
/// the level's rules forbid; the deck screen and the battle leave that out.
BattleSetup setupFor(const Game& game, const BattlePlan& plan);

/// Changes the choices for the planned battle. Does nothing if no battle is planned, since an ad
/// may end after the title screen has removed the plan.
void changeChoice(Game& game, const std::function<void(BattleChoice&)>& change);

/// Returns the hero with his current level, skills and equipment.
HeroSetup getHeroSetup(const Game& game, const std::string& name);
/// Replaces all equipment of `hero`. The save isn't changed, so the items may also be lent to a
/// guest or tried on in a shop.
void setHeroItems(HeroSetup& hero, const Game& game, std::map<std::string, Card> items);
/// Returns the hero with those of these cards on him that he can wear. In all other places he keeps
/// his own equipment.
HeroSetup dressedIn(const Game& game, const std::string& name, std::span<const CardRecord> cards);

/// Returns what the hero's levels and equipment add to his unit.
Stats getHeroInfoCardData(const HeroSetup& hero);
/// Returns the hero's total stats for a screen: the stats of his unit plus what his levels and his
/// equipment add. Health and damage are rounded, and stats that are 0 are left out.
std::vector<ShownValue> getHeroStrength(const Game& game, const HeroSetup& hero,
                                        std::initializer_list<Stat> stats);

}  // namespace ravel
