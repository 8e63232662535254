// Taps at random in every window where cards are moved, exchanged or won, and ends the program at
// random moments. No card and no gem may get lost or be doubled.
#include "backstage/monkey/Thumbs.h"
#include "engine/Device.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/PrizeLadder.h"
#include "screens/cards/AdsSlot.h"
#include "screens/cards/BuyCardsMenu.h"
#include "screens/cards/CardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/cards/KazanovaMenu.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "services/analytics/Analytics.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/Films.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// Decides what check demands after each frame, from the strictest to the loosest rule.
enum class Trade {
    Show,    ///< cards are only shown
    None,    ///< cards only change their places
    Equal,   ///< cards are exchanged for others of the same worth
    Bounty,  ///< cards are won or bought there
};

/// A new room for cards needs a line in this table, and nothing else.
struct Workshop {
    // Also the key under which the test remembers that cards have come from here, so it has to be
    // unique.
    const char* name;
    Trade trade;
    std::function<void(Game&, Scope& visit)> open;
};

// The visit owns the window, so that ending the visit ends the window too.
template <class W>
void openWindow(Game& game, Scope& visit) {
    visit.own(game.stage.add<W>(game));
}

template <class W>
auto openPlace(const char* place) {
    // Keeps only the pointer to the name, which must therefore outlive the table, as a literal
    // does.
    return [place](Game& game, Scope& visit) {
        visit.own(game.stage.add<W>(game, game.levels.getLevelDataFile(place)));
    };
}

void openForge(Game& game, Scope& visit) {
    visit.own(game.stage.add<ForgeMenu>(game, *game.levels.getLevelData("forge1")));
}

void openDeck(Game& game, Scope& visit) {
    game.nextBattle = std::make_shared<BattlePlan>(game.levelDefinitions.planOf("level5"));
    const auto screen = std::make_shared<SelectCardsMenu>(game, game.stage);
    // The screen is handed to the visit as a whole instead of as a node of the stage. The visit
    // keeps it alive and ends its scope when it ends itself.
    visit.keep(screen);
    visit.onEnd([screen] { screen->scope.end(); });
}

// Visited in turn. With nine rows, the first 60 visits bring each workshop six or seven.
const std::array WORKSHOPS{
    Workshop{"album", Trade::Show, openWindow<CardsMenu>},
    Workshop{"forge", Trade::Equal, openForge},
    Workshop{"swap stall", Trade::Equal, openWindow<ChangeMenu>},
    Workshop{"deck", Trade::None, openDeck},
    Workshop{"equipment", Trade::None,
             [](Game& game, Scope& visit) {
                 visit.own(HeroItemsMenu::open(game, "Hero1").shared_from_this());
             }},
    Workshop{"training", Trade::None, openWindow<UnitItemsMenu>},
    Workshop{"ladder", Trade::Bounty, openPlace<KazanovaMenu>("kazanova1")},
    Workshop{"card shop", Trade::Bounty, openPlace<BuyCardsMenu>("cardsShop1")},
    Workshop{"slot machine", Trade::Bounty,
             [](Game& game, Scope& visit) {
                 visit.own(game.stage.add<AdsSlot>(game, *game.levels.getLevelData("adsSlot1")));
             }},
};

/// Everything that must not get lost.
struct Stock {
    // Name and level of each card, those lying in forges included, or a card put into a forge
    // would seem lost. Sorting makes the order of the cards irrelevant.
    std::vector<std::string> cards;
    std::size_t unusedCards = 0;  ///< number of cards that aren't in the deck
    // Lets an exchange be checked although the cards themselves differ before and after it.
    int worth = 0;                ///< measured in cards of level 1
    int gems = 0;

    explicit Stock(const Game& game)
        : unusedCards(game.cards.cards().size() - game.cards.towerTypes().size()),
          worth(game.cards.getCardProgress()),
          gems(game.data.gems()) {
        const auto add = [this](const std::vector<Card>& more) {
            for (const Card& card : more) cards.push_back(card.name + std::to_string(card.level));
        };
        add(game.cards.getMyCards());
        add(game.levels.cardsInForges());
        std::ranges::sort(cards);
    }
    friend bool operator==(const Stock&, const Stock&) = default;
};

// The fixture is itself the analytics of its game, so that it hears of each gem the game reports.
struct Workshops : testing::Test, Analytics {
    Workshops() {
        start();
        for (const CardKind kind :
             {CardKind::Defender, CardKind::Item, CardKind::Grade, CardKind::Magic}) {
            for (const Card& card : game->cardTypes.getAllCards()) {
                // About one card in nine is taken, and then two to five times, so that there are
                // equal cards to exchange.
                if (card.type != kind || dice.integer(1, 9) > 1) continue;
                for (int copy = dice.integer(2, 5); copy > 0; --copy) game->cards.addNewCard(card);
                game->cards.setKnown(card.name);
            }
        }
        for (const char* hero : {"Hero2", "Hero4"}) game->heroes.addHeroByName(hero);
        for (const char* place : {"level2", "level3", "level4", "level5", "level6", "level8",
                                  "forge1", "kazanova1", "cardsShop1", "adsSlot1"})
            game->levels.addLevel(place)->progress = 3;
        makeLadderFast(*game, game->levels.getLevelDataFile("kazanova1"));
        game->observer.dispatchEvent(ADD_GEM, 2000);
        // The gift was reported as income, but it belongs to the stock from which the test starts.
        gemIncome = 0;
        // A restart before the next save must find this stock in the files.
        game->saves.save();
    }

