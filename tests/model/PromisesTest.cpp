// Whatever is won is of use to a new player, who has nobody but the first hero. The numbers may
// change, but not this promise. Gear for others may stand in any list that is drawn from: it comes
// up for whoever has the hero.
#include <set>

#include "model/Draws.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct Promises : testing::Test {
    Promises() {
        for (const NodeData& place : game.levels.definitions.all()) addPrizes(place);
    }

    void addPrizes(const std::vector<Prizes>& steps) {
        for (const Prizes& step : steps) {
            for (const Prize& prize : step) prizes.push_back({prize, 1});
        }
    }
    void addPrizes(const Combo& combo) {
        for (const auto& [wins, chest] : combo) {
            for (const Odds& odds : chest.cards) {
                for (const RarityShare& share : odds)
                    prizes.push_back({game.cardTypes.getDeck(share.rarity), 1});
            }
        }
    }
    void addPrizes(const NodeData& place) {
        addPrizes(place.win);
        if (const auto* level = std::get_if<node::Level>(&place.settings)) {
            for (const auto& mode : level->mods) addPrizes({mode.win});
        } else if (const auto* island = std::get_if<node::Island>(&place.settings)) {
            addPrizes(island->combo);
        } else if (const auto* gate = std::get_if<node::TimeEvent>(&place.settings)) {
            for (const auto& zone : gate->events) {
                addPrizes(zone.combo);
                prizes.insert(prizes.end(), zone.win.begin(), zone.win.end());
            }
        } else if (const auto* tournament = std::get_if<node::Tournament>(&place.settings)) {
            for (const auto& league : tournament->win) addPrizes(league);
        } else if (const auto* chest = std::get_if<node::AdsChest>(&place.settings)) {
            for (const std::string& card : chest->firstWin) prizes.push_back({{card}, 1});
        } else if (const auto* ladder = std::get_if<node::Ladder>(&place.settings)) {
            addPrizes(ladder->helpWin);
            for (const auto* choices : {&ladder->mainPrize, &ladder->helpMainPrize}) {
                for (const auto& [step, choice] : *choices) prizes.push_back(choice);
            }
        }
    }

    /// So many that he can use, and no energy: that is lost on whoever has all of it.
    void expectWelcome(const Deck& names, int count) const {
        const auto isEnergy = [this](const std::string& name) {
            const CardRecord record = game.cardTypes.getCardByName(name);
            const auto* thing = std::get_if<ThingCard>(&record);
            return thing && thing->name == Currency::THING_ENERGY;
        };
        EXPECT_TRUE(std::ranges::none_of(names, isEnergy)) << testing::PrintToString(names);
        EXPECT_GE(std::ranges::count_if(
                      names, [this](const std::string& name) { return isOfUse(game, name); }),
                  count)
            << testing::PrintToString(names);
    }

    TestGame game;
    /// All that the map pays: of how many names how many are given, or may be chosen from.
    std::vector<PrizeChoice> prizes;
};

TEST_F(Promises, PrizesSuitWhoeverIsThereFromTheStart) {
    for (const auto& [cards, count] : prizes) expectWelcome(cards, count);
}

/// Packs, quests and the outpost draw from them.
TEST_F(Promises, EveryDeckHasSomethingForHim) {
    const Record file = Record::load(game.folders.data + "/cards/decks.json");
    for (const char* kind : {"decks", "rarityDecks"}) {
        for (const auto& [deck, contents] : file[kind].members())
            expectWelcome(game.cardTypes.getDeck(deck), 1);
    }
}

TEST_F(Promises, EveryCardOfTheAlbumCanBeWon) {
    std::set<std::string> won;
    for (const auto& [cards, count] : prizes) won.insert(cards.begin(), cards.end());
    for (const Card& card : game.cardTypes.getAllCards())
        EXPECT_TRUE(won.contains(card.name)) << card.name;
}

}  // namespace
}  // namespace ravel
