// The player's five cards for card duels, and the values that cards have there. The game owns this
// object, which is part of the save; the cards also stay in the collection.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;
class CardManager;
class LoadSave;
class Random;
class Record;

/// The values on the left, upper, right and lower edge of a card.
using DuelValues = std::array<int, 4>;
/// Reads four values, limited to what a card can show. Returns nothing if there aren't four.
std::optional<DuelValues> readDuelValues(const Record& row);

class DuelDeck {
public:
    static constexpr int SIZE = 5;
    static constexpr int MAX_LEVEL = 6;

    /// Throws DataError.
    DuelDeck(const std::string& dataFolder, Random& random, const CardDefinitions& definitions,
             LoadSave& saves);

    const std::vector<Card>& cards() const { return cards_; }
    bool isFull() const { return std::ssize(cards_) == SIZE; }
    /// False if the deck is full.
    bool add(const Card& card);
    /// Removes one such card from the deck.
    bool remove(const Card& card);
    /// Removes cards that the player no longer owns, for example after a merge. The player couldn't
    /// do that himself.
    void dropUnowned(const CardManager& collection);
    /// If the deck is empty, fills it with default cards.
    void fillEmpty();
    /// Draws one card of the deck as the stake of a duel. No duel uses it yet, so it is only saved.
    void pickCard();

    /// Returns a card's values, unless a server sends others. A card that isn't in the data gets
    /// random values, and keeps them until the program ends.
    DuelValues valuesOf(const Card& card);

private:
    Random& random_;
    std::map<std::string, DuelValues, std::less<>> values_;  // for cards of level 1
    std::vector<Card> defaultDeck_;
    std::vector<Card> cards_;
    std::optional<Card> stake_;
};

}  // namespace ravel
