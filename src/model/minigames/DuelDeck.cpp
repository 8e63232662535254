/*
 * Keeps the few cards that the player takes into duels and works out the edge values of cards. The
 * constructor loads base values and a default deck, then registers the callbacks that save and
 * restore the deck and the stake. A new game leaves the deck empty until `fillEmpty` is called.
 * `valuesOf` also serves `DuelMatch`, for cards whose values the server doesn't send.
 */
#include "model/minigames/DuelDeck.h"

#include <algorithm>

#include "engine/Random.h"
#include "engine/Record.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardSave.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

constexpr int MAX_VALUE = 99;

}  // namespace

std::optional<DuelValues> readDuelValues(const Record& row) {
    const auto numbers = row.as<std::vector<int>>();
    DuelValues values{};
    // The result has room for four numbers, so a longer row would be written past its end. A row
    // of -3, 5, 120, 7 becomes 0, 5, 99, 7.
    if (numbers.size() != values.size()) return std::nullopt;
    std::ranges::transform(numbers, values.begin(),
                           [](int value) { return std::clamp(value, 0, MAX_VALUE); });
    return values;
}

DuelDeck::DuelDeck(const std::string& dataFolder, Random& random,
                   const CardDefinitions& definitions, LoadSave& saves)
    : random_(random) {
    const Record file = Record::load(dataFolder + "/quests/cardDuel.json");
    for (const auto& [name, row] : file["cards"].members()) {
        const std::optional<DuelValues> values = readDuelValues(row);
        if (!values) row.fail("a card has four edges");
        values_[name] = *values;
    }
    for (const Record& card : file["defaultDeck"].items()) {
        const CardDefinition* data = definitions.find(card.get<std::string>("name"));
        if (!data) card.fail("there is no such card");
        card.ignore("type");  // the data has a wrong type for some cards
        defaultDeck_.push_back({data->name, data->cardType, card.get<int>("level")});
        card.expectNoMoreKeys();
    }
    file.expectNoMoreKeys();

    const auto write = [this](Json& record) {
        Json& stored = objectAt(objectAt(record, "save"), "cardGame");
        stored["cards"] = Json::array();
        for (const Card& card : cards_) stored["cards"].push_back(writeCard(card));
        if (stake_) stored["card"] = writeCard(*stake_);
    };
    const auto read = [this, &definitions](const Json& record) {
        const Json& stored = member(member(record, "save"), "cardGame");
        // Has to come before the loop, because `add` refuses cards while the deck is full. Of a
        // longer list in the save, the first five readable cards are kept.
        cards_.clear();
        for (const Json& entry : entries(stored, "cards")) {
            if (const std::optional<Card> card = readCard(entry, definitions)) add(*card);
        }
        stake_ = readCard(member(stored, "card"), definitions);
    };
    const auto newGame = [this] {
        cards_.clear();
        stake_.reset();
    };
    saves.addSection({.write = write, .read = read, .newGame = newGame});
}

bool DuelDeck::add(const Card& card) {
    if (isFull()) return false;
    cards_.push_back(card);
    return true;
}

bool DuelDeck::remove(const Card& card) {
    const auto found = std::ranges::find(cards_, card);
    if (found == cards_.end()) return false;
    cards_.erase(found);
    return true;
}

void DuelDeck::dropUnowned(const CardManager& collection) {
    std::vector<Card> owned = collection.getMyCards();
    std::vector<Card> kept;
    for (const Card& card : cards_) {
        const auto found = std::ranges::find(owned, card);
        if (found == owned.end()) continue;
        owned.erase(found);  // so that two equal cards in the deck need two in the collection
        kept.push_back(card);
    }
    cards_ = std::move(kept);
}

void DuelDeck::fillEmpty() {
    if (cards_.empty()) cards_ = defaultDeck_;
}

void DuelDeck::pickCard() {
    if (!cards_.empty()) stake_ = random_.pick(cards_);
}

DuelValues DuelDeck::valuesOf(const Card& card) {
    // A new entry starts with zeros and is filled below. It stays in `values_`, so later calls
    // find the same numbers.
    const auto [entry, isMissing] = values_.try_emplace(card.name);
    if (isMissing) {
        for (int& value : entry->second) value = random_.integer(1, 4);
    }
    // Works on a copy, or the bonus would pile up in `values_` with each call. At level 3 the
    // edges 1, 4, 2, 3 become 3, 6, 4, 5. Levels outside the range count as the nearest valid one.
    DuelValues values = entry->second;
    const int bonus = std::clamp(card.level, 1, MAX_LEVEL) - 1;
    for (int& value : values) value += bonus;
    return values;
}

}  // namespace ravel
