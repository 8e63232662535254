#include "model/cards/CardSave.h"

#include "engine/Log.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "services/constants/UnitType.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

/// Far more cards than anybody can win. Without a limit, an edited save could use up the memory.
constexpr std::size_t MOST_CARDS = 100'000;

Json writeSlots(const Slots& slots) {
    Json stored = Json::object();
    for (const auto& [slot, card] : slots) stored[slot] = writeCard(card);
    return stored;
}

/// True if a screen shows this slot for such a card. In any other slot the card would be invisible,
/// but would still help in battles.
bool isSlotFor(const Card& card, std::string_view slot, const CardDefinitions& definitions) {
    if (card.type == CardKind::Item) return definitions.item(card.name).place == slot;
    for (int number = 1; number <= SLOTS_COUNT; ++number) {
        if (slot == "slot" + std::to_string(number)) return true;
    }
    return false;
}

Json writeOwner(std::string_view name, const Slots& slots) {
    return {{"name", name}, {"cards", writeSlots(slots)}};
}

}  // namespace

Json writeCard(const Card& card) {
    Json stored;
    stored["name"] = card.name;
    stored["type"] = nameOf(card.type);
    stored["level"] = card.level;
    return stored;
}

Json writeCard(ThingCard card) {
    return {{"name", nameOf(card.name)},
            {"type", "thing"},
            {"level", card.count},
            {"count", card.count}};
}

std::optional<Card> readCard(const Json& stored, const CardDefinitions& definitions) {
    const CardDefinition* data = definitions.find(valueOr<std::string>(stored, "name", ""));
    if (!data) return std::nullopt;
    return Card{data->name, data->cardType,
                std::clamp(valueOr(stored, "level", 1), 1, data->maxLevel)};
}

bool isUnknownCard(const Json& stored, const CardDefinitions& definitions) {
    const auto name = valueOr<std::string>(stored, "name", "");
    return !name.empty() && !definitions.find(name);
}

void CardManager::write(Json& record) const {
    record["cards"] = Json::array();
    Json& groups = record["cardsData"];
    groups = Json::array();
    for (const CardGroup& group : getCardsByCount(held_.cards)) {
        Json& stored = groups.emplace_back();
        stored["c"] = writeCard(group.card);
        stored["n"] = group.count;
    }
    for (const auto& unknown : held_.unknownCards) groups.push_back(*unknown);
    Json& towers = record["towerTypes"];
    towers = Json::array();
    for (const Card& card : held_.towerTypes) towers.push_back(writeCard(card));
    Json& heroes = record["heroCards"];
    heroes = Json::array();
    for (const auto& [hero, slots] : held_.heroCards) heroes.push_back(writeOwner(hero, slots));
    Json& units = record["unitCards"];
    units = Json::array();
    for (const auto& [type, slots] : held_.unitCards) {
        units.push_back(writeOwner(nameOf(type), slots));
    }
    record["magicCards"] = writeSlots(held_.magicCards);
    record["knownCards"] = held_.knownCards;
    record["progress"] = getCardProgress();
}

void CardManager::read(const Json& record) {
    // A save without a list of cards gets the cards of a new game, since a player without a tower
    // could never win any. Saves now store the pool in `cardsData`; older ones stored it in
    // `cards`.
    const bool hasCards =
        !entries(record, "cards").empty() || member(record, "cardsData").is_array();
    if (!hasCards) {
        newGame();
    } else {
        held_ = {};
        readPool(record);
        readTowers(record);
    }
    for (const Json& owner : entries(record, "heroCards")) {
        const auto hero = valueOr<std::string>(owner, "name", "");
        const bool isKnown = heroes_.definitions.has(hero);
        readSlots(owner, "cards", CardKind::Item, isKnown ? &held_.heroCards[hero] : nullptr);
    }
    for (const Json& owner : entries(record, "unitCards")) {
        const auto type = unitTypeByName(valueOr<std::string>(owner, "name", ""));
        const bool hasSlots = type && std::ranges::count(GRADED_UNITS, *type) > 0;
        readSlots(owner, "cards", CardKind::Grade, hasSlots ? &held_.unitCards[*type] : nullptr);
    }
    readSlots(record, "magicCards", CardKind::Magic, &held_.magicCards);
    for (const std::string& name : textsAt(record, "knownCards")) setKnown(name);
}

bool CardManager::keepIfUnknown(const Json& stored, int count) {
    if (!isUnknownCard(stored, definitions_)) return false;
    held_.unknownCards.push_back(
        std::make_shared<const Json>(Json::object({{"c", stored}, {"n", count}})));
    return true;
}

void CardManager::readPool(const Json& record) {
    const auto add = [this](const Json& stored, int count) {
        if (keepIfUnknown(stored, count)) return;
        const std::optional<Card> card = readCard(stored, definitions_);
        if (!card || count < 1) return log_.warning("A card of the save can't be read");
        const std::size_t room = MOST_CARDS - held_.cards.size();
        held_.cards.insert(held_.cards.end(), std::min<std::size_t>(count, room), *card);
    };
    // Older saves list each card separately.
    for (const Json& stored : entries(record, "cards")) add(stored, 1);
    for (const Json& group : entries(record, "cardsData")) {
        add(member(group, "c"), valueOr(group, "n", 0));
    }
}

void CardManager::readTowers(const Json& record) {
    std::vector<Card>& deck = held_.towerTypes;
    for (const Json& stored : entries(record, "towerTypes") | std::views::take(DECK_PLACES)) {
        const std::optional<Card> card = readCard(stored, definitions_);
        if (!card || card->type != CardKind::Defender) continue;
        // A card that isn't in the pool may be in a forge. It stays in the deck, where the merged
        // card will replace it.
        const auto mostCopies = std::max<std::ptrdiff_t>(std::ranges::count(held_.cards, *card), 1);
        if (std::ranges::count(deck, *card) < mostCopies) deck.push_back(*card);
    }
    // An empty deck is kept if the player has emptied it himself. Otherwise it gets the best
    // towers.
    const bool isEmptyByChoice = isEmptyList(record, "towerTypes");
    if (!deck.empty() || isEmptyByChoice) return;
    deck = getBestTowers();
    if (deck.size() > DECK_PLACES) deck.resize(DECK_PLACES);
}

// A card in a slot that doesn't fit it goes to the pool, so that the player doesn't lose it.
void CardManager::readSlots(const Json& owner, std::string_view key, CardKind kind, Slots* slots) {
    for (const auto& [slot, stored] : members(owner, key)) {
        if (keepIfUnknown(stored, 1)) continue;
        const std::optional<Card> card = readCard(stored, definitions_);
        if (!card) continue;
        const bool fits = slots && card->type == kind && isSlotFor(*card, slot, definitions_);
        const bool isPlaced = fits && slots->emplace(slot, *card).second;
        if (!isPlaced) held_.cards.push_back(*card);
    }
}

}  // namespace ravel
