/*
 * Builds, filters, grants and sums up offers. `readOffer` leaves the heroes and the random cards
 * empty, since it reads only the common fields. `giveOffer` turns card names into records and
 * draws the random ones at that moment, while `contentsOf` describes only the fixed cards, because
 * the others aren't known before the purchase.
 */
#include "model/shop/Offer.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

Offer readOffer(const Record& record, const CardTypes& cards) {
    Offer offer{.item = record.get<std::string>("item"), .sale = record.get("sale", 0.0)};
    for (const Record& name : record["cards"].items()) offer.cards.push_back(cards.readName(name));
    return offer;
}

bool isWanted(const Offer& offer, const GameData& data, const HeroDataManager& heroes) {
    const auto isNew = [&heroes](const std::string& hero) { return !heroes.isMyHero(hero); };
    const bool hasHeroes = !offer.heros.empty();
    // The test for an empty list is needed because `none_of` is true for one, which would refuse
    // each offer without heroes. One new hero is enough to keep an offer.
    if (hasHeroes && std::ranges::none_of(offer.heros, isNew)) return false;
    return !data.isBuyed(offer.item);
}

std::vector<CardRecord> giveOffer(Game& game, const Offer& offer) {
    const SaveScope oneSave(game.saves);
    Deck names = offer.cards;
    for (const auto& [deck, count] : offer.grades) {
        // The drawn cards join the fixed ones before the records are made, so that the returned
        // list shows what was drawn.
        const Deck drawn = getCardsLikeThis(game, game.cardTypes.getDeck(deck), count);
        names.insert(names.end(), drawn.begin(), drawn.end());
    }
    std::vector<CardRecord> cards = game.cardTypes.getCards(names);
    game.cards.grantCards(cards);
    for (const std::string& hero : offer.heros) {
        game.heroes.addHeroByName(hero);
        game.observer.dispatchEvent(BUY_HERO, hero);
    }
    return cards;
}

OfferContents contentsOf(const Offer& offer, const CardTypes& cards) {
    const auto addTo = [](std::vector<OfferContents::Pile>& piles, const CardRecord& card) {
        const auto same = std::ranges::find(piles, card, &OfferContents::Pile::card);
        if (same == piles.end()) {
            piles.push_back({card, 1});
        } else {
            ++same->count;
        }
    };
    OfferContents contents;
    for (const CardRecord& card : cards.getCards(offer.cards)) {
        const auto* thing = std::get_if<ThingCard>(&card);
        if (!thing) {
            addTo(contents.piles, card);
        } else if (thing->name == Currency::THING_GEM) {
            // Two gem cards with the counts 50 and 20 give `gems` = 70 and no pile.
            contents.gems += thing->count;
        } else {
            addTo(contents.extras, card);
        }
    }
    return contents;
}

}  // namespace ravel
