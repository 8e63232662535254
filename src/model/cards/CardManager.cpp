/*
 * Holds the player's cards in one state, `held_`: a pool, slots for units, magic and heroes, a
 * list of towers for battle, and the names the player has seen. Granted cards go through
 * `addNewCard` into the pool, while amounts are paid out through events or to the heroes. The
 * `add` functions for slots don't touch the pool, except that `addMagicCard` returns a displaced
 * card to it, so callers take a card out before they place it. Changes go to the analytics through
 * `report`. The constructor registers the callbacks through which LoadSave writes, reads or resets
 * the same state.
 */
#include "model/cards/CardManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "services/analytics/DataSender.h"
#include "services/constants/UnitType.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel {
namespace {

// Looks the owner up without `operator[]`, so that a query never creates an entry. Owners without
// one share a single static empty map, which keeps the returned reference valid.
template <class Owner>
const Slots& slotsOf(const std::map<Owner, Slots>& owners, const Owner& owner) {
    static const Slots NONE;
    const auto found = owners.find(owner);
    return found == owners.end() ? NONE : found->second;
}

// Cards are compared whole, so another level of the same card doesn't match. If several slots
// match, the first by slot name wins.
std::optional<std::string> findSlotWith(const Slots& slots, const Card& card) {
    const auto found = std::ranges::find(slots, card, &Slots::value_type::second);
    if (found == slots.end()) return std::nullopt;
    return found->first;
}

/// Puts the card into the slot if the slot is free. Otherwise returns the card that is in the slot.
std::optional<Card> putIfFree(Slots& slots, const std::string& slot, const Card& card) {
    const auto [entry, wasFree] = slots.emplace(slot, card);
    if (wasFree) return std::nullopt;
    return entry->second;
}

std::optional<Card> takeOut(Slots& slots, const std::string& slot) {
    const auto taken = slots.extract(slot);
    if (!taken) return std::nullopt;
    return taken.mapped();
}

// Erases only the first equal card. Further copies stay, and the rest keep their order.
bool removeOne(std::vector<Card>& cards, const Card& card) {
    const auto found = std::ranges::find(cards, card);
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
}

void append(std::vector<Card>& cards, const Slots& slots) {
    for (const auto& [slot, card] : slots) cards.push_back(card);
}

/// Returns how many cards of level 1 these cards were made from. A card of level 2 is merged from
/// two of them, a card of level 3 from four, and so on.
int countMergedCards(const std::vector<Card>& cards) {
    int count = 0;
    // Each level doubles the count: cards of levels 1, 2 and 3 add 1, 2 and 4, which makes 7. The
    // shift needs a level of at least 1.
    for (const Card& card : cards) count += 1 << (card.level - 1);
    return count;
}

}  // namespace

std::vector<CardGroup> getCardsByCount(std::span<const Card> cards) {
    std::vector<CardGroup> groups;
    // The keys view the names inside `cards` and don't copy them, so the map must not outlive the
    // span.
    std::map<std::pair<std::string_view, int>, std::size_t> groupIndices;
    for (const Card& card : cards) {
        // `groups.size()` is the index that a new group is about to get. For A, B, A the indices
        // are 0, 1 and 0, so the result is A twice, then B once.
        const auto [entry, isFirst] =
            groupIndices.try_emplace({card.name, card.level}, groups.size());
        if (isFirst) groups.push_back({card});
        ++groups[entry->second].count;
    }
    return groups;
}

CardManager::CardManager(Scope& scope, Log& log, Observer& observer, LoadSave& saves,
                         DataSender& analytics, const CardDefinitions& definitions,
                         const CardTypes& types, HeroDataManager& heroes)
    : log_(log),
      observer_(observer),
      saves_(saves),
      analytics_(analytics),
      definitions_(definitions),
      types_(types),
      heroes_(heroes) {
    // The callbacks hold `this`, so the manager must stay at the same address for as long as
    // LoadSave can call them.
    saves.addSection({.write = [this](nlohmann::json& record) { write(record); },
                      .read = [this](const nlohmann::json& record) { read(record); },
                      .newGame = [this] { newGame(); }});
    // `newGame` doesn't report the start cards, because LoadSave also calls that function before it
    // loads a save. They are reported here, when a new game really begins.
    saves.newGameMade.connect(scope, [this] {
        // Clears the start cards that `newGame` may have put here already. Without this, the loop
        // would add them a second time.
        held_ = {};
        for (const Card& card : types_.startCards()) {
            addNewCard(card);
            addTowerCard(card);
        }
    });
}

void CardManager::newGame() {
    held_ = {};
    held_.cards = held_.towerTypes = types_.startCards();
}

