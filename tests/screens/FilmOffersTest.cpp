// Tests of offers for which the player watches an ad. A window that is opened while no ad is
// available has no ad button until it is opened again. Otherwise the button stays, and is grey
// while no ad is available.
#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/PrizeLadder.h"
#include "model/quests/TasksManager.h"
#include "screens/cards/AdsSlot.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/cards/KazanovaMenu.h"
#include "screens/map/BridgeMenu.h"
#include "screens/map/MapMenu.h"
#include "screens/quests/TasksMenu.h"
#include "services/events/QuestEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/LateFilms.h"
#include "support/TestGame.h"
#include "ui/AdBadge.h"
#include "ui/Ads.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

/// Ends each ad at once; the next one is only available after `load`.
struct RareFilms final : AdNetwork {
    // The flag is set before the listeners are told, since they may ask at once whether an ad is
    // there.
    void load() {
        isThere = true;
        tellLoaded();
    }
    bool isLoaded() const override { return isThere; }
    // Counts the ad and uses it up before answering. The answer may ask for the next ad or load
    // one, and clearing the flag afterwards would lose that one.
    void present(const Answer<AdResult>& answer) override {
        ++shown;
        isThere = false;
        answer(result);
    }

    bool isThere = false;
    int shown = 0;
    // Tests that need a reward set this to Earned; otherwise an ad counts as shown but pays
    // nothing.
    AdResult result = AdResult::Closed;
};

struct FilmOffers : testing::Test {
    FilmOffers() {
        game.saves.init();
        game.data.isShowHelp = false;
    }
    /// Taps on the object with that name, if there is one. Returns how many ads have been shown so
    /// far.
    int shownAfterTapOn(std::string_view name) {
        // A missing button isn't an error here: the count simply stays the same, as it does for a
        // grey one.
        if (const Ref<Node> film = game.stage.find(name)) game.tap(film->localToContent({}));
        // Waits one frame longer than the rest between taps, so the next tap isn't ignored for
        // following too closely.
        game.run(Taps::REST + 1);
        return films.shown;
    }

    // Declared before the game, which holds a reference to it through its platform and so must be
    // destroyed first.
    RareFilms films;
    TestGame game{platformWith(films)};
};

TEST_F(FilmOffers, AreMadeOnlyByWindowsThatFoundAFilmWhenTheyOpened) {
    game.cards.addNewCard({"Knight"});
    game.cards.addNewCard({"Knight"});
    NodeRecord& forge = *game.levels.addLevel("forge1");
    startForging(game, forge, {"Knight"}, {"Knight"});
    game.levels.addLevel("kazanova1");
    NodeRecord& portal = *game.levels.addLevel("bridge1_2");
    // The portal, like the quest below, gets a wait of a day, so there is still something for an
    // ad to shorten when its window opens.
    portal.time = game.data.getTime() + DAY;
    game.tasks.addDefaultTasks();
    game.tasks.addTask("kill100Enemys");
    game.tasks.slot(2)->isDone = true;
    game.tasks.slot(2)->timer = game.data.getTime() + DAY;

    const struct {
        const char *place, *film;
        std::function<Ref<Window>()> open;
    } cases[] = {
        {"ladder", "climb",
         [&] {
             return game.stage.add<KazanovaMenu>(game, game.levels.getLevelDataFile("kazanova1"));
         }},
        {"forge", "film", [&] { return game.stage.add<ForgeMenu>(game, forge); }},
        {"quests", "film", [&] { return game.stage.add<TasksMenu>(game); }},
        {"portal", "film",
         [&] {
             return game.stage.add<BridgeMenu>(game, game.levels.getLevelDataFile(portal.name),
                                               [](bool) {});
         }},
    };
    // Each place goes through the counts 0, 1, 1 and 2: no button in a window that opened too
    // early, one ad in the next window, a grey button while none is left, and another ad after
    // loading. The ads end as Closed, so the waits stay as they are and the offer doesn't vanish
    // because of a reward.
    for (const auto& [place, film, open] : cases) {
        SCOPED_TRACE(place);
        films.isThere = false;
        films.shown = 0;
        Ref<Window> window = open();
        game.run(60);
        films.load();
        EXPECT_EQ(shownAfterTapOn(film), 0);
        window->removeSelf();

        window = open();
        game.run(60);
        EXPECT_EQ(shownAfterTapOn(film), 1);
        EXPECT_EQ(shownAfterTapOn(film), 1) << "no other ad is available yet";
        films.load();
        game.run(Taps::REST + 1);
        EXPECT_EQ(shownAfterTapOn(film), 2);
        window->removeSelf();
        game.run(1);
    }
}

