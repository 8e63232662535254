/*
 * Checks that progress survives restarts, crashes, damaged files, odd clocks and records from
 * other versions. Most tests write with one game and read with another on the same temporary
 * folder, so nothing can pass from one to the other except through the disk. Loading is a separate
 * step after a game is built, and several tests act before it, when the stored progress isn't
 * known yet. The others skip the disk: they hand a record straight to the loader and compare what
 * the game would save next.
 */
#include "engine/Device.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/constants/NewGame.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// The game ends with this function, so its files are free for the next one.
int gemsAfterRestart(const TempFolder& documents) {
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    return game.data.gems();
}

TEST(Save, TheNewestUndamagedCopyIsLoadedAndADamagedOneIsKept) {
    const TempFolder documents;
    {
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        // Saved on its own, so this state becomes the older of two copies.
        game.observer.dispatchEvent(ADD_GEM, 1);
        // Holds back saving until the block ends. The 100 gems and the price of 90 thus form one
        // save, and no copy exists in which the gems were added but not yet spent.
        const SaveScope purchase(game.saves);
        game.observer.dispatchEvent(ADD_GEM, 100);
        game.observer.dispatchEvent(ADD_GEM, -90);
    }
    // 1 + 100 - 90 = 11.
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 11);

    // The newest copy now breaks off in the middle. The game must fall back to the copy from
    // before the purchase, with 1 gem more than at the start, and keep the broken file under
    // another name.
    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", R"([{"gems": 9)"));
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 1);
    EXPECT_TRUE(fileExists(documents.path + "/ravelmoor.dat.bad"));
}

TEST(Save, LeavingSavesTheSettingsButNothingBeforeTheGameIsLoaded) {
    // Both ways to leave have to follow the same rules, so the whole test runs once for each.
    for (const auto leave : {&Game::suspend, &Game::exit}) {
        const TempFolder documents;
        TestGame left(testPlatform(documents.path));
        (left.*leave)();
        // Before loading, the game holds only the values of a new player. Writing them could
        // replace real progress.
        EXPECT_TRUE(listFiles(documents.path, "").empty());
        left.resume();
        left.saves.init();
        // Set directly, without an event, and no frame runs afterwards, so leaving is what has to
        // save it.
        left.data.isMusicOn = false;
        (left.*leave)();

        TestGame game(testPlatform(documents.path));  // as if the first game had been killed
        game.saves.init();
        EXPECT_FALSE(game.data.isMusicOn);
    }
}

// No row saves, since the game must do so by itself.
TEST(Save, EveryChangeIsSavedWithinASecond) {
    // Each row has a change and a check. The check gets a different game, started later from the
    // same folder, so it can succeed only if the change was stored.
    const std::pair<std::function<void(Game&)>, std::function<bool(const Game&)>> CASES[]{
        {[](Game& game) {
             // A card must be owned before a hero can wear it.
             game.cards.addNewCard({"HeadThugLife", CardKind::Item});
             putOn(game, "Hero1", {"HeadThugLife", CardKind::Item});
         },
         [](const Game& game) { return game.cards.getHeroCardsByName("Hero1").size() == 1; }},
        {[](Game& game) {
             game.cards.addNewCard({"ArcherCrit", CardKind::Grade});
             addToSlot(game, "slot1", {"ArcherCrit", CardKind::Grade});
         },
         [](const Game& game) {
             return game.cards.getUnitCardsByType(UnitType::ARCHER).contains("slot1");
         }},
        {[](Game& game) { game.data.markSeen("57"); },
         [](const Game& game) { return game.data.hasSeen("57"); }},
        {[](Game& game) { game.data.isSoundOn = false; },
         [](const Game& game) { return !game.data.isSoundOn; }},
        {[](Game& game) { game.levels.addLevel("level2")->mod = 1; },
         [](const Game& game) { return game.levels.getLevelData("level2") != nullptr; }},
        {[](Game& game) { game.timers.start("bridge", DAY); },
         [](const Game& game) { return game.timers.get("bridge", DAY) > 0; }},
    };
    int number = 0;
    for (const auto& [change, isThere] : CASES) {
        SCOPED_TRACE(++number);
        const TempFolder documents;
        TestGame killed(testPlatform(documents.path));
        killed.saves.init();
        change(killed);
        // One second of frames is all the time a change gets. The game is then neither suspended
        // nor ended before the next one reads the folder, as if it had been killed.
        killed.run(FRAMES_PER_SECOND);
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        EXPECT_TRUE(isThere(game));
    }
}