// The card is sent as its name and level, such as "Knight_2", or as "_" if an empty slot was
// cleared.
void CardManager::report(std::string_view event, const std::optional<Card>& card, Facts facts) {
    facts.push_back({"card", card ? card->name + "_" + std::to_string(card->level) : "_"});
    analytics_.send(event, facts);
}

// ---- granting and removing

void CardManager::grantCards(std::span<const CardRecord> records) {
    const SaveScope oneSave(saves_);
    for (const CardRecord& record : records) addThis(record);
    // Sent once after the last record, because `addThis` leaves this event to its caller.
    observer_.dispatchEvent(ADD_NEW_CARD);
    saves_.save();
}

void CardManager::addThis(const CardRecord& record) {
    if (const auto* thing = std::get_if<ThingCard>(&record)) return payOut(*thing);
    addNewCard(std::get<Card>(record));
}

void CardManager::payOut(ThingCard thing) {
    constexpr bool TO_ALL_OWNED = true;
    switch (thing.name) {
        case Currency::THING_GOLD: return observer_.dispatchEvent(ADD_GOLD, thing.count);
        case Currency::THING_ENERGY: return observer_.dispatchEvent(ADD_ENERGY, thing.count);
        case Currency::THING_COIN: return observer_.dispatchEvent(ADD_COIN, thing.count);
        case Currency::THING_STAR: return heroes_.giveStarsToAllHeros(thing.count, TO_ALL_OWNED);
        // Unlike the other amounts, gems are also reported to the analytics, with the name of the
        // currency.
        case Currency::THING_GEM:
            observer_.dispatchEvent(ADD_GEM, thing.count);
            return analytics_.addGems(thing.count, DataSender::type_get_card,
                                      std::string(nameOf(thing.name)));
    }
}

void CardManager::addNewCard(Card card) {
    // The check comes first, so that a card that is refused is neither reported nor announced.
    if (card.level < 1 || card.level > definitions_.getCardData(card).maxLevel) {
        throw DataError(card.name + " has no level " + std::to_string(card.level));
    }
    report(DataSender::CARD_ADD, card);
    observer_.dispatchEvent(CARD_ADDED, card);
    // Listeners to CARD_ADDED have already run and saw the pool without this card. The move must
    // come last, since the report and the event still need the card.
    held_.cards.push_back(std::move(card));
}

// Takes a copy, because the caller may pass an element of `cards()`. Erasing would shift another
// card into that element before it is reported. The search goes through the pool, then units,
// magic and heroes. A card found in a slot is reported as a cleared slot, not as CARD_REMOVE.
bool CardManager::removeThisCard(Card card) {
    if (removeOne(held_.cards, card)) {
        report(DataSender::CARD_REMOVE, card);
        return true;
    }
    for (const auto& [type, slots] : held_.unitCards) {
        // Clearing changes the map that `slots` refers to, so the function must return here and
        // not go on with the loop.
        if (const auto slot = findSlotWith(slots, card))
            return clearUnitSlot(type, *slot).has_value();
    }
    if (const auto slot = findSlotWith(held_.magicCards, card))
        return clearMagicSlot(*slot).has_value();
    for (const auto& [hero, places] : held_.heroCards) {
        if (const auto place = findSlotWith(places, card))
            return clearHeroSlot(hero, *place).has_value();
    }
    log_.warning("There is no card " + card.name + " to remove");
    return false;
}

// ---- queries

std::vector<Card> CardManager::getCardsByType(CardKind kind) const {
    std::vector<Card> cards = held_.cards;
    std::erase_if(cards, [kind](const Card& card) { return card.type != kind; });
    return cards;
}

// A better card replaces the weaker one in its place, so the order stays: a pool of A1, B2, A3
// gives A3, B2. Between equal levels the first card stays.
std::vector<Card> CardManager::getBestTowers() const {
    std::vector<Card> best;
    for (const Card& card : getCardsByType(CardKind::Defender)) {
        const auto known = std::ranges::find(best, card.name, &Card::name);
        if (known == best.end()) {
            best.push_back(card);
        } else if (card.level > known->level) {
            *known = card;
        }
    }
    return best;
}

// `towerTypes` is left out, because its cards are also in the pool and would appear twice.
std::vector<Card> CardManager::getMyCards() const {
    std::vector<Card> cards = held_.cards;
    for (const auto& [hero, places] : held_.heroCards) append(cards, places);
    for (const auto& [type, slots] : held_.unitCards) append(cards, slots);
    append(cards, held_.magicCards);
    return cards;
}

bool CardManager::isNew(const std::string& name) const {
    return std::ranges::find(held_.knownCards, name) == held_.knownCards.end();
}

bool CardManager::isHaveNewCards() const {
    return std::ranges::any_of(getMyCards(), [this](const Card& card) { return isNew(card.name); });
}

