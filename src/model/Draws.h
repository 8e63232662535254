// Random draws of cards that the player wins, may choose from or buys unseen. The cards are drawn
// from a list of names, such as a deck. Only cards that the player can use are drawn: equipment,
// for example, needs a hero who can wear it.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;

/// True if the player can use another card of this name. Equipment is only of use if one of his
/// heroes can wear it. If only one hero can wear it and it can't be merged, one copy is enough.
bool isOfUse(const Game& game, const std::string& card);
/// Returns those of `cards` that the player can use, in the same order. If he can use none of them,
/// returns all, since no prize may be empty.
std::vector<std::string> drawable(const Game& game, std::vector<std::string> cards);

struct Draw {
    std::vector<std::string> names;
    /// False if as many cards were asked for as there are, so that nothing was left to chance. A
    /// random prize is shown face down until it is won.
    bool isRandom = false;
};

/// Draws `count` different entries that the player can use, or all if there are fewer. If `count`
/// is exactly their number, they keep their order.
Draw getCardsByArray(Game& game, const std::vector<std::string>& cards, int count);
/// Draws one entry, or none if the list is empty.
inline Draw getCardByArray(Game& game, const std::vector<std::string>& cards) {
    return getCardsByArray(game, cards, 1);
}
/// Draws `count` entries. The same entry can be drawn several times.
std::vector<std::string> getCardsLikeThis(Game& game, const std::vector<std::string>& cards,
                                          int count);

}  // namespace ravel
