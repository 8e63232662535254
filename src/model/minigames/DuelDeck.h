// The five cards with which the player sits down to a card duel, and what cards are worth there.
// The game owns it, and it is part of the save; the cards stay in the collection.
#pragma once

#include <array>
#include <map>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;
class CardManager;
class LoadSave;
class Random;
class Record;

/// On the left, upper, right and lower edge of a card.
using DuelValues = std::array<int, 4>;
/// Held within what a card can show. None unless there are four.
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
    /// False if there is no room.
    bool add(const Card& card);
    /// Takes one such card out.
    bool remove(const Card& card);
    /// A card that was sold or merged meanwhile could never be taken out by hand.
    void dropUnowned(const CardManager& collection);
    /// For a player who sits down without a deck.
    void fillEmpty();
    /// Draws one of them as the stake of a duel for cards. There are no such duels yet: only the
    /// save keeps it.
    void pickCard();

    /// Until a server says otherwise. A card that the table lacks gets random values, and keeps
    /// them for this run.
    DuelValues valuesOf(const Card& card);

private:
    Random& random_;
    std::map<std::string, DuelValues, std::less<>> values_;  // at level 1
    std::vector<Card> defaultDeck_;
    std::vector<Card> cards_;
    std::optional<Card> stake_;
};

}  // namespace ravel
