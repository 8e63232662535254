/*
 * Checks the places of the map: their definitions, the reader that builds them from JSON, and the
 * records that a save keeps of them. The fixture drives a test game through its saves: `load` puts
 * records into a complete save and loads it, `win` plays a planned level, and `saved` reads back
 * what would be written. Star counts and opened places are then read from the LevelsManager, whose
 * state lasts from step to step within a test.
 */
#include <set>

#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/NodeReader.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

// The first mode of a level; mod 0, the default of `win`, is the level itself.
constexpr int HARDER_MODE = 1;

struct Map : testing::Test {
    void load(const Json& lists, const Json& lastPlayed = {}) {
        // Starts from the current save, so that all other keys stay valid and only the two under
        // test change.
        Json record = game.saves.getDataToSave();
        record["levels"] = lists;
        record["lastPlayedLevel"] = lastPlayed;
        ASSERT_TRUE(game.saves.loadThisData(record));
    }
    Json saved(const char* key) { return member(game.saves.getDataToSave(), key); }
    LevelWin win(const std::string& level, int stars, int mod = 0) {
        return winLevel(game, planLevel(game, level, mod), stars);
    }

    TempFolder documents;
    // The order of the members matters: the platform needs the path of `documents`, and `levels`
    // and `places` refer into the game.
    TestGame game{testPlatform(documents.path)};
    LevelsManager& levels = game.levels;
    const MapDefinitions& places = levels.definitions;
};

// Missing names are collected in a set, so a failure lists all of them and each just once.
TEST_F(Map, NamesOnlyPlacesThatExist) {
    std::set<std::string> missing;
    const auto check = [&](const std::string& name) {
        if (!places.find(name)) missing.insert(name);
    };
    for (const NodeData& place : places.all()) {
        std::ranges::for_each(place.levels, check);
        // as<> must name the type that belongs to the kind of the place, so the kind is tested
        // first.
        if (place.type == NodeKind::cardsShop) {
            for (const auto& item : place.as<node::CardsShop>().items) check(item.after);
        } else if (place.type == NodeKind::timeEvent) {
            for (const auto& zone : place.as<node::TimeEvent>().events) check(zone.check);
        }
    }
    EXPECT_EQ(missing, std::set<std::string>{});
}

TEST_F(Map, LeadsFromTheFirstLevelToTheLastThroughBattlesThatExist) {
    // addSuccessors lengthens the list that is being walked. The size is therefore read again in
    // each pass and the list is accessed by index, since an iterator could become invalid. The
    // walk ends when no place opens a new one.
    for (std::size_t i = 0; i < levels.getLevelsByType().size(); ++i) {
        const NodeData& place = places.get(levels.getLevelsByType()[i]->name);
        // Nothing has to follow the last level.
        if (place.name == places.world().lastLevel) continue;
        levels.addSuccessors(place.name);
        if (place.type != NodeKind::level) continue;
        EXPECT_TRUE(game.levelDefinitions.has(place.level)) << place.name;
        for (const auto& mode : place.as<node::Level>().mods) {
            EXPECT_TRUE(game.levelDefinitions.has(mode.name)) << mode.name;
        }
    }
    // A record exists only if the walk has reached the last level.
    EXPECT_TRUE(levels.getLevelData(places.world().lastLevel));
}

TEST_F(Map, RefusesAPlaceWithInvalidPrizesOrUnknownKeys) {
    const NodeReader reader(game.cardTypes, Record::parse(R"({"prizeData": {}})"));
    const auto read = [&](const std::string& keys) {
        return reader.read("a", Record::parse(R"({"x": 0, "y": 0, )" + keys + "}"));
    };
    // A level is read with three prize lists, of which the last may be empty; a single list is
    // refused below.
    const NodeData level =
        read(R"("type": "level", "win": [["G6", "Knight"], ["deck:common"], []])");
    EXPECT_EQ(level.win[0], (Prizes{{"G6"}, {"Knight"}}));
    EXPECT_EQ(level.win[1], Prizes{game.cardTypes.getDeck("common")});
    const auto offer = read(R"("type": "kazanova", "dayTime": 1, "addTime": 1, "win": [["G6"]],
        "helpWin": [["G6"]], "mainPrize": {"1": {"cards": ["Knight", "Elf", "Ninja"]}},
        "helpMainPrize": {"1": {"cards": ["Knight"]}})")
                           .as<node::Ladder>();
    EXPECT_EQ(offer.mainPrize.at(1).count, 2) << "2 is the default";
    // The default of 2 is limited by the number of cards, here one.
    EXPECT_EQ(offer.helpMainPrize.at(1).count, 1);
    // An unknown type, keys that the reader refuses, too few prize lists, and a card and a deck
    // that don't exist, the last one inside a mode.
    for (const char* keys :
         {R"("type": "castle")", R"("type": "forge", "totalGems": 3)",
          R"("type": "mine", "totalGems": 3)", R"("type": "level", "win": [["G6"]])",
          R"("type": "level", "win": [["Nobody"], [], []])",
          R"("type": "level", "mods": [{"win": ["deck:none"]}])"}) {
        EXPECT_THROW(read(keys), DataError) << keys;
    }
}

