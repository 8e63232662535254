// The player's five cards for card duels, and the values of cards in duels. The game owns this
// object, which is part of the save. The cards in this deck also stay in the player's collection.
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
/// Reads four values and limits them to what a card can show. Returns nothing if there aren't four.
std::optional<DuelValues> readDuelValues(const Record& row);

class DuelDeck {
public:
    static constexpr int SIZE = 5;
    static constexpr int MAX_LEVEL = 6;

    /// Reads the cards' values and the default deck. Throws DataError if the data contains a
    /// mistake.
    DuelDeck(const std::string& dataFolder, Random& random, const CardDefinitions& definitions,
             LoadSave& saves);

    const std::vector<Card>& cards() const { return cards_; }
    bool isFull() const { return std::ssize(cards_) == SIZE; }
    /// Adds a card. Returns false if the deck is full.
    bool add(const Card& card);
    /// Removes one such card from the deck.
    bool remove(const Card& card);
    /// Removes cards from the deck that the player no longer owns, for example because they were
    /// merged.
    void dropUnowned(const CardManager& collection);
    /// If the deck is empty, fills it with default cards.
    void fillEmpty();
    /// Draws one card of the deck as the stake of a duel. The stake is only saved, because no duel
    /// uses it yet.
    void pickCard();

    /// Returns a card's values in the game's data; a server may send others. If the data doesn't
    /// contain the card, it gets random values, which stay the same until the program ends.
    DuelValues valuesOf(const Card& card);

private:
    Random& random_;
    std::map<std::string, DuelValues, std::less<>> values_;  // for cards of level 1
    std::vector<Card> defaultDeck_;
    std::vector<Card> cards_;
    std::optional<Card> stake_;
};

}  // namespace ravel
