// The player's cards, and the one door through which every prize comes in. The game owns it, and
// it is part of the save. Each card lies in one place: the pool, or one slot. So a card moves in
// two steps, out of the one and into the other:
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

/// For magic cards and for each category of units: their window has three rows.
inline constexpr int SLOTS_COUNT = 3;
/// How many tower cards can come along into a battle.
inline constexpr int DECK_PLACES = 5;
/// The categories that have slots for grade cards.
inline constexpr std::array GRADED_UNITS{UnitType::WARRIOR, UnitType::ARCHER, UnitType::MAGE};

/// The filled ones, by name: "slot1" and so on, or a hero's places.
using Slots = std::map<std::string, Card>;

struct CardGroup {
    Card card;
    int count = 0;

    friend bool operator==(const CardGroup&, const CardGroup&) = default;
};
/// Equal cards together, in the order in which each first appears.
std::vector<CardGroup> getCardsByCount(std::span<const Card> cards);

class CardManager {
public:
    CardManager(Scope& scope, Log& log, Observer& observer, LoadSave& saves, DataSender& analytics,
                const CardDefinitions& definitions, const CardTypes& types,
                HeroDataManager& heroes);

    // ---- granting and taking

    /// All that a prize or a purchase holds, stored at once and in one save. Show it afterwards.
    void grantCards(std::span<const CardRecord> records);
    /// Pays an amount out, or puts a card into the pool. ADD_NEW_CARD is the caller's to send.
    void addThis(const CardRecord& record);
    /// Sends CARD_ADDED, and then puts it into the pool. Throws if there is no such card or level.
    void addNewCard(Card card);
    /// Takes one such card away: out of the pool if it has one, else out of a slot.
    bool removeThisCard(Card card);

    // ---- what there is

    /// The pool.
    const std::vector<Card>& cards() const { return held_.cards; }
    std::vector<Card> getCardsByType(CardKind kind) const;
    /// Of each tower the best card, in the order in which he has got the towers.
    std::vector<Card> getBestTowers() const;
    /// The pool, and then all that lie in slots.
    std::vector<Card> getMyCards() const;

    /// The player has not looked at a card of this name yet.
    bool isNew(const std::string& name) const;
    bool isHaveNewCards() const;
    void setKnown(const std::string& name);

    /// How many cards of level 1 have gone into all that the player has; merging leaves it as it
    /// is.
    int getCardProgress() const;
    /// Set by the model that keeps cards outside the collection, which count as well.
    std::function<std::vector<Card>()> cardsInForges;

    // ---- towers

    /// Those taken into battle, in the order of the building ring. They stay in the pool, and
    /// losing one there doesn't take it off this list.
    const std::vector<Card>& towerTypes() const { return held_.towerTypes; }
    bool isTowerCard(const Card& card) const;
    void addTowerCard(Card card);
    bool removeTowerCard(Card card);
    /// All at once. The analytics hear which towers are no longer among them, by name: a card that
    /// gave way to another level of itself is not told.
    void setTowerCards(std::vector<Card> cards);

    // ---- slots. Clearing one answers the card that was in it, which is then the caller's. The
    // analytics hear of every card that is laid into a slot, also if the slot was taken.

    const Slots& magicCards() const { return held_.magicCards; }
    std::vector<Card> getMagicCardsArray() const;
    /// A card that is in the way goes back to the pool.
    void addMagicCard(const std::string& slot, Card card);
    std::optional<Card> clearMagicSlot(std::string slot);

    const Slots& getUnitCardsByType(UnitType type) const;
    /// If the slot is taken, nothing changes and the answer is the card in it.
    std::optional<Card> addUnitCard(UnitType type, const std::string& slot, const Card& card);
    std::optional<Card> clearUnitSlot(UnitType type, std::string slot);

    const Slots& getHeroCardsByName(const std::string& hero) const;
    /// If the place is taken, nothing changes and the answer is the card in it.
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
        /// Cards that this version has not, as the save groups them.
        std::vector<std::shared_ptr<const nlohmann::json>> unknownCards;
    };

    void payOut(ThingCard thing);
    void report(std::string_view event, const std::optional<Card>& card, Facts facts = {});

    // The save; defined in CardSave.cpp.
    void newGame();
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
