/*
 * Teaches the player to fill the deck in two lessons, of which the one about heroes becomes due
 * only after the one about cards has been seen. Each lesson is a coroutine that explains, waits
 * for a tap and then waits for the player's move. It is marked as seen only after that move, so a
 * lesson that was broken off is due again. What has to remain on the screen after a coroutine ends
 * is handed to the tray's scope.
 */
#include "screens/deck/DeckLessons.h"

#include "model/heroes/HeroDataManager.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/state/GameData.h"
#include "ui/TrayLesson.h"

namespace ravel {
namespace {

constexpr const char* HELP_SELECT_CARDS = "HELP_SELECT_CARDS";
constexpr const char* HELP_SELECT_HERO = "HELP_SELECT_HERO";

}  // namespace

bool isCardLessonDue(Game& game, const CardTray& cards) {
    const bool canAddCard = cards.nextMove().has_value();
    return game.data.isShowHelp && !game.data.hasSeen(HELP_SELECT_CARDS) && canAddCard;
}

// Never true together with `isCardLessonDue`, because the two need opposite states of
// HELP_SELECT_CARDS. Both trays must still have a possible move.
bool isHeroLessonDue(Game& game, const CardTray& cards, const CardTray& heroes) {
    const bool canAddCard = cards.nextMove().has_value();
    const bool canAddHero = heroes.nextMove().has_value();
    return game.data.isShowHelp && game.data.hasSeen(HELP_SELECT_CARDS) &&
           !game.data.hasSeen(HELP_SELECT_HERO) && canAddCard && canAddHero;
}

Task teachCards(Game& game, Ref<CardTray> cards, Ref<Group> buttons, HelpElements& help) {
    // Ends with this coroutine, so cards lifted after the lesson aren't reported as a step of it.
    Scope listening(cards->scope);
    cards->lifted.connect(listening,
                          [&game](const TrayItem&) { game.analytics.progressEvent("sel_c_3"); });
    buttons->isVisible = false;
    game.analytics.progressEvent("sel_c_1");
    help.showKnight({.isLeft = false});
    // Kept by the tray's scope and not in a local variable, because it has to last after the
    // coroutine has ended, while the finger points at "start".
    cards->scope.keep(help.keepClear(cardsAndPlaces(cards)));
    help.showText(game.texts.getText("helpSelectHiMan"));
    co_await help.addClickBack();
    game.analytics.progressEvent("sel_c_2");
    help.showText(game.texts.getText("helpSelectDrop"));
    co_await showMove(game, cards, help);
    game.analytics.progressEvent("sel_c_4");
    game.data.markSeen(HELP_SELECT_CARDS);
    buttons->isVisible = true;
    for (const Ref<Node>& button : buttons->children()) {
        // On this visit the player can only start the battle or go back.
        button->isVisible = button->name == "start" || button->name == "back";
        cards->scope.tweenFrom(button, ms(500), {.scale = 0.1F, .alpha = 0},
                               {.ease = Ease::outBack});
    }
    cards->scope.keep(help.getFinger(liveRectOf(buttons->find("start"))));
    help.showKnight();
    help.showText(game.texts.getText("helpSelectReady"));
}

Task teachHeroes(Game& game, Ref<CardTray> heroes, HelpElements& help) {
    help.showKnight({.isLeft = false});
    // Unlike in `teachCards`, the token is local, so the effect ends together with the lesson.
    const Token clear = help.keepClear(cardsAndPlaces(heroes));
    help.showText(game.texts.getText("helpMoveHero"));
    co_await help.addClickBack();
    help.showText(game.texts.getText("helpSelectDropHero"));
    co_await showMove(game, heroes, help);
    game.data.markSeen(HELP_SELECT_HERO);
    help.hideKnight();
}

}  // namespace ravel
