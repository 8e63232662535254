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
constexpr const char* HELP_SWAP_CARDS = "HELP_SWAP_CARDS";
/// Where the buttons are at other times, so that no card is covered.
constexpr Vec2 ABOVE_SHELF{GW / 2, 520};
constexpr Vec2 OVER_TITLE{GW / 2, 450};

/// Something that waits on the shelf.
Ref<TrayItem> spareCard(const CardTray& cards) {
    const auto isSpare = [](const Ref<TrayItem>& item) { return !item->isLocked && !item->isFree; };
    const auto spare = std::ranges::find_if(cards.items(), isSpare);
    return spare == cards.items().end() ? nullptr : *spare;
}

}  // namespace

bool isCardLessonDue(Game& game, const CardTray& cards) {
    return !game.data.isHelpShown(HELP_SELECT_CARDS) && game.data.isShowHelp &&
           cards.nextMove().has_value();
}

bool isHeroLessonDue(Game& game, const CardTray& cards, const CardTray& heroes) {
    return game.data.isHelpShown(HELP_SELECT_CARDS) && !game.data.isHelpShown(HELP_SELECT_HERO) &&
           game.data.isShowHelp && cards.nextMove() && heroes.nextMove();
}

bool isSwapLessonDue(Game& game, const CardTray& cards) {
    return !game.data.isHelpShown(HELP_SWAP_CARDS) && game.data.isShowHelp && !cards.nextMove() &&
           spareCard(cards);
}

Task teachCards(Game& game, Ref<CardTray> cards, Ref<Group> buttons, HelpElements& help) {
    Scope listening(cards->scope);
    cards->lifted.connect(listening,
                          [&game](const TrayItem&) { game.analytics.progressEvent("sel_c_3"); });
    buttons->isVisible = false;
    game.analytics.progressEvent("sel_c_1");
    help.showKnight({.isLeft = false});
    help.showText(game.texts.getText("helpSelectHiMan"), ABOVE_SHELF);
    co_await help.addClickBack();
    game.analytics.progressEvent("sel_c_2");
    help.showText(game.texts.getText("helpSelectDrop"), ABOVE_SHELF);
    co_await showMove(game, cards, help);
    game.analytics.progressEvent("sel_c_4");
    game.data.setHelpShown(HELP_SELECT_CARDS);
    buttons->isVisible = true;
    for (const Ref<Node>& button : buttons->children()) {
        // Into the battle or back, and nowhere else on this visit.
        button->isVisible = button->name == "start" || button->name == "back";
        cards->scope.tweenFrom(button, ms(500), {.scale = 0.1F, .alpha = 0},
                               {.ease = Ease::outBack});
    }
    cards->scope.keep(help.getFinger(spotOf(buttons->find("start"))));
    cards->scope.keep(help.keepClear(cardsAndPlaces(cards)));
    help.showKnight();
    help.showText(game.texts.getText("helpSelectReady"), ABOVE_SHELF);
}

Task teachHeroes(Game& game, Ref<CardTray> heroes, HelpElements& help) {
    help.showKnight({.isLeft = false});
    help.showText(game.texts.getText("helpMoveHero"));
    co_await help.addClickBack();
    help.showText(game.texts.getText("helpSelectDropHero"));
    co_await showMove(game, heroes, help);
    game.data.setHelpShown(HELP_SELECT_HERO);
    help.hideKnight();
}

Task teachSwap(Game& game, Ref<CardTray> cards, HelpElements& help) {
    constexpr Duration PATIENCE = ms(8000);
    game.data.setHelpShown(HELP_SWAP_CARDS);
    bool isOver = false;
    Scope watching(cards->scope);
    cards->lifted.connect(watching, [&isOver](const TrayItem&) { isOver = true; });
    watching.after(PATIENCE, [&isOver] { isOver = true; });
    const Ref<TrayItem> spare = spareCard(*cards);
    help.showKnight({.isLeft = false});
    help.showText(game.texts.getText("helpSelectSwap"), OVER_TITLE);
    co_await help.dragDemo(
        spotOf(spare->view), spotOf(cards->slots().front().view), [&isOver] { return isOver; },
        shadowOf(game, spare));
    help.hideKnight();
}

}  // namespace ravel
