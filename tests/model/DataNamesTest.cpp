// Checks that everything that the files of data/ name exists. They are read as plain JSON, since
// the game looks many names up only in late battles.
#include <nlohmann/json.hpp>

#include "model/effects/EffectDefinitions.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/units/Roster.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Json = nlohmann::json;

// clang-format off
enum Kind { Unit, UnitName, Card, CardName, Deck, Cast, CastName, CastOrCard, Part, Stat, Hero, Figure, Image, FigureOrImage, Sound, Text, Level, Place, PlaceOrLevel, PlaceOrHero, Set, Comic, Quest, Product };
// clang-format on

/// Tells what a value names, by the beginning and end of its path. A path consists of the file and
/// the keys that lead to the value: "units/orcs/units/Man41/skin". The first row that matches
/// counts.
struct Reference {
    // Both texts are compared literally, and an empty one fits any path. An end without a slash
    // fits several keys: "evels" covers both "levels" and "Levels".
    std::string_view begins, ends;
    Kind kind;
};

// The order of the rows matters, as special cases have to stand above general ones. "Command/skin"
// is an image, but would be looked up as a figure if the row for "/skin" came first. In the same
// way "/levels" in map/tournament/ means battles, while the later row for "evels" means places on
// the map.
constexpr Reference REFERENCES[] = {
    {"units/", "Command/skin", Image},
    {"units/", "/skin", Figure},
    {"units/", "/towerSkin", Figure},
    {"units/", "/Name", UnitName},
    {"units/", "/spells/type", Unit},
    {"units/", "/grades/type", Unit},
    {"units/groups/", "_UNITS", Unit},
    {"", "/itemName", Part},
    {"", "/key", Stat},
    {"", "/immunity", Cast},
    {"", "/spells/data/name", Cast},
    {"", "/effect", Image},
    {"", "/sound", Sound},
    {"effects/", "/image", Image},
    {"effects/", "/type", Unit},
    {"effects/", "/unitType", Unit},
    {"waves/sets/", "/type", Unit},
    {"waves/sets/", "/bosesArray", Unit},
    {"waves/sets/", "/distEnemys", Unit},
    {"waves/sets/", "/supports", Unit},
    {"levels/rules/", "sedCards", Card},
    {"cards/", "/unitsArray", Unit},
    {"cards/", "/getPet", Unit},
    {"cards/", "/getMagicData/name", CastName},
    {"cards/item/", "/hero", Hero},
    {"cards/magic/", "/type", Unit},
    {"cards/magic/", "/card", Card},
    {"cards/catalogue/cardTypes/", "", CardName},
    {"cards/catalogue/", "/newGame", Card},
    {"cards/catalogue/", "/notUsedCards", Card},
    {"cards/decks/decks/", "", Card},
    {"heroes/heroes/", "/skin", Unit},
    {"heroes/skills/", "/unit", Unit},
    {"map/tournament/", "/levels", Level},
    {"map/event/", "/events/levels", Level},
    {"map/", "/levelsArray", Level},
    {"map/locks/", "/cards/name", Card},
    {"map/", "/level", Level},
    {"map/", "evels", Place},
    {"map/", "/check", Place},
    {"map/", "/skin", Image},
    {"map/", "/survivalData", Set},
    {"map/", "/BOSS", Unit},
    {"map/", "/win", Card},
    {"map/", "Win", Card},
    {"map/", "/card", Card},
    {"map/", "_MUSIC", Sound},
    {"map/world/", "usic", Sound},
    {"map/", "/text", Text},
    {"stories/", "/text", Text},
    {"stories/", "/anim", Figure},
    {"notes/", "/text", Text},
    {"notes/", "/image", Image},
    {"props/", "/things", Image},
    {"map/streakChests/", "/name", Text},
    {"map/", "/anim", Figure},
    {"map/", "/BTN_MODEL", Figure},
    {"map/", "/WIN_MODEL", Image},
    {"map/", "/image", Image},
    {"map/decorations/", "/name", FigureOrImage},
    {"map/", "/comix/before", Comic},
    {"map/", "/comix/after", Comic},
    {"quests/quests/newGame/name", "", Quest},
    {"quests/quests/autoUnlock/name", "", Quest},
    {"quests/quests/", "arams/name", CastOrCard},
    {"quests/quests/", "arams/level", PlaceOrLevel},
    {"quests/quests/", "arams/map", Place},
    {"quests/quests/", "/addParams", Place},
    {"quests/", "/deck", Deck},
    {"quests/", "/anim", Figure},
    {"quests/", "/model", Figure},
    {"quests/", "/image", Image},
    {"quests/chestRoad/", "DATA/name", Text},
    {"quests/cardDuel/", "Deck/name", Card},
    {"shop/", "/units", Unit},
    {"shop/", "ero", Hero},
    {"shop/", "/item", Product},
    {"shop/", "eedItems", Product},
    {"shop/passes/", "/node", Place},
    {"shop/sales/", "/params", PlaceOrHero},
    {"shop/sales/", "/params/level", Place},
    {"heroes/sets/", "/item", Product},
    {"shop/adsSlot/", "/reels", Card},
    {"shop/window/", "/subText", Text},
    {"shop/window/", "info_text", Text},
    {"shop/window/", "/title", Text},
    {"shop/window/tabs/", "/name", Text},
    {"heroes/sets/", "/cards", Card},
    {"shop/heroOffers/", "/cards", Card},
    {"shop/towerOffers/", "/cards", Card},
    {"shop/sales/", "/cards", Card},
    {"map/", "/cards", Card},
};