TEST_F(Map, SavesAWinTogetherWithThePlacesThatItOpens) {
    game.saves.init();
    const Json before = saved("saveNumber");
    EXPECT_EQ(win("level1", 2).opened, (Names{"heroItemsShop1", "level2"}));
    // The number grows by one only, so the win and the places it opens are in the same save.
    // Before that the key may be absent, which counts as 0.
    EXPECT_EQ(saved("saveNumber"), valueOr(before, 0) + 1);
    EXPECT_EQ(levels.getLastLevel()->name, "level2");
    EXPECT_TRUE(levels.isConditionMet("ladderHelp"));
    EXPECT_FALSE(levels.isConditionMet("shop"));

    // A second win opens nothing again, and its single star doesn't replace the two already won.
    EXPECT_EQ(win("level1", 1).opened, Names{});
    EXPECT_EQ(levels.getStars(), 2);
    EXPECT_EQ(win("level1", 3, HARDER_MODE).mod, 1);
    EXPECT_EQ(levels.getProgress("level1"), 2) << "a mode wins no stars";
    levels.addLevel("pudgeIslend1")->progress = 4;
    // 2 stars of "level1", 1 for its harder mode and the progress of 4 just set.
    EXPECT_EQ(levels.getStars(), 2 + 1 + 4);
}

// The last played level can hold a result that isn't in the records yet. It counts as done but
// gives no stars until the next battle is planned; then its 3 stars are added and "level2" opens.
TEST_F(Map, KeepsAPendingResultWhenAnotherBattleStarts) {
    load(saved("levels"), {{"name", "level1"}, {"progress", 3}});
    EXPECT_TRUE(levels.isDone("level1"));
    EXPECT_EQ(levels.getStars(), 0);
    planLevel(game, "level1");
    EXPECT_EQ(levels.getStars(), 3);
    EXPECT_TRUE(levels.getLevelData("level2"));
}

