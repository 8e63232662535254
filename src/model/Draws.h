// Random draws of cards that the player wins, may choose from or buys unseen, from a deck or
// another list of names. Only cards that the player can use are drawn; equipment, for example,
// needs a hero who can wear it.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;

/// True if the player can use another card of this name. Equipment needs an owned hero who can wear
/// it. If only one hero can wear it and it can't be merged, one copy is enough.
bool isOfUse(const Game& game, const std::string& card);
/// Returns the cards that the player can use, in the same order. If there are none, returns all
/// cards, since no prize may be empty.
std::vector<std::string> drawable(const Game& game, std::vector<std::string> cards);

struct Draw {
    std::vector<std::string> names;
    /// False if exactly all cards of the list were asked for. A random prize is shown face down
    /// until it is won.
    bool isRandom = false;
};

/// Draws `count` different entries, or all if there are fewer. If `count` is exactly the number of
/// entries, they keep their order.
Draw getCardsByArray(Game& game, const std::vector<std::string>& cards, int count);
/// Draws one entry, or none if the list is empty.
inline Draw getCardByArray(Game& game, const std::vector<std::string>& cards) {
    return getCardsByArray(game, cards, 1);
}
/// Draws `count` entries. The same entry can be drawn several times.
std::vector<std::string> getCardsLikeThis(Game& game, const std::vector<std::string>& cards,
                                          int count);

}  // namespace ravel