// Accepts names of cards and currencies and ignores any other. The check with `isNew` keeps each
// name in the list once.
void CardManager::setKnown(const std::string& name) {
    if ((definitions_.find(name) || currencyByName(name)) && isNew(name))
        held_.knownCards.push_back(name);
}

int CardManager::getCardProgress() const {
    int progress = countMergedCards(getMyCards());
    // The function may not be set yet, and calling an empty `std::function` throws. Two cards of
    // level 1 in a forge count 2, as does the card of level 2 made from them.
    if (cardsInForges) progress += countMergedCards(cardsInForges());
    return progress;
}

// ---- towers

bool CardManager::isTowerCard(const Card& card) const {
    // The level must match too: a tower in the list at level 2 isn't found by its card of level 1.
    return std::ranges::find(held_.towerTypes, card) != held_.towerTypes.end();
}

void CardManager::addTowerCard(Card card) {
    report(DataSender::TOWER_CARD_ADD, card);
    held_.towerTypes.push_back(std::move(card));
}

// Takes a copy, because the caller may pass an element of `towerTypes()`, which the erasure would
// overwrite before the report.
bool CardManager::removeTowerCard(Card card) {
    if (!removeOne(held_.towerTypes, card)) return false;
    report(DataSender::TOWER_CARD_REMOVE, card);
    return true;
}

void CardManager::setTowerCards(std::vector<Card> cards) {
    const std::vector<Card> before = std::move(held_.towerTypes);
    held_.towerTypes = std::move(cards);
    for (const Card& old : before) {
        // Compares names only. If A1, B1 is replaced by A2, only B1 is reported. Added towers
        // aren't reported here.
        const bool isStillTaken = std::ranges::count(held_.towerTypes, old.name, &Card::name) > 0;
        if (!isStillTaken) report(DataSender::TOWER_CARD_REMOVE, old);
    }
}

// ---- slots

std::vector<Card> CardManager::getMagicCardsArray() const {
    std::vector<Card> cards;
    append(cards, held_.magicCards);
    return cards;
}

void CardManager::addMagicCard(const std::string& slot, Card card) {
    const std::optional<Card> displaced = putIfFree(held_.magicCards, slot, card);
    if (displaced) {
        // `putIfFree` left the old card in place, so the new one is written over it. The old card
        // goes straight into the pool, without CARD_ADDED, since the player already owned it.
        held_.magicCards[slot] = card;
        held_.cards.push_back(*displaced);
    }
    report(DataSender::MAGIC_SLOT_ADD, card, {{"slot", slot}});
}

// The name is a copy, because the caller may pass a key of `magicCards()`, which is destroyed with
// its entry before the report. An empty slot is reported too.
std::optional<Card> CardManager::clearMagicSlot(std::string slot) {
    std::optional<Card> card = takeOut(held_.magicCards, slot);
    report(DataSender::MAGIC_SLOT_CLEAR, card, {{"slot", slot}});
    return card;
}

const Slots& CardManager::getUnitCardsByType(UnitType type) const {
    return slotsOf(held_.unitCards, type);
}

std::optional<Card> CardManager::addUnitCard(UnitType type, const std::string& slot,
                                             const Card& card) {
    report(DataSender::UNIT_SLOT_ADD, card,
           {{"slot", slot}, {"unit_type", std::string(nameOf(type))}});
    // `operator[]` creates the slots of this type when its first card arrives.
    return putIfFree(held_.unitCards[type], slot, card);
}

std::optional<Card> CardManager::clearUnitSlot(UnitType type, std::string slot) {
    // Without this check, `operator[]` below would create an empty entry for the type, which would
    // then be written to the save.
    if (!held_.unitCards.contains(type)) return std::nullopt;
    std::optional<Card> card = takeOut(held_.unitCards[type], slot);
    report(DataSender::UNIT_SLOT_CLEAR, card,
           {{"slot", slot}, {"unit_type", std::string(nameOf(type))}});
    return card;
}

const Slots& CardManager::getHeroCardsByName(const std::string& hero) const {
    return slotsOf(held_.heroCards, hero);
}

std::optional<Card> CardManager::addHeroCard(const std::string& hero, const std::string& place,
                                             const Card& card) {
    report(DataSender::HERO_SLOT_ADD, card, {{"slot", place}, {"hero", hero}});
    return putIfFree(held_.heroCards[hero], place, card);
}

std::optional<Card> CardManager::clearHeroSlot(const std::string& hero, std::string place) {
    // A hero without an entry gets none here and isn't reported. A hero with an entry is reported
    // even if the place was empty.
    if (!held_.heroCards.contains(hero)) return std::nullopt;
    std::optional<Card> card = takeOut(held_.heroCards[hero], place);
    report(DataSender::HERO_SLOT_CLEAR, card, {{"slot", place}, {"hero", hero}});
    return card;
}

}  // namespace ravel