TEST(Save, PassingTimeAloneSavesNothing) {
    const TempFolder documents;
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    // Whatever starting the game has changed is saved here, so that it isn't counted below.
    game.saves.save();
    const Json before = game.saves.getDataToSave();
    // The clock, the score and the frames go on for 100 seconds. If one of them counted as a
    // change, the save number would rise and the disk would be written to without need.
    for (int second = 0; second < 100; ++second) {
        game.calendar.advance(1);
        ++game.data.score;
        game.run(FRAMES_PER_SECOND);
    }
    EXPECT_EQ(game.saves.getDataToSave()["saveNumber"], before["saveNumber"]);
}

// A save that isn't read as it was written would count as damaged, and an older copy would be
// loaded.
TEST(Save, EverySaveIsReadAsItWasWritten) {
    const std::string stored = shippedFolders().data + "/../tests/saves";
    for (const std::string& name : listFiles(stored, ".dat")) {
        SCOPED_TRACE(name);
        const TempFolder documents;
        // The names come without their ending, so it is added again to read the file. A file that
        // can't be read throws here instead of passing as an empty save.
        ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat",
                               readFile(stored + "/" + name + ".dat").value()));
        std::optional<int> gems;
        // The first start reads the stored file, the next two read what this game has written
        // itself.
        for (int start = 1; start <= 3; ++start) {
            TestGame game(testPlatform(documents.path));
            game.saves.init();
            // On the first start there is nothing to compare with, so the value is compared with
            // itself. Later it must equal the gems at the end of the start before.
            EXPECT_EQ(game.data.gems(), gems.value_or(game.data.gems()));
            // Text that is hard to write as JSON: a letter outside ASCII, a quotation mark, a line
            // break and a byte that can't occur in UTF-8. If it made writing fail, the gem below
            // would be missing at the next start.
            game.data.displayName = "Zo\u00eb \"\xff\n";
            game.levels.addLevel("timeEvent1")->zone = 0;  // before the player has reached any zone
            game.observer.dispatchEvent(ADD_GEM, 1);
            gems = game.data.gems();
        }
        // A copy that was refused would have been renamed to .bad, even if another copy had saved
        // the day.
        EXPECT_TRUE(listFiles(documents.path, ".bad").empty());
    }
}