// Walks through the data files and looks up each value that a row of the table recognises as a
// name. walk builds the path of a value, check finds its row, and exists asks the source that
// belongs to the kind. The rows that were met are remembered, so that the test can also find rows
// that match nothing.
class DataNames : public testing::Test {
protected:
    DataNames() {
        // The cards of all four kinds are merged into one object. Only its keys are used, to tell
        // whether a name is a card.
        for (const std::string kind : {"defender", "grade", "item", "magic"}) {
            cards_.update(data("cards/" + kind)["cards"]);
        }
    }

    Json data(const std::string& file) const { return load(game_.folders.data + "/" + file); }

    // Arrays add nothing to the path, so each element is checked under the path of its array. A
    // list of cards under "decks", "COMMON_MAGE" in cards/decks has the path
    // "cards/decks/decks/COMMON_MAGE" for each of its cards.
    void walk(const Json& value, const std::string& place) {
        if (value.is_array()) {
            for (const Json& item : value) walk(item, place);
        } else if (value.contains("looks")) {
            // An object with "looks" stands for a series of numbered pictures: an effect "fire"
            // with 3 looks needs fire1, fire2 and fire3. This branch has to come before the one
            // for objects, and the other members of such an object aren't walked.
            for (int look = 1; look <= value["looks"]; ++look) {
                check(value["effect"].get<std::string>() + std::to_string(look), place + "/effect");
            }
        } else if (value.is_object()) {
            for (const auto& [key, member] : value.items()) walk(member, place + "/" + key);
        } else {
            // Numbers are turned into text so that all names can be handled alike. A unit type of
            // 12 becomes "12", and exists turns it back into a number.
            check(value.is_string() ? value.get<std::string>() : value.dump(), place);
        }
    }

    TestGame game_;
    // Holds the addresses of rows, which works because the table is a constant array that stays in
    // place.
    std::set<const Reference*> used_;

private:
    static Json load(const std::string& path) {
        // A missing file has no value, so this throws and the test fails.
        return Json::parse(readFile(path + ".json").value());
    }

    void check(const std::string& name, const std::string& place) {
        if (place.ends_with("/cards/level")) return;  // a card's level, not a battle
        if (name.empty() && place.starts_with("effects/casts/")) return;  // the skill may name one
        // A value without a matching row is taken for something other than a name and passes
        // unchecked. A new key that holds names therefore needs a row of its own.
        for (const Reference& row : REFERENCES) {
            if (!place.starts_with(row.begins) || !place.ends_with(row.ends)) continue;
            // The row is marked before the lookup, so a wrong name is reported only as missing and
            // not also as an unused row.
            used_.insert(&row);
            EXPECT_TRUE(exists(row.kind, name)) << place << ": " << name;
            return;
        }
    }

