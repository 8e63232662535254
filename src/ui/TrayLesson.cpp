/*
 * Guides the player through laying a card into a slot, with a speaking helper or with the hand
 * alone. teachTray chooses the lesson from what GameData remembers, and showMove repeats the
 * demonstration until the tray's count of laid-in cards rises. showMove looks at the tray again
 * after each wait, because the player can move cards meanwhile.
 */
#include "ui/TrayLesson.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/state/GameData.h"

namespace ravel {

std::vector<LiveRect> cardsAndPlaces(const Ref<CardTray>& tray) {
    // Both areas are functions, not fixed rectangles, so each call measures where the cards and
    // slots are at that moment.
    const auto cards = [tray] {
        Rect box;
        for (const Ref<TrayItem>& item : tray->items()) {
            if (!item->isOutOfStrip) box = box.united(item->view->contentBounds());
        }
        return box;
    };
    const auto places = [tray] {
        Rect box;
        for (const TraySlot& slot : tray->slots()) box = box.united(slot.view->contentBounds());
        return box;
    };
    return {cards, places};
}

std::function<Ref<Node>()> paleCopyMaker(Game& game, Ref<TrayItem> item) {
    return [&game, item = std::move(item)] {
        const Ref<Node> view = trayView(game, item->what);
        view->name.clear();
        view->alpha = 0.6F;
        return view;
    };
}

Task showMove(Game& game, Ref<CardTray> tray, HelpElements& help, FindMove findMove,
              LiveRect elsewhere) {
    const auto find = [&tray = *tray, findMove] { return (tray.*findMove)(); };
    // Compares with the count at the start, so cards that were laid in earlier don't end the
    // demonstration.
    const auto isLaidIn = [&tray = *tray, before = tray->laidInCount()] {
        return tray.laidInCount() > before;
    };
    while (true) {
        co_await until([&] { return !tray->isHolding(); });
        if (isLaidIn()) co_return;
        const auto move = find();
        if (!move) {
            if (!elsewhere || elsewhere().isEmpty()) co_return;
            // The finger is shown until this token is destroyed, which happens at `continue`, when
            // a move has become possible or `elsewhere` is gone.
            const Token hand = help.getFinger(elsewhere);
            co_await until([&] { return find() || elsewhere().isEmpty(); });
            continue;
        }
        tray->lookAt(*move->item);
        // Ends the current demonstration, not the task: the loop then waits until the player lets
        // go, and either finishes or shows the move that is next by then. The number of items is
        // captured anew in each round.
        const auto isOver = [&, count = tray->items().size()] {
            return tray->isHolding() || find() != move ||
                   tray->items().size() != count;  // new items may push the shown one out of view
        };
        co_await help.dragDemo(liveRectOf(move->item->view),
                               move->slot ? liveRectOf(move->slot) : LiveRect{}, isOver,
                               paleCopyMaker(game, move->item));
    }
}

Task teachTray(Window& room, Ref<CardTray> tray, HelpElements& help, TrayLesson lesson) {
    Game& game = room.game;
    // Without a possible move nothing is marked as seen, so the lesson can still run at a later
    // visit.
    if (!game.data.isShowHelp || game.data.hasSeen(lesson.silent) || !(*tray.*lesson.findMove)())
        co_return;
    if (game.data.hasSeen(lesson.spoken)) {
        co_await ms(500);
        if (tray->laidInCount() == 0)
            co_await showMove(game, tray, help, lesson.findMove, lesson.elsewhere);
        // showMove also ends when no move is left. The lesson then stays unseen and comes again.
        if (tray->laidInCount() > 0) game.data.markSeen(lesson.silent);
        co_return;
    }
    // Ends with this coroutine at the latest, because the listener refers to its parameters.
    Scope listening(tray->scope);
    tray->lifted.connect(listening,
                         [&](const TrayItem&) { game.analytics.progressEvent(lesson.steps[1]); });
    game.analytics.progressEvent(lesson.steps[0]);
    {
        // Waits until the cards have stopped sliding in, because they would push the helper aside.
        const Token still = help.addBackRect();
        co_await ms(1000);
    }
    const Token clear = help.keepClear(cardsAndPlaces(tray));
    help.showKnight({.isLeft = false});
    help.showText(game.texts.getText(lesson.hello));
    co_await help.addClickBack();
    help.showText(game.texts.getText(lesson.task));
    co_await showMove(game, tray, help, lesson.findMove, lesson.elsewhere);
    game.analytics.progressEvent(lesson.steps[2]);
    // Hides the note on the empty strip, which the praise would partly cover. The room closes soon.
    tray->setActive(false);
    help.showText(game.texts.getText(lesson.praise));
    co_await help.addClickBack();
    // Marked only after the last tap, so a player who leaves earlier gets the spoken lesson again.
    game.data.markSeen(lesson.spoken);
    game.analytics.progressEvent(lesson.steps[3]);
    help.hideKnight();
    room.close();
}

}  // namespace ravel
