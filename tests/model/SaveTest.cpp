#include "engine/Device.h"
#include "services/constants/NewGame.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

int gemsAfterRestart(const TempFolder& documents) {
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    return game.data.gems();
}

TEST(Save, TheNewestWholeCopyIsLoadedAndABrokenOneKeptAside) {
    const TempFolder documents;
    {
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        game.observer.dispatchEvent(ADD_GEM, 1);
        const SaveScope bargain(game.saves);
        game.observer.dispatchEvent(ADD_GEM, 100);
        game.observer.dispatchEvent(ADD_GEM, -90);
    }
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 11);

    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", R"([{"gems": 9)"));
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 1);
    EXPECT_TRUE(fileExists(documents.path + "/ravelmoor.dat.bad"));
}

TEST(Save, ExitStoresTheSwitchesButNothingBeforeTheGameIsLoaded) {
    const TempFolder documents;
    {
        TestGame game(testPlatform(documents.path));
        game.exit();
        EXPECT_TRUE(listFiles(documents.path, "").empty());
        game.saves.init();
        game.data.isMusicOn = false;
        game.exit();
    }
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    EXPECT_FALSE(game.data.isMusicOn);
}

TEST(Save, AClockSetBackLosesNothing) {
    const TempFolder documents;
    for (int start = 1; start <= 4; ++start) {
        TestGame game(testPlatform(documents.path));
        game.calendar.advance(-start * DAY);
        game.saves.init();
        game.observer.dispatchEvent(ADD_GEM, 1);
    }
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 4);
}

TEST(Save, ASaveWhileTheLogoShowsDoesNotHarmTheStoredGame) {
    const TempFolder documents;
    ASSERT_FALSE(writeFile(documents.path + "/support.dat", R"([{"gems": 900}])"));
    TestGame game(testPlatform(documents.path));
    game.saves.save();
    EXPECT_FALSE(game.saves.flush());
    EXPECT_EQ(gemsAfterRestart(documents), 900);
}

TEST(Save, SuspendAndExitWaitForWhatTheirListenersSave) {
    for (const auto leave : {&Game::suspend, &Game::exit}) {
        const TempFolder documents;
        Platform platform = testPlatform(documents.path);
        platform.waitsForDisk = false;
        TestGame game(platform);
        game.device.suspended.connect(game.scope, [&] { game.saves.save(); });
        game.device.exiting.connect(game.scope, [&] { game.saves.save(); });
        (game.*leave)();
        EXPECT_TRUE(fileExists(documents.path + "/support.dat"));
    }
}

/// None of its values is that of a new game, and some fields are known to nobody.
Json playedRecord() {
    return Json::parse(R"({
        "gems": 7, "energy": 3, "gameMode": 2, "score": -1, "stars": 4, "crowns": 5, "sId": 6,
        "isLocked": true, "isPolicyOk": true, "id": "p1", "HelpShowerArray": ["help"], "language": "ja",
        "future": {"pets": [1, 2]},
        "save": {
            "isMusicOn": false, "isSoundOn": false, "notifications": false, "sessionNum": 9, "dTime": -3,
            "strings": ["once"], "gamesAccountId": "g", "latestTransactionId": "t", "DEVICE_ID": "d",
            "timers": {"bridge": 4000000000}, "data": {"GDPR_TEST": "GDPR_1", "mark": true},
            "items": ["gems1"], "items_time": [{"item": "gems1", "time": 8}], "later": "kept",
            "userData": {"registar_time": 2, "is_pay_user": true, "pay_type": "MINNOWS",
                         "displayName": "Ulf", "age": 9}}})");
}

TEST(Save, WhatWasLoadedIsWrittenAgainKnownOrNot) {
    const TempFolder documents;
    TestGame(testPlatform(documents.path)).saves.loadThisData(playedRecord());
    TestGame game(testPlatform(documents.path));
    game.saves.init();

    const Json written = game.saves.getDataToSave().flatten();
    const Json loaded = playedRecord().flatten();
    for (const auto& [place, value] : loaded.items())
        EXPECT_EQ(member(written, place), value) << place;
}

// Whatever a model adds to the record is tried here too.
TEST(Save, NoValueInAnyPlaceKeepsTheGameFromLoadingAndSaving) {
    TestGame game;
    game.saves.loadThisData(playedRecord());
    const Json whole = game.saves.getDataToSave();
    const Json leaves = whole.flatten();
    std::set<std::string> places;
    for (const auto& [leaf, value] : leaves.items()) {
        for (Json::json_pointer place(leaf); !place.empty(); place.pop_back())
            places.insert(place.to_string());
    }
    const Json hostile =
        Json::parse(R"([null, "../x", -1e308, 18446744073709551615, [[], {}, 0], {"": []}])");

    for (const std::string& place : places) {
        for (const Json& value : hostile) {
            SCOPED_TRACE(place + " = " + value.dump());
            Json record = whole;
            record[Json::json_pointer(place)] = value;
            ASSERT_TRUE(game.saves.loadThisData(std::move(record)));
            const int gems = game.data.gems();
            game.observer.dispatchEvent(ADD_GEM, 1000);
            ASSERT_GE(game.data.gems(), gems);
            ASSERT_LE(game.data.energy(), GameData::MAX_ENERGY);
            ASSERT_TRUE(game.data.gameMode >= 1 && game.data.gameMode <= 3);
        }
    }
}

}  // namespace
}  // namespace ravel