TEST_F(FilmOffers, TheForgeShortensTheWaitAsShownAndPausesBeforeTheNextFilm) {
    NodeRecord& forge = *game.levels.addLevel("forge1");
    films.result = AdResult::Earned;
    for (const bool isNextThere : {true, false}) {
        forge.card = Card{"ForestMage", CardKind::Defender, 9};
        const Seconds end = game.data.getTime() + DAY + 30;
        forge.time = end;
        films.isThere = true;
        const auto window = game.stage.add<ForgeMenu>(game, forge);
        game.calendar.advance(MINUTE);
        game.run(60);
        // The count runs on through both rounds, so each one compares with its own start.
        const int before = films.shown;
        EXPECT_EQ(shownAfterTapOn("film"), before + 1);
        // The time is taken off the stored end and not counted from now, so the minute that has
        // passed doesn't matter. With an ADS_SKIP_TIME of 10, the forge would be ready 20 minutes
        // earlier.
        EXPECT_EQ(forge.time, end - 2 * MINUTE * game.costs.ADS_SKIP_TIME);
        films.load();
        EXPECT_EQ(shownAfterTapOn("film"), before + 1) << "the forge pauses before the next ad";
        films.isThere = isNextThere;
        // Once the pause is over, the open window decides anew whether it has a button: it shows
        // one if an ad is there at that moment, and none otherwise.
        game.calendar.advance(filmPause(game, forge));
        game.run(60);
        EXPECT_EQ(game.stage.find("film") != nullptr, isNextThere);
        window->removeSelf();
    }
}

TEST_F(FilmOffers, AreGreyOnceAFilmIsLost) {
    int starts = 0;
    game.observer.addEventListener(game.scope, ADS_STARTED, [&] { ++starts; });
    films.isThere = true;
    const Deed nothing = Grant([](Game&) {});
    const auto tapped = game.stage.addAt<AdButton>(SCREEN_CENTRE, game, Caption{}, "", nothing);
    // Lies away from the centre, so the tap below reaches just the first button, and this one has
    // to turn grey without being touched.
    const auto other = game.stage.addAt<AdButton>({}, game, Caption{}, "", nothing);
    game.run(Taps::REST + 1);
    films.isThere = false;  // no event tells the buttons
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(game.stage.find("yes")) << "a message says why";
    EXPECT_TRUE(tapped->isDisabled());
    EXPECT_TRUE(other->isDisabled());
    // The attempt sends its event although no ad was left to show.
    EXPECT_EQ(starts, 1);
    films.load();
    EXPECT_FALSE(tapped->isDisabled());
    EXPECT_FALSE(other->isDisabled());
}

TEST(Films, ThatEndTwiceDontEndTheNextOne) {
    LateFilms films;
    TestGame game(platformWith(films));
    int rewards = 0;
    const auto show = [&] {
        films.show(game.scope, [&](AdResult result) {
            if (result == AdResult::Earned) ++rewards;
        });
        // Returns a copy of the answer, because the next call replaces the one in films. That way
        // the first ad can still be answered later.
        return films.end;
    };
    const Answer<AdResult> first = show();
    first(AdResult::Earned);
    const Answer<AdResult> second = show();
    // A late second answer to the first ad, while the second one is showing. It may neither end
    // that ad nor give another reward, so the count stays at 1.
    first(AdResult::Earned);
    EXPECT_TRUE(films.isShowing());
    EXPECT_EQ(rewards, 1);
    second(AdResult::Earned);
    EXPECT_FALSE(films.isShowing());
    EXPECT_EQ(rewards, 2);
}

TEST_F(FilmOffers, TheSlotMachineSaysThatTheNextFilmIsOnItsWay) {
    NodeRecord& machine = *game.levels.addLevel("adsSlot1");
    const auto open = [&] {
        const auto window = game.stage.add<AdsSlot>(game, machine);
        game.run(60);
        return window;
    };
    const auto window = open();
    films.load();
    // The ad loaded here isn't used up, so the window opened next finds it.
    EXPECT_EQ(shownAfterTapOn("film 1"), 0) << "no ad was available when the window opened";
    window->removeSelf();

    films.result = AdResult::Earned;
    open();
    EXPECT_EQ(shownAfterTapOn("film 1"), 1);
    EXPECT_TRUE(machine.paidReels.at(0));
    EXPECT_FALSE(game.stage.find("yes"));
    // The second reel keeps its button, but the only ad went to the first. The tap shows no ad and
    // brings up a message with "yes" instead.
    EXPECT_EQ(shownAfterTapOn("film 2"), 1);
    EXPECT_TRUE(game.stage.find("yes"));
}

TEST_F(FilmOffers, TheSlotMachineCanBeLeftAsSoonAsItsReelsHaveStopped) {
    NodeRecord& machine = *game.levels.addLevel("adsSlot1");
    films.load();
    films.result = AdResult::Earned;
    const auto window = game.stage.add<AdsSlot>(game, machine);
    game.run(60);
    for (const int reel : {1, 2}) {
        game.tapOn("film " + std::to_string(reel));
        // Each reel uses up one ad, so the next has to be loaded before the second button is
        // tapped.
        films.load();
        game.run(60);
    }
    game.tapOn("spin");
    int stopped = 0;
    for (const char* reel : {"reel 1", "reel 2"}) {
        const Ref<Reel> wheel = std::dynamic_pointer_cast<Reel>(game.stage.find(reel));
        // Connected right after the tap on "spin" and before any waiting, so that no stop is
        // missed.
        wheel->stopped.connect(game.scope, [&] { ++stopped; });
    }
    waitFor(game, "the reels to rest", [&] {
        // Goes back again and again while a reel is turning, none of which may close the window.
        // If one does, the wait ends at once and the check below reports it.
        if (stopped < 2) pressBack(game);
        return stopped == 2 || window->isClosing();
    });
    ASSERT_FALSE(window->isClosing());
    pressBack(game);
    EXPECT_TRUE(window->isClosing());
}