TEST(Save, HeroesAndCardsOfAnotherVersionAreKeptWhereverTheyAre) {
    // Puts an unknown card into each place that can hold one: the pool, a magic slot, a hero, a
    // forge and a list of prizes. Each has an extra field, which must be kept as well. Hero1 and
    // Elf are known and show that their neighbours still load.
    Json record = Json::parse(R"({
        "heroData": [{"name": "Diver", "level": 9, "pet": "crab"}, {"name": "Hero1"}],
        "cardsData": [{"c": {"name": "InPool", "shell": 2}, "n": 3}, {"c": {"name": "Elf"}, "n": 2}],
        "magicCards": {"slot1": {"name": "InSlot", "shell": 2}},
        "heroCards": [{"name": "Hero1", "cards": {"head": {"name": "OnHero", "shell": 2}}}],
        "levels": [{"type": "main", "levels": [
            {"name": "forge1", "card": {"name": "InForge", "shell": 2}},
            {"name": "kazanova1", "cards": [{"name": "Won", "shell": 2}, {"name": "Elf"}]}]}]})");
    TestGame game;
    // Each round loads what the round before has saved, so a card that was lost or doubled on the
    // way would show up by the third.
    for (int load = 1; load <= 3; ++load) {
        ASSERT_TRUE(game.saves.loadThisData(record));
        EXPECT_EQ(game.heroes.getHeroNames(), std::vector<std::string>{"Hero1"});
        // These are the two Elf cards of the pool. The three unknown ones are kept for the save
        // but aren't in the player's hands.
        EXPECT_EQ(game.cards.getMyCards().size(), 2);
        record = game.saves.getDataToSave();
    }
    const std::string text = record.dump();
    // The JSON library writes keys in alphabetical order and without spaces, so the texts to look
    // for are written that way too.
    for (const char* kept : {R"({"level":9,"name":"Diver","pet":"crab"})",
                             R"({"c":{"name":"InPool","shell":2},"n":3})",
                             R"({"name":"InSlot","shell":2})", R"({"name":"OnHero","shell":2})",
                             R"({"name":"InForge","shell":2})", R"({"name":"Won","shell":2})"}) {
        const std::size_t place = text.find(kept);
        EXPECT_NE(place, std::string::npos) << kept;
        // The search goes on behind the first place, so a card stored both where it was and in a
        // list of leftovers is found.
        EXPECT_EQ(text.find(kept, place + 1), std::string::npos) << kept << " is there twice";
    }
}

TEST(Save, AClockSetBackLosesNothing) {
    const TempFolder documents;
    for (int start = 1; start <= 4; ++start) {
        TestGame game(testPlatform(documents.path));
        // Each start is a day earlier than the one before, so the newest save has the oldest time.
        // If times decided which copy is the newest, an old one would be loaded and gems would be
        // lost: 4 starts must give 4 gems.
        game.calendar.advance(-start * DAY);
        game.saves.init();
        game.observer.dispatchEvent(ADD_GEM, 1);
    }
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 4);
}

TEST(Save, ASaveWhileTheLogoShowsDoesNotHarmTheStoredGame) {
    const TempFolder documents;
    // The stored game is only in the second file, and the game hasn't loaded it when it is told to
    // save. The restart must still find 900 gems, not those of a new player.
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
        // Saving no longer waits for the disk by itself, so suspend and exit have to do it.
        platform.waitsForDisk = false;
        TestGame game(platform);
        // The listeners save while the game is already leaving. Waiting for the disk before they
        // are called would miss their save.
        game.device.suspended.connect(game.scope, [&] { game.saves.save(); });
        game.device.exiting.connect(game.scope, [&] { game.saves.save(); });
        (game.*leave)();
        // Checked while the game still exists, so its destructor can't be what finished the file.
        EXPECT_TRUE(fileExists(documents.path + "/support.dat"));
    }
}

/// A save in which every value differs from that of a new game. Some fields are unknown to the
/// game.
Json playedRecord() {
    // The timer of the bridge, 4000000000, is more than a signed 32-bit number can hold, so a time
    // that passes through an int would come back changed.
    return Json::parse(R"({
        "gems": 7, "energy": 3, "gameMode": 2, "score": -1, "stars": 4, "crowns": 5, "sId": 6,
        "isLocked": true, "isPolicyOk": true, "id": "p1", "HelpShowerArray": ["help", 57], "language": "ja",
        "future": {"pets": [1, 2]},
        "save": {
            "isMusicOn": false, "isSoundOn": false, "notifications": false, "sessionNum": 9, "dTime": -3,
            "strings": ["once"], "gamesAccountId": "g", "latestTransactionId": "t", "DEVICE_ID": "d",
            "timers": {"bridge": 4000000000}, "data": {"GDPR_TEST": "GDPR_1", "mark": true},
            "items": ["gems1"], "items_time": [{"item": "gems1", "time": 8}], "later": "kept",
            "userData": {"registar_time": 2, "is_pay_user": true, "pay_type": "MINNOWS",
                         "displayName": "Ulf", "age": 9}}})");
}

