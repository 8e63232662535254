// Texts and values that describe a card. For tower cards they come from the tower's fighters.
#pragma once

#include "engine/Node.h"
#include "model/cards/Card.h"
#include "model/cards/ShownValues.h"

namespace ravel {

class Game;

/// The values for the card's window. For a tower, those of the best fighter at the card's level.
std::vector<ShownValue> valuesOf(const Game& game, const Card& card);

/// "Only for: " and the name of the hero who can wear this item. Empty if every hero can.
std::string ownerTextOf(Game& game, const Card& card);

struct CardSkill {
    std::string name;  ///< key of its texts and its icon
    int stars = 0;     ///< stars that this card gives the skill; 0 if the skill has none
    /// The skill's values: one row each for 1, 2 and 3 stars, or a single row if it has no stars.
    std::vector<std::vector<ShownValue>> rows;
};
std::vector<CardSkill> skillsOf(const Game& game, const Card& card);

/// Three stars in a row, of which the first `shining` are bright.
Ref<Group> makeStars(Game& game, int shining);
/// The name of the skill's icon, or of a default icon if there is none.
std::string iconOf(Game& game, const std::string& skill);
/// Adds a row below everything that is already in the group.
void stack(Group& group, const Ref<Node>& row, float gap = 12);

/// The complete description on a dark background, shown while a finger rests on the card.
Ref<Group> getCardHelp(Game& game, const Card& card);

}  // namespace ravel