    /// Starts the game, or restarts it with what its files contain.
    void start() {
        // The visit goes before the game whose scope it lives in, and the old game goes before a
        // new one reads the same folder.
        visit.reset();
        game.reset();
        Platform platform = testPlatform(documents.path);
        platform.providers.ads = &films;
        platform.providers.analytics = this;
        device.facts.isAndroid = true;
        platform.device = &device;
        // Counts saves by the exact text of their log line, then passes each line on to the former
        // sink. Should that text change, the stored stock would never be renewed and restarts
        // would seem to lose things.
        platform.logSink = [this, sink = platform.logSink](Log::Level level,
                                                           const std::string& text) {
            saves += static_cast<int>(text == "SAVE GAME");
            sink(level, text);
        };
        game = std::make_unique<TestGame>(std::move(platform));
        game->saves.init();
        game->data.isShowHelp = false;
        thumbs.forget();
    }

    /// The game reports every gem that is gained or spent to the analytics.
    void take(Report report) override {
        // Reports of other kinds don't touch the gems. One of 30 whose id begins with "Sink"
        // counts as -30.
        if (report.kind == Report::Kind::Resource)
            gemIncome += static_cast<int>(*report.value) * (report.id.starts_with("Sink") ? -1 : 1);
    }

    // Where cards are only shown, even the number outside the deck must stay. Where they change
    // places, that number may differ but the cards may not. An exchange may change the cards but
    // not their worth, and only a bounty may raise the worth.
    void check(const Stock& before, const Stock& now, Trade trade) const {
        if (trade == Trade::Show) {
            EXPECT_EQ(now.unusedCards, before.unusedCards);
        }
        if (trade == Trade::Show || trade == Trade::None) {
            EXPECT_EQ(now.cards, before.cards);
        }
        if (trade == Trade::Bounty) {
            EXPECT_GE(now.worth, before.worth);
        } else {
            EXPECT_EQ(now.worth, before.worth);
        }
        // Holds for all trades, and exactly: going from 100 gems to 70 needs a reported income of
        // -30.
        EXPECT_EQ(now.gems - before.gems, gemIncome);
    }

    // The fixed seed starts each run with the same sequence of numbers.
    Random dice{7};
    Thumbs thumbs{dice};
    TempFolder documents;
    Films films;
    Device device;
    std::unique_ptr<TestGame> game;
    // Declared after the game, so that it is destroyed first.
    std::optional<Scope> visit;
    int gemIncome = 0;
    int saves = 0;
    std::set<std::string> used;  // names of workshops from which cards have come
};

// Each round opens a workshop, taps at random for 20 to 300 frames and compares the stock after
// each frame with the one before. Then the program either ends abruptly and must come back with
// what was last saved, or the visit is closed in an orderly way.
TEST_F(Workshops, NeverLoseOrDoubleACardOrAGem) {
    constexpr int VISITS = 60;
    // Some workshops need luck and therefore more visits: a forge takes only pairs of cards.
    const auto isIdle = [this](const Workshop& workshop) {
        // Cards never come from a workshop that only shows them, so it would stay idle for ever
        // and use up all the visits.
        return workshop.trade != Trade::Show && !used.contains(workshop.name);
    };
    const auto hasMoreVisits = [&](int visits) {
        // After the first 60, rounds go on only while a workshop is still idle, and 3000 is the
        // limit.
        return visits < VISITS || (visits < 3000 && std::ranges::any_of(WORKSHOPS, isIdle));
    };
    Stock stored(*game);
    // Takes the stock as the saved one if the game has saved since the last call. It has to run
    // before the stock can change again, or the copy would differ from the files.
    const auto noteSave = [&] {
        if (saves > 0) stored = Stock(*game);
        saves = 0;
    };
    for (int number = 0; hasMoreVisits(number) && !HasFailure(); ++number) {
        const Workshop& workshop = WORKSHOPS[number % WORKSHOPS.size()];
        if (number >= VISITS && !isIdle(workshop)) continue;
        SCOPED_TRACE(workshop.name + (" " + std::to_string(number)));
        visit.emplace(game->scope);
        workshop.open(*game, *visit);
        Stock before(*game);
        // Opening the workshop may have saved already.
        noteSave();
        for (int frame = dice.integer(20, 300); frame > 0 && !HasFailure(); --frame) {
            // Income is counted for each frame alone, to match the two stocks that are compared.
            gemIncome = 0;
            // A tap may have closed the last window; without a new one the remaining frames would
            // test nothing.
            if (game->stage.children().empty()) workshop.open(*game, *visit);
            thumbs.play(*game);
            game->frame();
            const Stock now(*game);
            check(before, now, workshop.trade);
            // Catches a swap of one card for another, which leaves the number as it was.
            const bool isExchanged =
                now.unusedCards == before.unusedCards && now.cards != before.cards;
            if (now.unusedCards > before.unusedCards || isExchanged) used.insert(workshop.name);
            noteSave();
            before = now;
        }
        if (dice.integer(1, 2) == 1) {
            start();
            // Nothing is saved on purpose before the restart, so changes since the last save may
            // be gone, but nothing else.
            EXPECT_EQ(Stock(*game), stored) << "after a restart";
            // Saves made while loading must not be taken for saves of the next visit.
            saves = 0;
        } else {
            visit.reset();
            // Goes through a copy, because removing a window changes the list of children.
            for (const Ref<Node>& window : std::vector(game->stage.children()))
                window->removeSelf();
            // Closing may save as well, and a later restart is compared with that state.
            noteSave();
            game->calendar.advance(dice.integer(0, 1) * DAY);
        }
    }
    // Fails if a workshop used up its visits without giving a card, for then its rules were hardly
    // tested.
    for (const Workshop& workshop : WORKSHOPS) EXPECT_FALSE(isIdle(workshop)) << workshop.name;
}

}  // namespace
}  // namespace ravel
