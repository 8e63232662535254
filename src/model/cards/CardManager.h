// The player's cards. The game owns this object, which is part of the save, and grants every prize
// through it. A card is always in one place: in the pool or in a slot. Moving it therefore takes
// two steps:
//
//     if (cards.removeThisCard(card)) cards.addHeroCard(hero, place, card);
//     if (const auto card = cards.clearHeroSlot(hero, place)) cards.addNewCard(*card);
#pragma once

#include <array>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <span>

#include "model/cards/Card.h"
#include "services/constants/UnitType.h"
#include "services/events/Observer.h"

namespace ravel {

class CardDefinitions;
class CardTypes;
class DataSender;
class HeroDataManager;
class LoadSave;
class Log;

/// How many slots there are for magic cards, and also for each category of units.
inline constexpr int SLOTS_COUNT = 3;
/// How many tower cards the player can take into a battle.
inline constexpr int DECK_PLACES = 5;
/// The categories of units that have slots for training cards.
inline constexpr std::array GRADED_UNITS{UnitType::WARRIOR, UnitType::ARCHER, UnitType::MAGE};

/// The filled slots by name: "slot1" to "slot3", or a hero's places for equipment.
using Slots = std::map<std::string, Card>;

struct CardGroup {
    Card card;
    int count = 0;

    friend bool operator==(const CardGroup&, const CardGroup&) = default;
};
/// Counts equal cards. The groups are in the order in which their cards first appear.
std::vector<CardGroup> getCardsByCount(std::span<const Card> cards);

class CardManager {
public:
    CardManager(Scope& scope, Log& log, Observer& observer, LoadSave& saves, DataSender& analytics,
                const CardDefinitions& definitions, const CardTypes& types,
                HeroDataManager& heroes);

    // ---- granting and removing

    /// Grants all cards and amounts of a prize or purchase, in one save. Call this before you show
    /// them to the player.
    void grantCards(std::span<const CardRecord> records);
    /// Pays out an amount, or adds a card to the pool. Afterwards the caller must send
    /// ADD_NEW_CARD.
    void addThis(const CardRecord& record);
    /// Sends CARD_ADDED, then adds the card to the pool. Throws if there is no such card or level.
    void addNewCard(Card card);
    /// Removes one such card from the pool, or from a slot if the pool has none. False if there is
    /// no such card.
    bool removeThisCard(Card card);

    // ---- queries

    /// The cards in the pool.
    const std::vector<Card>& cards() const { return held_.cards; }
    std::vector<Card> getCardsByType(CardKind kind) const;
    /// Returns the best card of each tower in the pool, in the order in which the player got the
    /// towers.
    std::vector<Card> getBestTowers() const;
    /// Returns the cards in the pool, followed by those in slots.
    std::vector<Card> getMyCards() const;

    /// True if the player hasn't looked at a card of this name yet.
    bool isNew(const std::string& name) const;
    bool isHaveNewCards() const;
    void setKnown(const std::string& name);

    /// Returns how many cards of level 1 would be needed to make all the player's cards. Merging
    /// cards doesn't change this number.
    int getCardProgress() const;
    /// Returns the cards that are being merged in forges, because `getCardProgress` counts them,
    /// too. The game sets this function.
    std::function<std::vector<Card>()> cardsInForges;

    // ---- towers

    /// The tower cards that the player takes into battles, in the order of the building menu. They
    /// also stay in the pool. Removing a card from the pool doesn't remove it from this list.
    const std::vector<Card>& towerTypes() const { return held_.towerTypes; }
    bool isTowerCard(const Card& card) const;
    void addTowerCard(Card card);
    bool removeTowerCard(Card card);
    /// Replaces the list. A card that is no longer in the list is reported to the analytics, unless
    /// the list still contains the same tower at another level.
    void setTowerCards(std::vector<Card> cards);

    // ---- slots

    // The `clear` functions return the card from the slot, and the caller must put it somewhere
    // else. The `add` functions report the card to the analytics, even if the slot was taken.

    const Slots& magicCards() const { return held_.magicCards; }
    std::vector<Card> getMagicCardsArray() const;
    /// If the slot is taken, the card in it returns to the pool.
    void addMagicCard(const std::string& slot, Card card);
    std::optional<Card> clearMagicSlot(std::string slot);

    const Slots& getUnitCardsByType(UnitType type) const;
    /// If the slot is taken, nothing changes, and the card in it is returned.
    std::optional<Card> addUnitCard(UnitType type, const std::string& slot, const Card& card);
    std::optional<Card> clearUnitSlot(UnitType type, std::string slot);

    const Slots& getHeroCardsByName(const std::string& hero) const;
    /// If the place is taken, nothing changes, and the card in it is returned.
    std::optional<Card> addHeroCard(const std::string& hero, const std::string& place,
                                    const Card& card);
    std::optional<Card> clearHeroSlot(const std::string& hero, std::string place);

private:
    struct Held {
        std::vector<Card> cards;
        std::vector<Card> towerTypes;
        std::map<std::string, Slots> heroCards;
        std::map<UnitType, Slots> unitCards;
        Slots magicCards;
        std::vector<std::string> knownCards;
        /// Entries of the save for cards that this version of the game doesn't have.
        std::vector<std::shared_ptr<const nlohmann::json>> unknownCards;
    };

    void payOut(ThingCard thing);
    void report(std::string_view event, const std::optional<Card>& card, Facts facts = {});

    void newGame();
    // The functions for the save are in CardSave.cpp.
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);
    void readPool(const nlohmann::json& record);
    void readTowers(const nlohmann::json& record);
    bool keepIfUnknown(const nlohmann::json& stored, int count);
    void readSlots(const nlohmann::json& owner, std::string_view key, CardKind kind, Slots* slots);

    Log& log_;
    Observer& observer_;
    LoadSave& saves_;
    DataSender& analytics_;
    const CardDefinitions& definitions_;
    const CardTypes& types_;
    HeroDataManager& heroes_;
    Held held_;
};

}  // namespace ravel