    bool isAsset(const std::string& path) const {
        return fileExists(game_.folders.assets + "/" + path);
    }
    bool isTold(const std::string& key) const {
        return texts_.contains(key + ".name") && texts_.contains(key + ".description");
    }
    // A prize is a deck, an amount or a card. "deck:COMMON_MAGE" is looked up as a deck without
    // its first five letters. "E5" is an amount, but "Elf" isn't, since only digits may follow the
    // letter. The check of the size keeps a single "G" from counting as an amount without digits.
    bool isPrize(const std::string& name) {
        if (name.starts_with("deck:")) return exists(Deck, name.substr(5));
        const bool isCurrency = name.find_first_of("GESC") == 0 && name.size() > 1 &&
                                name.find_first_not_of("0123456789", 1) == std::string::npos;
        return isCurrency || cards_.contains(name);
    }

    // Kinds that combine others call this function again for each part and accept a name that
    // either part knows. The switch has no default, so a compiler can warn when a new kind lacks a
    // case.
    bool exists(Kind kind, const std::string& name) {
        switch (kind) {
            // stoi throws if the text doesn't begin with a number, so a word in a place for unit
            // types fails the test too.
            case Unit: return game_.roster.has(std::stoi(name));
            case UnitName: return isTold("Units." + name);
            case Card: return isPrize(name);
            // Amounts aren't accepted here, unlike for Card, and the card must also have a name
            // and a description in the texts.
            case CardName: return cards_.contains(name) && isTold("Cards." + name);
            case Deck:
                // Names of decks come from two tables, and being in one of them is enough.
                return decks_["decks"].contains(name) || decks_["rarityDecks"].contains(name);
            case Cast: return game_.effectDefinitions.casts().contains(name);
            case CastName: return isTold("Casts." + name);
            case CastOrCard: return exists(Cast, name) || exists(Card, name);
            case Part: return parts_["parts"].contains(name);
            // The key of a shown value is also the name of its icon, so a key without a picture
            // counts as missing.
            case Stat: return exists(Image, "heroDataIcons/" + name);
            case Hero: return game_.heroDefinitions.has(name);
            case Figure: return isAsset("figures/" + name + ".figure");
            // The name is either that of a known picture or the path of a file in the assets
            // folder.
            case Image: return game_.pictures.has(name) || isAsset(name);
            case FigureOrImage: return exists(Figure, name) || exists(Image, name);
            // Some names stand for several sounds that are numbered.
            case Sound:
                return sounds_["sounds"].contains(name) || sounds_["sounds"].contains(name + "1");
            case Text: return texts_.contains(name);
            case Level: return game_.levelDefinitions.has(name);
            case Place: return game_.levels.definitions.find(name);
            case PlaceOrLevel: return exists(Place, name) || exists(Level, name);
            case PlaceOrHero: return exists(Place, name) || exists(Hero, name);
            case Set: return game_.levelDefinitions.waveSets().contains(name);
            case Comic: return isAsset("comics/" + name + ".json");
            case Quest: return isTold("Tasks." + name);
            case Product: return products_["products"].contains(name);
        }
        return false;
    }

    Json cards_ = Json::object();
    // These members are filled by data, which reads the folders of game_. They are initialised in
    // the order of declaration, so game_ has to stay above them.
    Json decks_ = data("cards/decks");
    Json parts_ = data("heroes/parts");
    Json products_ = data("shop/products");
    Json texts_ = data("texts/en");
    Json sounds_ = load(game_.folders.assets + "/sounds");
};

TEST_F(DataNames, AllExist) {
    // Files that lie directly in data/ or are the only ones needed from their folder are walked by
    // name. The path begins with the file's name without its ending, just as the rows are written.
    walk(data("levels/rules"), "levels/rules");
    walk(data("waves/sets"), "waves/sets");
    walk(data("stories"), "stories");
    walk(data("notes"), "notes");
    walk(data("props"), "props");
    for (const std::string folder :
         {"units/", "effects/", "cards/", "heroes/", "map/", "quests/", "shop/"}) {
        // The names come without ".json", which load adds again. A new file in one of these
        // folders is picked up without a change here.
        for (const std::string& file : listFiles(game_.folders.data + "/" + folder, ".json")) {
            walk(data(folder + file), folder + file);
        }
    }
    // A row that was never used points to keys that are no longer in the data, or it stands below
    // a more general row that catches all its values.
    for (const Reference& row : REFERENCES) {
        EXPECT_TRUE(used_.contains(&row))
            << "there is no value at " << row.begins << "..." << row.ends;
    }
}

}  // namespace
}  // namespace ravel