TEST_F(FilmOffers, TheSeaChestIsOfferedOnlyIfTheMapFoundAFilmWhenItOpened) {
    game.levels.addLevel("adsChest1");
    const auto isOffered = [this] {
        // Gives the map time to show or remove its alert before looking for it.
        game.run(60);
        return game.stage.find("alert adsChest1") != nullptr;
    };
    MapMenu without(game, game.stage);
    films.load();
    EXPECT_FALSE(isOffered());
    without.scope.end();

    MapMenu with(game, game.stage);
    EXPECT_TRUE(isOffered());
    // Uses up the loaded ad without a reward. A map that found an ad when it opened drops the
    // offer for now and makes it again after the next load, unlike the map above.
    watchAd(game, "", Grant([](Game&) {}));
    EXPECT_FALSE(isOffered());
    films.load();
    EXPECT_TRUE(isOffered());
    with.scope.end();
}

/// The player has been tapping since the comic or result before, and goes on.
TEST_F(FilmOffers, TheSeaChestIgnoresTapsThatGoOnWhenTheMapOpens) {
    game.levels.addLevel("adsChest1");
    films.load();
    MapMenu map(game, game.stage);
    // Holds off touches as the curtain does between two screens; resetting the token lets them
    // through again.
    Token curtain = game.stage.lockTouches();
    game.run(100);
    const Vec2 chest = game.stage.find("adsChest1")->localToContent({});
    curtain.reset();
    const int before = films.shown;
    // Comes right after the curtain, so it is ignored, although the map itself has been open for
    // 100 frames. The rest has to pass with the touches free.
    game.tap(chest);
    EXPECT_EQ(films.shown, before);
    game.run(Taps::REST + 1);
    game.tap(chest);
    EXPECT_EQ(films.shown, before + 1);
    map.scope.end();
}

TEST_F(FilmOffers, TheMapShowsTheRewardOfAFilmThatEndsAfterItsWindow) {
    NodeRecord& forge = *game.levels.addLevel("forge1");
    forge.card = Card{"Knight", CardKind::Defender, 2};
    forge.time = game.data.getTime() + MINUTE;
    game.levels.addLevel("kazanova1");
    MapMenu map(game, game.stage);
    game.run(60);
    const auto isCalling = [this](const char* place) {
        return game.stage.find("alert " + std::string(place)) != nullptr;
    };
    // The window's scope ends before the deed is settled, as when the player closes the window
    // during the ad. What the ad grants must still arrive, though the window's own callback has
    // nobody left to serve.
    const auto endLate = [this](const Grant<void>& grant) {
        Scope window(game.scope);
        const Deed deed(grant, window, [] {});
        window.end();
        settle(game, {}, deed);
    };
    EXPECT_FALSE(isCalling("forge1"));
    endLate(
        Grant([](Game& game) { shortenByFilm(game, *game.levels.getLevelData("forge1"), 10); }));
    game.run(60);
    EXPECT_TRUE(isCalling("forge1"));

    endLate(
        Grant([](Game& game) { climbLadder(game, game.levels.getLevelDataFile("kazanova1")); }));
    EXPECT_FALSE(isCalling("kazanova1"));
    // A step on the ladder needs its time before it pays out, so the place is silent right after
    // the ad and calls once addTime has passed.
    game.calendar.advance(game.levels.getLevelDataFile("kazanova1").as<node::Ladder>().addTime);
    game.run(60);
    EXPECT_TRUE(isCalling("kazanova1")) << "what was won on the ladder has arrived";
    map.scope.end();
}

// Looks into groups at any depth, and also inside a badge if that is a group itself.
int badgesIn(const Group& group) {
    int count = 0;
    for (const Ref<Node>& node : group.children()) {
        if (dynamic_cast<const AdBadge*>(node.get())) ++count;
        if (const auto* inner = dynamic_cast<const Group*>(node.get())) count += badgesIn(*inner);
    }
    return count;
}

TEST_F(FilmOffers, TheMapsGemsShowABadgeForEachFilmUntilTheShopIsOpened) {
    for (const char* level : {"level2", "level3"}) game.levels.addLevel(level)->progress = 1;
    films.load();
    MapMenu map(game, game.stage);
    game.run(30);
    EXPECT_EQ(badgesIn(game.stage), 1);
    game.tapOn("gem");
    game.run(60);
    // Opening the shop is enough to remove the badge; no ad has been watched. The next load brings
    // a new one.
    EXPECT_EQ(badgesIn(game.stage), 0);
    films.load();
    game.run(60);
    EXPECT_EQ(badgesIn(game.stage), 1);
    map.scope.end();
}

}  // namespace
}  // namespace ravel
