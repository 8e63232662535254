/*
 * Builds the catalogue of cards and amounts and the named decks from two data files, and then only
 * answers lookups. The constructor reads the catalogue first, because the decks are checked
 * against it and the rarity decks are filtered from its cards. Wrong data stops the loading with
 * an error at the entry concerned, and lookups of unknown names throw a DataError.
 */
#include "model/cards/CardTypes.h"

#include <algorithm>

#include "model/cards/CardDefinitions.h"
#include "model/units/Roster.h"
#include "services/constants/UnitType.h"

namespace ravel {
namespace {

// `place` only serves to locate the error. The dereference relies on `fail` not returning.
CardKind readKind(const std::string& name, const Record& place) {
    const std::optional<CardKind> kind = cardKindByName(name);
    if (!kind) place.fail("there is no kind of card \"" + name + "\"");
    return *kind;
}

// The rarity is required, while a kind or unit type that the filter leaves out matches every card.
// The names keep the order of `cards`.
Deck cardsLike(const Record& filter, const std::vector<Card>& cards,
               const CardDefinitions& definitions) {
    const int rarity = filter.get<int>("rarity");
    std::optional<CardKind> kind;
    if (const auto name = filter.maybe<std::string>("cardType")) kind = readKind(*name, filter);
    std::optional<UnitType> unitType;
    if (const auto name = filter.find("unitType")) unitType = readUnitType(*name);
    filter.expectNoMoreKeys();

    Deck deck;
    for (const Card& card : cards) {
        const CardDefinition& data = definitions.getCardData(card);
        const bool hasKind = !kind || card.type == *kind;
        const bool hasUnitType = !unitType || data.unitType == *unitType;
        if (data.rarity == rarity && hasKind && hasUnitType) deck.push_back(card.name);
    }
    return deck;
}

}  // namespace

CardTypes::CardTypes(const std::string& dataFolder, const CardDefinitions& definitions) {
    readCatalogue(Record::load(dataFolder + "/cards/catalogue.json"), definitions);
    readDecks(Record::load(dataFolder + "/cards/decks.json"), definitions);
}

void CardTypes::readCatalogue(const Record& file, const CardDefinitions& definitions) {
    rarities_ = file.get<std::vector<std::string>>("RARITY_ARRAY");
    for (const auto& [kind, names] : file["cardTypes"].members()) {
        for (const Record& name : names.items()) {
            const Card card{name.as<std::string>(), readKind(kind, names)};
            const CardDefinition* data = definitions.find(card.name);
            // The kind under which the catalogue lists a card must agree with its definition, not
            // just the name.
            if (!data || data->cardType != card.type) name.fail("there is no such card");
            cardTypes_[card.name] = card;
            allCards_.push_back(card);
        }
    }
    // `newGame` and `notUsedCards` are read before the amounts are added to the catalogue, so these
    // two lists can only name cards.
    for (const Record& name : file["newGame"].items()) {
        startCards_.push_back(std::get<Card>(getCardByName(readName(name))));
    }
    for (const Record& name : file["notUsedCards"].items()) {
        // Removes the card from the album and thus from the rarity decks, which are filtered from
        // this list. It stays in `cardTypes_`, so prizes and listed decks can still name it.
        std::erase(allCards_, std::get<Card>(getCardByName(readName(name))));
    }
    readThings(file["things"]);
    file.expectNoMoreKeys();
}

void CardTypes::readThings(const Record& things) {
    for (const auto& [letter, thing] : things.members()) {
        const auto currency = currencyByName(thing.get<std::string>("name"));
        if (!currency) thing.fail("there is no such currency");
        for (const int count : thing.get<std::vector<int>>("counts")) {
            // The key joins the letter and the count: "G" with the counts 10 and 50 gives "G10"
            // and "G50".
            cardTypes_[letter + std::to_string(count)] = ThingCard{*currency, count};
        }
        thing.expectNoMoreKeys();
    }
}

void CardTypes::readDecks(const Record& file, const CardDefinitions& definitions) {
    for (const auto& [name, entries] : file["decks"].members()) {
        // Creates the deck even if its list has no entries, so that the check for empty decks
        // below finds it.
        Deck& deck = decks_[name];
        for (const Record& entry : entries.items()) deck.push_back(readName(entry));
    }
    for (const auto& [name, filter] : file["rarityDecks"].members()) {
        // A rarity deck replaces a listed deck of the same name.
        decks_[name] = cardsLike(filter, allCards_, definitions);
    }
    for (const auto& [name, deck] : decks_) {
        if (deck.empty()) file.fail("the deck " + name + " is empty");
    }
    file.expectNoMoreKeys();
}

std::string CardTypes::readName(const Record& name) const {
    auto text = name.as<std::string>();
    if (!has(text)) name.fail(text + " is not in the catalogue of cards");
    return text;
}

CardRecord CardTypes::getCardByName(const std::string& name) const {
    // Checked first so that the error names the missing entry, which the exception of `at`
    // wouldn't do.
    if (!has(name)) throw DataError(name + " is not in the catalogue of cards");
    return cardTypes_.at(name);
}

// Keeps the order and any duplicates of the deck. A single unknown name makes the whole call
// throw.
std::vector<CardRecord> CardTypes::getCards(const Deck& names) const {
    std::vector<CardRecord> cards;
    for (const std::string& name : names) cards.push_back(getCardByName(name));
    return cards;
}

// The reference stays valid as long as this object, since decks are only changed during
// construction.
const Deck& CardTypes::getDeck(const std::string& name) const {
    if (!hasDeck(name)) throw DataError("There is no deck " + name);
    return decks_.at(name);
}

}  // namespace ravel
