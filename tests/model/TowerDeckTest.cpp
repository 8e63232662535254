/*
 * Fits a tower deck to the rules of the next battle and lists the towers that could be chosen
 * beside it. The fixture first empties both the collection and the deck, so a test sees no cards
 * but those it adds.
 */
#include <gmock/gmock.h>

#include "model/cards/CardManager.h"
#include "model/levels/LevelRules.h"
#include "model/map/TowerDeck.h"
#include "services/constants/UnitType.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;

struct TowerDeck : testing::Test {
    TowerDeck() {
        // The loop walks a copy, because removeThisCard changes the collection meanwhile.
        for (const Card& card : std::vector(game.cards.cards())) game.cards.removeThisCard(card);
        game.cards.setTowerCards({});
    }
    void own(const Card& card, bool isInDeck = false) {
        game.cards.addNewCard(card);
        if (isInDeck) game.cards.addTowerCard(card);
    }

    TestGame game;
    LevelRules rules;
};

TEST_F(TowerDeck, IsAdaptedToTheRulesOfTheNextBattle) {
    // Of five deck entries, Knight comes back at level 2, Ninja is not owned, Healer is barred by
    // the rules, Elf stays, and Shaman is one too many for two places.
    game.cards.addTowerCard({"Knight"});  // the player has merged it into one of level 2
    own({"Knight", CardKind::Defender, 2});
    game.cards.addTowerCard({"Ninja"});  // the player no longer has it
    own({"Healer"}, true);
    own({"Elf"}, true);
    own({"Shaman"}, true);  // a new player's deck has only two places
    rules.notUsedCards = {"Healer"};

    fitDeck(game, rules);
    EXPECT_THAT(game.cards.towerTypes(),
                ElementsAre(Card{"Knight", CardKind::Defender, 2}, Card{"Elf"}));
}

TEST_F(TowerDeck, OtherAllowedTowersAreListedOnceAtTheirBestLevel) {
    own({"Knight"}, true);
    own({"Elf"});
    own({"Healer", CardKind::Defender, 2});
    own({"Ninja"});
    own({"Elf", CardKind::Defender, 3});
    own({"Healer"});
    rules.notUsedTowersTypes = {UnitType::MAGE};
    // Knight is missing because it is in the deck already; Elf and Healer are owned twice and
    // appear at levels 3 and 2.
    EXPECT_THAT(cardsBesideDeck(game, rules),
                ElementsAre(Card{"Ninja"}, Card{"Elf", CardKind::Defender, 3},
                            Card{"Healer", CardKind::Defender, 2}));
}

}  // namespace
}  // namespace ravel