TEST(Save, LoadedFieldsAreSavedAgainEvenUnknownOnes) {
    const TempFolder documents;
    // This game is gone at the end of the statement. Nobody calls save, so the loaded record must
    // reach the disk without that.
    TestGame(testPlatform(documents.path)).saves.loadThisData(playedRecord());
    TestGame game(testPlatform(documents.path));
    game.saves.init();

    // Flattening turns each record into pairs of a path and a value. Only the paths of the loaded
    // record are checked, so the game may add fields of its own.
    const Json written = game.saves.getDataToSave().flatten();
    const Json loaded = playedRecord().flatten();
    for (const auto& [place, value] : loaded.items())
        EXPECT_EQ(member(written, place), value) << place;
}

TEST(Save, OlderFormatsAreReadAndConverted) {
    TestGame game;
    // Covers four old forms: a number stored as text, a shop with items and a time, a prize
    // without a type, and a place with guests.
    game.saves.loadThisData(Json::parse(R"({"HelpShowerArray": ["57", "help"], "levels": [
        {"levels": [{"name": "cardsShop1", "count": 2, "items": [1], "time": 5},
                    {"name": "kazanova1", "cards": [{"name": "THING_GEM", "count": 8}]},
                    {"name": "avanpost1", "guests": ["Hero2"]}]}]})"));
    EXPECT_TRUE(game.data.hasSeen("57"));
    const Json& written = game.saves.getDataToSave();
    // The text "57" is saved as a number and keeps its place in front, while the game still asks
    // for it as text.
    EXPECT_EQ(written["HelpShowerArray"], Json({57, "help"}));
    EXPECT_EQ(written["levels"][0]["levels"][0],
              Json({{"name", "cardsShop1"}, {"count", 2}, {"cards", Json::array()}}));
    // The count of 8 is also written as the level, and the missing type is filled in.
    EXPECT_EQ(written["levels"][0]["levels"][1]["cards"][0],
              Json({{"name", "THING_GEM"}, {"type", "thing"}, {"level", 8}, {"count", 8}}));
    EXPECT_FALSE(written["levels"][0]["levels"][2].contains("guests"));
}

// This also tests everything that is added to the save in the future.
TEST(Save, NoWrongValuePreventsLoadingAndSaving) {
    TestGame game;
    game.saves.loadThisData(playedRecord());
    const Json whole = game.saves.getDataToSave();
    const Json leaves = whole.flatten();
    std::set<std::string> places;
    // Collects each value and all that contains it. From /save/timers/bridge the loop climbs to
    // /save/timers and /save and stops before the root. The set drops parents that many leaves
    // share.
    for (const auto& [leaf, value] : leaves.items()) {
        for (Json::json_pointer place(leaf); !place.empty(); place.pop_back())
            places.insert(place.to_string());
    }
    // One value of each awkward kind: nothing, text, a huge negative number, the largest unsigned
    // 64-bit number, a nested list and an object with an empty key.
    const Json hostile =
        Json::parse(R"([null, "../x", -1e308, 18446744073709551615, [[], {}, 0], {"": []}])");

    for (const std::string& place : places) {
        for (const Json& value : hostile) {
            SCOPED_TRACE(place + " = " + value.dump());
            // Starts from the whole record each time, so one place at a time is wrong. The game
            // itself is reused, so loading must also replace what the record before has left.
            Json record = whole;
            record[Json::json_pointer(place)] = value;
            // A wrong value is no reason to refuse the record, or one bad field would cost the
            // player everything.
            ASSERT_TRUE(game.saves.loadThisData(std::move(record)));
            const int gems = game.data.gems();
            game.observer.dispatchEvent(ADD_GEM, 1000);
            // The gems may already be at a limit, so they needn't rise by 1000. They may not fall,
            // as they would if the sum overflowed.
            ASSERT_GE(game.data.gems(), gems);
            ASSERT_LE(game.data.energy(), GameData::MAX_ENERGY);
            ASSERT_TRUE(game.data.gameMode >= 1 && game.data.gameMode <= 3);
        }
    }
}

}  // namespace
}  // namespace ravel
