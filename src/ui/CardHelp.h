// What a card tells about itself, put together from its definition and, for a tower, from those of
// its fighters.
#pragma once

#include "engine/Node.h"
#include "model/cards/Card.h"
#include "model/cards/ShownValues.h"

namespace ravel {

class Game;

/// What its own window tells; of a tower the numbers of the best fighter that the card's level
/// allows.
std::vector<ShownValue> valuesOf(const Game& game, const Card& card);

/// "Only for: " and the hero who alone may wear it; empty if anybody may.
std::string ownerTextOf(Game& game, const Card& card);

struct CardSkill {
    std::string name;  ///< of its texts and its icon
    int stars = 0;     ///< that the card brings it to; 0: it has none
    /// Its numbers: a row for 1, 2 and 3 stars, or one alone if it has none.
    std::vector<std::vector<ShownValue>> rows;
};
std::vector<CardSkill> skillsOf(const Game& game, const Card& card);

/// Three stars side by side around its middle; `shining` of them shine.
Ref<Group> makeStars(Game& game, int shining);
/// The picture of a skill, or that of an unknown one.
std::string iconOf(Game& game, const std::string& skill);
/// Puts a row under all that the group has.
void stack(Group& group, const Ref<Node>& row, float gap = 12);

/// All of it on a dark plate around its middle: for a finger that rests on the card.
Ref<Group> getCardHelp(Game& game, const Card& card);

}  // namespace ravel
