// The windows of cards and workshops.
#include "backstage/tour/WordedWindows.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/CardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/ForgeMenu.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

using Cases = WordedWindow::Cases;

/// All that can be told about.
Cases cardNames(Game& game) {
    Cases names;
    for (const Card& card : game.cardTypes.getAllCards()) names.push_back(card.name);
    return names;
}

/// At its highest level, where it has the most to tell.
Ref<Node> cardInfo(Showing& s) {
    const CardDefinition& card = *s.game.cardDefinitions.find(s.which);
    return s.add<CardInfoMenu>(s.game, Card{card.name, card.cardType, card.maxLevel});
}

Ref<Node> cardHelp(Showing& s) {
    const CardDefinition& card = *s.game.cardDefinitions.find(s.which);
    const Ref<Group> help = s.scope.own(getCardHelp(s.game, {card.name, card.cardType}));
    s.game.stage.insert(help);
    help->setPosition(SCREEN_CENTRE);
    return help;
}

const WordedWindows CARDS{
    WordedWindows::Over::Map,
    {
        {"album", plain<CardsMenu>},
        {"swap", plain<ChangeMenu>},
        {"forge",
         [](Showing& s) { return s.add<ForgeMenu>(s.game, *s.game.levels.addLevel("forge1")); }},
        {"card", cardInfo, cardNames},
        {"card-help", cardHelp, cardNames},
    }};

}  // namespace
}  // namespace ravel
