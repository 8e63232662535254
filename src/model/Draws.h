// Chance, as it deals cards to the player: whatever he wins, may choose from or buys unseen is
// drawn here, out of a deck or another list of names. Only what he can use comes up, so gear is
// found by whoever has the hero for it.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;

/// The player could use one. Gear needs a hero of his who can wear it; of what only one hero wears,
/// and no forge makes any better, the first is enough.
bool isOfUse(const Game& game, const std::string& card);
/// What can come up for him, in the same order; all of them if he can use none, since no prize may
/// be empty.
std::vector<std::string> drawable(const Game& game, std::vector<std::string> cards);

struct Draw {
    std::vector<std::string> names;
    /// Chance had a say, so the prize is shown face down until it is won.
    bool isRandom = false;
};

/// Draws without repeats: `count` different entries, or as many as there are. Asked for exactly
/// all, it keeps their order.
Draw getCardsByArray(Game& game, const std::vector<std::string>& cards, int count);
/// Draws one entry; none of an empty list.
inline Draw getCardByArray(Game& game, const std::vector<std::string>& cards) {
    return getCardsByArray(game, cards, 1);
}
/// Draws with repeats: `count` entries, each from the whole list.
std::vector<std::string> getCardsLikeThis(Game& game, const std::vector<std::string>& cards,
                                          int count);

}  // namespace ravel
