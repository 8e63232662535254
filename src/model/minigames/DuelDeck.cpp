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
        card.ignore("type");  // wrong for some cards
        defaultDeck_.push_back({data->name, data->cardType, card.get<int>("level")});
        card.done();
    }
    file.done();

    const auto write = [this](Json& record) {
        Json& stored = objectAt(objectAt(record, "save"), "cardGame");
        stored["cards"] = Json::array();
        for (const Card& card : cards_) stored["cards"].push_back(writeCard(card));
        if (card_) stored["card"] = writeCard(*card_);
    };
    const auto read = [this, &definitions](const Json& record) {
        const Json& stored = member(member(record, "save"), "cardGame");
        cards_.clear();
        for (const Json& entry : entries(stored, "cards")) {
            if (const std::optional<Card> card = readCard(entry, definitions)) add(*card);
        }
        card_ = readCard(member(stored, "card"), definitions);
    };
    saves.addSection({write, read, [this] {
                          cards_.clear();
                          card_.reset();
                      }});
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
    std::erase_if(cards_, [&owned](const Card& card) {
        const auto found = std::ranges::find(owned, card);
        if (found == owned.end()) return true;
        owned.erase(found);
        return false;
    });
}

void DuelDeck::fillEmpty() {
    if (cards_.empty()) cards_ = defaultDeck_;
}

void DuelDeck::pickCard() {
    if (!cards_.empty()) card_ = random_.pick(cards_);
}

DuelValues DuelDeck::valuesOf(const Card& card) {
    const auto [found, isNew] = values_.try_emplace(card.name);
    if (isNew) {
        for (int& value : found->second) value = random_.integer(1, 4);
    }
    DuelValues values = found->second;
    for (int& value : values) value += std::clamp(card.level, 1, MAX_LEVEL) - 1;
    return values;
}

}  // namespace ravel
