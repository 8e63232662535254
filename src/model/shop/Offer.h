// What is sold for a limited time: heroes and cards together, as one product. The timed offers of
// the map, the server's sales and those that events start are all made of this.
#pragma once

#include "model/cards/Card.h"
#include "model/shop/Products.h"

namespace ravel {

class Game;
class GameData;
class HeroDataManager;

struct Offer {
    std::string item;                       ///< the product
    std::vector<std::string> heros{};       ///< who join the player
    std::vector<std::string> cards{};       ///< one entry for each copy; amounts, too
    std::vector<CardPack::Share> grades{};  ///< drawn when it is bought
    double sale = 0;                        ///< the share that is saved
};

/// Reads `item`, `cards` and `sale`, which all tables of offers have.
Offer readOffer(const Record& record, const CardTypes& cards);

/// The player hasn't bought it, nor are all its heroes with him already.
bool isWanted(const Offer& offer, const GameData& data, const HeroDataManager& heroes);

/// All that is in it, stored in one save; answers the cards, to be shown. Charging for it is up to
/// `buyProduct`.
std::vector<CardRecord> giveOffer(Game& game, const Offer& offer);

/// Equal cards together, in the order in which each first appears, and all the gems as one sum.
struct OfferContents {
    struct Pile {
        CardRecord card;
        int count = 0;
    };
    std::vector<Pile> piles{};
    std::vector<Pile> extras{};  ///< energy and stars
    int gems = 0;
};
OfferContents contentsOf(const Offer& offer, const CardTypes& cards);

}  // namespace ravel
