// The catalogue of names that prizes, offers and the album use for cards and amounts ("Knight",
// "G10"), and the decks that prizes are drawn from. It is read once. All names in the decks are in
// the catalogue.
#pragma once

#include <map>

#include "engine/Record.h"
#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;

using Deck = std::vector<std::string>;

class CardTypes {
public:
    CardTypes(const std::string& dataFolder, const CardDefinitions& definitions);

    bool has(const std::string& name) const { return cardTypes_.contains(name); }
    /// Returns a card of level 1, or an amount. Throws if the name isn't in the catalogue.
    CardRecord getCardByName(const std::string& name) const;
    std::vector<CardRecord> getCards(const Deck& names) const;
    /// Reads a name from other data. Throws if it isn't in the catalogue.
    std::string readName(const Record& name) const;

    bool hasDeck(const std::string& name) const { return decks_.contains(name); }
    /// Throws if there is no such deck.
    const Deck& getDeck(const std::string& name) const;

    /// The cards that the album shows, at level 1.
    const std::vector<Card>& getAllCards() const { return allCards_; }
    /// The cards that a new player owns and takes into battle.
    const std::vector<Card>& startCards() const { return startCards_; }
    /// Returns the name of a rarity, which is also the name of the deck of all its cards.
    const std::string& rarityName(int rarity) const { return rarities_.at(rarity - 1); }

private:
    void readCatalogue(const Record& file, const CardDefinitions& definitions);
    void readThings(const Record& things);
    void readDecks(const Record& file, const CardDefinitions& definitions);

    std::map<std::string, CardRecord> cardTypes_;
    std::map<std::string, Deck> decks_;
    std::vector<Card> allCards_;
    std::vector<Card> startCards_;
    std::vector<std::string> rarities_;
};

}  // namespace ravel
