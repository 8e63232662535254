// The windows of cards and workshops.
#include "backstage/tour/WordedWindows.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/cards/AdsSlot.h"
#include "screens/cards/BuyCardsMenu.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/CardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/ChestInfoMenu.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/cards/KazanovaMenu.h"
#include "screens/cards/SelectOne.h"

namespace ravel {
namespace {

using Cases = WordedWindow::Cases;

/// All cards that have an information window.
Cases cardNames(Game& game) {
    Cases names;
    // These names come back as caseName in cardInfo() and cardHelp(), which use the definition
    // found without a check, so every card listed here needs a definition.
    for (const Card& card : game.cardTypes.getAllCards()) names.push_back(card.name);
    return names;
}

/// The card at its highest level, which has the longest description.
Ref<Node> cardInfo(Showing& s) {
    const CardDefinition& card = *s.game.cardDefinitions.find(s.caseName);
    return s.add<CardInfoMenu>(s.game, Card{card.name, card.cardType, card.maxLevel});
}

// The help is a plain group and not a window, so it is put on the stage and centred by hand. The
// scope owns it and removes it after the case.
Ref<Node> cardHelp(Showing& s) {
    const CardDefinition& card = *s.game.cardDefinitions.find(s.caseName);
    const Ref<Group> help = s.scope.own(getCardHelp(s.game, {card.name, card.cardType}));
    s.game.stage.insert(help);
    help->setPosition(SCREEN_CENTRE);
    return help;
}

/// The chests of the event's last zone, which have the longest lists.
const Combo& eventChests(Game& game) {
    // Returns a reference into the level's data, not a copy. The event must have at least one
    // zone, since back() needs an element.
    return game.levels.getLevelDataFile("timeEvent1").as<node::TimeEvent>().events.back().combo;
}

Ref<Node> chestInfo(Showing& s) {
    // The case is the chest's key written as text: chests() turns 10 into "10", and this line
    // turns it back.
    return s.add<ChestInfoMenu>(s.game, eventChests(s.game).at(std::stoi(s.caseName)));
}

Cases chests(Game& game) {
    Cases wins;
    for (const auto& [count, chest] : eventChests(game)) wins.push_back(std::to_string(count));
    return wins;
}

/// The prize ladder after its first step.
Ref<Node> ladder(Showing& s) {
    s.game.levels.addLevel("kazanova1");
    const NodeData& place = s.game.levels.getLevelDataFile("kazanova1");
    // The step is climbed before the window is created, so the window opens on a ladder already in
    // progress.
    climbLadder(s.game, place);
    return s.add<KazanovaMenu>(s.game, place);
}

Ref<Node> cardShop(Showing& s) {
    s.game.levels.addLevel("cardsShop1");
    // Both records are set up before the shop is created, so that it is built from this state of
    // the map.
    s.game.levels.addLevel("level6")->progress = 1;
    return s.add<BuyCardsMenu>(s.game, s.game.levels.getLevelDataFile("cardsShop1"));
}

// The "card" and "card-help" entries share one list of cases, so each card is shown in both forms.
// Entries without a list don't read caseName.
const WordedWindows CARDS{
    WordedWindows::Over::Map,
    {
        {"album", openWindow<CardsMenu>},
        {"swap", openWindow<ChangeMenu>},
        {"forge",
         [](Showing& s) { return s.add<ForgeMenu>(s.game, *s.game.levels.addLevel("forge1")); }},
        {"pick-one",
         [](Showing& s) {
             // The callback does nothing, because the window is opened only for its texts and no
             // choice is made.
             return s.add<SelectOne>(s.game, Deck{"Knight", "G50"}, [](const auto&) {});
         }},
        {"chest-contents", chestInfo, chests},
        {"ladder", ladder},
        {"card-shop", cardShop},
        {"slot-machine",
         [](Showing& s) { return s.add<AdsSlot>(s.game, *s.game.levels.addLevel("adsSlot1")); }},
        {"card", cardInfo, cardNames},
        {"card-help", cardHelp, cardNames},
    }};

}  // namespace
}  // namespace ravel
