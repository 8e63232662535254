#include "ui/TrayLesson.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// All places for cards, with what stands between them and tells what the cards change.
Rect standOf(CardTray& tray) {
    Rect stand;
    for (const TraySlot& slot : tray.slots()) stand = stand.united(slot.view->contentBounds());
    return stand;
}

/// Whoever taps the way out of a room that closes by itself doesn't mean what lies beneath.
void catchLateTaps(Game& game) {
    const auto veil = game.screenScope.own(game.stage.add<TouchArea>());
    veil->swallowTouches();
    game.screenScope.after(ms(1200), [veil] { veil->removeSelf(); });
}

}  // namespace

std::function<Ref<Node>()> shadowOf(Game& game, Ref<TrayItem> item) {
    return [&game, item = std::move(item)] {
        const Ref<Node> view = trayView(game, item->what);
        view->name.clear();
        view->alpha = 0.6F;
        return view;
    };
}

Task showMove(Game& game, Ref<CardTray> tray, HelpElements& help) {
    bool isTaken = false;
    bool isLaidIn = false;
    Scope listening(tray->scope);
    tray->lifted.connect(listening, [&](const TrayItem&) { isTaken = true; });
    tray->returned.connect(listening, [&](const TrayItem&) { isTaken = false; });
    tray->laidIn.connect(listening, [&](const TrayItem&, const TraySlot&) { isLaidIn = true; });
    if (!tray->nextMove()) co_return;
    while (!isLaidIn) {
        const auto move = tray->nextMove();
        if (!move) {  // another hero was chosen, who can wear none of it
            co_await until([&] { return isLaidIn || tray->nextMove(); });
            continue;
        }
        const auto isOver = [&] {
            return isTaken || isLaidIn || move->slot->isRemoved() || move->item->view->isRemoved();
        };
        co_await help.dragDemo(spotOf(move->item->view), spotOf(move->slot), isOver,
                               shadowOf(game, move->item));
        co_await until([&] { return !isTaken || isLaidIn; });
    }
}

Task teachTray(Game& game, Ref<CardTray> tray, HelpElements& help, TrayLesson lesson,
               Callback close) {
    if (!game.data.isShowHelp || game.data.isHelpShown(lesson.silent) || !tray->nextMove())
        co_return;
    if (game.data.isHelpShown(lesson.spoken)) {
        co_await ms(500);
        co_await showMove(game, tray, help);
        game.data.setHelpShown(lesson.silent);
        co_return;
    }
    Scope listening(tray->scope);
    tray->lifted.connect(listening,
                         [&](const TrayItem&) { game.analytics.progressEvent(lesson.steps[1]); });
    game.analytics.progressEvent(lesson.steps[0]);
    help.showKnight({.isLeft = false});
    help.showText(game.texts.getText(lesson.hello));
    const Token stand = help.keepClear({[tray] { return standOf(*tray); }});
    {
        const Token clear = help.keepClear({spotOf(tray->nextMove()->item->view)});
        co_await help.addClickBack();
    }
    help.showText(game.texts.getText(lesson.task));
    co_await showMove(game, tray, help);
    game.analytics.progressEvent(lesson.steps[2]);
    help.showText(game.texts.getText(lesson.praise));
    co_await help.addClickBack();
    game.data.setHelpShown(lesson.spoken);
    game.analytics.progressEvent(lesson.steps[3]);
    help.hideKnight();
    catchLateTaps(game);
    close();
}

}  // namespace ravel
