// Tests the screen on which the player chooses towers, heroes and guests for a battle.
#include "model/heroes/HeroDataManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/Outposts.h"
#include "screens/deck/SelectCardsMenu.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "support/LateFilms.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// The deck before an outpost's battle, which has everything that a deck can have: all slots are
/// open, an ad gives coins, and two guests can be invited.
struct Deck : testing::Test {
    // Of the places on the map, only those of kind level get progress here. The outpost is added
    // by name, and the battle is planned last, when the progress it may depend on is set.
    Deck() {
        game.saves.init();
        for (const NodeData& place : game.levels.definitions.all()) {
            if (place.type == NodeKind::level) game.levels.addLevel(place.name)->progress = 3;
        }
        game.levels.addLevel(OUTPOST);
        prepare();
    }

    static constexpr const char* OUTPOST = "avanpost1";
    void prepare() { prepareOutpost(game, game.levels.getLevelDataFile(OUTPOST)); }

    // Has to be declared before the game, whose platform refers to it: members are built in this
    // order and destroyed in reverse, so the ads outlive the game that uses them.
    LateFilms films;
    TestGame game{platformWith(films)};
};

TEST_F(Deck, SlotsNeverOverlapWhateverShapeTheWindowGets) {
    SelectCardsMenu deck(game, game.stage);
    // Inviting both guests fills the slots "guest 1" and "guest 2", which are looked up below. The
    // first ad has to end before the second portrait is tapped.
    for (const char* guest : {"Hero2", "Hero4"}) {
        game.run(60);
        game.tap(deck.view->find(guest)->localToContent({}));
        films.end(AdResult::Earned);
    }
    game.run(60);

    for (const auto& [width, height] :
         {std::pair{1600, 720}, {1024, 768}, {1366, 768}, {2400, 1080}}) {
        // The deck stays open while the window changes, so its layout has to follow each new size.
        game.resize(ScreenGeometry::of(width, height));
        std::map<std::string, Rect> slots;
        for (const char* name :
             {"slot 1", "slot 2", "slot 3", "slot 4", "slot 5", "hero slot 1", "hero slot 2",
              "hero slot 3", "film for coins", "guest 1", "guest 2"}) {
            const Ref<Node> slot = deck.view->find(name);
            ASSERT_TRUE(slot) << name;
            // Shrunk by one unit on each side, so neighbours that merely touch don't count as
            // overlapping: boxes that meet at 100 end at 99 and begin at 101.
            slots[name] = slot->contentBounds().grown(-1);
        }
        for (const auto& [name, box] : slots) {
            EXPECT_TRUE(game.screen.visible().contains(box)) << name << " at " << width;
            for (const auto& [other, otherBox] : slots) {
                EXPECT_TRUE(name == other || box.intersected(otherBox).isEmpty())
                    << name << " and " << other << " at " << width;
            }
        }
    }
    // Each test of this fixture ends the scope of its deck before the deck is gone, so nothing
    // tied to that scope can call a deck that no longer exists.
    deck.scope.end();
}

TEST_F(Deck, TheBackKeyLeadsToTheMapAsItsButtonDoes) {
    std::vector<std::string_view> next;
    game.observer.addEventListener(game.scope, SHOW_MENU,
                                   [&](const ScreenId& id) { next.push_back(id.name); });
    // Both rounds write to the same list. The tournament must add nothing and the outpost one
    // name, so a wrong answer in either round changes the list.
    for (const NodeKind kind : {NodeKind::tournament, NodeKind::avanpost}) {
        game.levels.lastPlayedLevel().type = kind;
        SelectCardsMenu deck(game, game.stage);
        pressBack(game);
        deck.scope.end();
    }
    EXPECT_EQ(next, std::vector{MENU_COMIX_MAP.name})
        << "the deck before a tournament can't be left";
}

/// The player has left and reopened the deck when the ad ends. Until then no other ad is available.
TEST_F(Deck, GetsTheRewardsOfLateFilms) {
    const struct {
        const char* film;
        bool areCoinsEarned, isGuestThere;
    } cases[] = {{"film for coins", true, false}, {"Hero2", false, true}};
    // No battle is prepared between the rounds, so the second one also shows that the coins earned
    // in the first don't stay.
    for (const auto& [film, areCoinsEarned, isGuestThere] : cases) {
        films.isThere = true;
        auto deck = std::make_unique<SelectCardsMenu>(game, game.stage);
        game.run(60);
        game.tapOn(film);
        game.run(500);
        game.tapOn("yes");
        deck->scope.end();
        films.isThere = false;
        // The new deck is built before the assignment destroys the old one. For that moment both
        // exist, which is why the old scope has been ended above.
        deck = std::make_unique<SelectCardsMenu>(game, game.stage);
        game.run(60);
        // Answers the ad that the first deck started. The reward has to reach the second deck,
        // although the one that asked has gone.
        films.end(AdResult::Earned);
        game.run(60);
        EXPECT_EQ(game.nextBattle->startGoldBonus > 0, areCoinsEarned);
        EXPECT_EQ(game.stage.find("guest 1") != nullptr, isGuestThere);
        // As no ad is available now, Hero2 is in colour only if he has been invited.
        EXPECT_EQ(game.stage.find("Hero2")->saturation == 1, isGuestThere);
        deck->scope.end();
    }
}

TEST_F(Deck, LosesItsGuestsWhenThePlayerGoesBack) {
    SelectCardsMenu deck(game, game.stage);
    game.run(60);
    game.tapOn("Hero2");
    films.end(AdResult::Earned);
    game.run(60);
    EXPECT_TRUE(deck.view->find("guest 1")->isVisible);
    EXPECT_EQ(game.nextBattle->adsHeros, std::vector<std::string>{"Hero2"});
    pressBack(game);
    EXPECT_TRUE(game.nextBattle->adsHeros.empty());
    deck.scope.end();
}

/// The store confirms a payment while the player chooses his guests for the outpost.
TEST_F(Deck, AHeroWhoIsBoughtNeedsNoFilmAnyMore) {
    SelectCardsMenu deck(game, game.stage);
    // The deck is already open, so it has to react to the event. The hero is added first, because
    // the event merely announces him.
    game.heroes.addHeroByName("Hero2");
    game.observer.dispatchEvent(BUY_HERO, "Hero2");
    const auto isOffered = [&](const char* hero) {
        const auto portrait = std::dynamic_pointer_cast<Group>(deck.view->find(hero));
        return portrait->find("film") && portrait->saturation == 1;
    };
    EXPECT_FALSE(isOffered("Hero2"));
    // Hero4 is the counter-check: he shows that ads are still on offer, so Hero2 hasn't lost his
    // merely because none is available.
    EXPECT_TRUE(isOffered("Hero4"));
    deck.scope.end();
}

}  // namespace
}  // namespace ravel