// What is loaded must be saved unchanged, including the field "later", the place
// "ofAnotherVersion" and the lack of a "type" in many records. A new kind of record or field
// belongs in this list.
TEST_F(Map, SavesEveryKindOfRecordAndUnknownFields) {
    const Json lists = Json::parse(R"([{"type": "main", "levels": [
        {"name": "level1", "type": "level", "progress": 3, "mod": 1, "later": {"a": [1]}},
        {"name": "avanpost1", "time": 5, "runEnd": 6, "day": 9, "level": 2, "bestDay": 12, "cards": {"14": "Elf"}},
        {"name": "pudgeIslend1", "time": 6, "progress": 11, "winCount": 2},
        {"name": "survivalLevel1", "wave": 17, "score": 900},
        {"name": "timeEvent1", "time": 7, "zone": 0, "winCount": 1, "level": 3,
         "levels": [{"zone": 2, "level": "Islends3"}], "offer": ["Elf"]},
        {"name": "tournament1", "time": 8, "rank": 4},
        {"name": "story_2face", "isOpen": true}, {"name": "starBridge1", "isOpen": true},
        {"name": "cardBridge1", "isOpen": true}, {"name": "bridge1_2", "time": 9},
        {"name": "mine1", "type": "mine", "time": 10}, {"name": "adsChest1", "time": 11, "counter": 3},
        {"name": "forge1", "type": "forge", "time": 12,
         "card": {"name": "Elf", "type": "defender", "level": 3}},
        {"name": "forge2", "type": "forge", "time": 0},
        {"name": "kazanova1", "time": 13, "counter": 5, "offer": ["Elf", "Ufo"], "cards": [
         {"name": "THING_GEM", "type": "thing", "level": 8, "count": 8},
         {"name": "Elf", "type": "defender", "level": 1}]},
        {"name": "adsSlot1", "time": 14, "positions": [2, 3, 4], "paid": [true, false, true],
         "coins": 5, "isReady": false},
        {"name": "cardsShop1", "cards": ["Ufo"], "count": 6},
        {"name": "changer1", "time": 15, "isOpen": true},
        {"name": "heroItemsShop1", "type": "heroItemsShop"},
        {"name": "unitItemsShop1", "type": "unitItemsShop"}, {"name": "heroTasks1"},
        {"name": "ofAnotherVersion", "progress": 3}]},
        {"type": "tower1", "levels": [{"name": "towerLevel1", "progress": 2, "mod": 0}]}])");
    const int cardProgress = game.cards.getCardProgress();
    // Index 3 is the record of "survivalLevel1".
    load(lists, lists[0]["levels"][3]);
    EXPECT_EQ(saved("levels"), lists);
    EXPECT_EQ(saved("lastPlayedLevel"), lists[0]["levels"][3]);
    for (const NodeRecord* record : levels.getLevelsByType()) {
        // Only "level1" has a field that its record doesn't know; the others keep no extra
        // storage.
        EXPECT_EQ(record->unknown != nullptr, record->name == "level1") << record->name;
    }
    // "level1" gives 3 stars and 1 for its mode, "pudgeIslend1" gives 11. The progress of
    // "towerLevel1" is in another list and doesn't count.
    EXPECT_EQ(levels.getStars(), 4 + 11);
    EXPECT_EQ(game.cards.getCardProgress(), cardProgress + 4);

    game.saves.resetData();
    // After a reset only the first level is left, without progress.
    EXPECT_EQ(saved("levels"), Json::parse(R"([{"type": "main", "levels": [
        {"name": "level1", "type": "level", "progress": 0, "mod": 0}]}])"));
}

TEST_F(Map, MakesAPlayableGameOfADamagedSave) {
    load(Json::parse(R"([7, {"levels": [null, {"name": 3}, {"name": "nowhere"},
        {"name": "level2", "progress": 1e30, "mod": -4}, {"name": "level2", "progress": 1},
        {"name": "forge1", "card": {"name": "Nobody"}, "time": "soon"},
        {"name": "timeEvent1", "zone": 99, "levels": [{"zone": -1}]}]}])"),
         {{"name", "nowhere"}});
    // The progress of 1e30 is limited to 3, the mode of -4 adds nothing, and the second record of
    // "level2" neither adds to the first nor lowers it.
    EXPECT_EQ(levels.getStars(), 3);
    // An unknown last level is replaced by the first one.
    EXPECT_EQ(levels.lastPlayedLevel().name, "level1");
    EXPECT_TRUE(levels.cardsInForges().empty());
    EXPECT_EQ(levels.getLevelData("timeEvent1")->zone, 1);
    EXPECT_TRUE(levels.getLevelData("timeEvent1")->levels.empty());
    EXPECT_FALSE(levels.isDone("nowhere"));
    // addLevel returns a null pointer for a name without a definition, so callers with names from
    // outside must check it.
    EXPECT_FALSE(levels.addLevel("nowhere"));
}

TEST_F(Map, NeverLowersABestResult) {
    for (const char* name : {"avanpost1", "survivalLevel1", "level1"}) {
        // A copy, so the stored record changes only through setLevelProgress.
        NodeRecord result = *levels.addLevel(name);
        // The worse result comes second. `day` follows the latest run and ends at 2, while
        // bestDay, wave, score and mod keep 50.
        for (const int value : {50, 2}) {
            result.day = result.wave = result.score = result.mod = value;
            levels.setLevelProgress(result);
        }
    }
    EXPECT_EQ(levels.getLevelData("avanpost1")->day, 2);
    EXPECT_EQ(levels.getLevelData("avanpost1")->bestDay, 50);
    EXPECT_EQ(levels.getLevelData("survivalLevel1")->wave, 50);
    EXPECT_EQ(levels.getLevelData("survivalLevel1")->score, 50);
    EXPECT_EQ(levels.getLevelData("level1")->mod, 50);
}

}  // namespace
}  // namespace ravel
