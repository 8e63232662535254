// Heroes and cards that are sold together for a limited time, as one product. The timed offers of
// the map, the server's sales and the sales that events start are based on this type.
#pragma once

#include "model/cards/Card.h"
#include "model/shop/Products.h"

namespace ravel {

class Game;
class GameData;
class HeroDataManager;

struct Offer {
    std::string item;                       ///< the product's id
    std::vector<std::string> heros{};       ///< the heroes who join the player
    std::vector<std::string> cards{};       ///< one entry for each copy; also gems, energy, stars
    std::vector<CardPack::Share> grades{};  ///< random cards, drawn when the offer is bought
    double sale = 0;                        ///< the share of the price that the player saves
};

/// Reads the fields that all tables of offers have: `item`, `cards` and `sale`.
Offer readOffer(const Record& record, const CardTypes& cards);

/// True if the player hasn't bought the offer, and doesn't own all of its heroes already.
bool isWanted(const Offer& offer, const GameData& data, const HeroDataManager& heroes);

/// Grants everything in the offer in one save, and returns the cards. `buyProduct` charges for it.
std::vector<CardRecord> giveOffer(Game& game, const Offer& offer);

/// The contents of an offer, with equal cards together and all gems as one sum. The cards are in
/// the order in which they first appear.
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
