/*
 * Takes a game without a server from loading its save to the first screen, in one coroutine. The
 * order matters: the save is loaded before its data is used, and the question for consent reads
 * the number of earlier starts before the present one is counted. A shortcut skips both consent
 * and counting, and test mode skips the services and the network. The helpers for late payments
 * and for reporting a first start also serve `SignIn`, which has its own sequence.
 */
#include "app/Starter.h"

#include <set>

#include "engine/Device.h"
#include "model/SplitSetter.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/shop/Orders.h"
#include "screens/desktop/Banners.h"
#include "screens/settings/Policy.h"
#include "services/Debuger.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/online/CloudManager.h"
#include "services/outside/GamesService.h"
#include "services/outside/Notifications.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Attention.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Duration REMINDER_PAUSE = ms(5 * 60'000);

// If the disk is full, every save fails. The player is only reminded from time to time, and can go
// on playing.
Task tellOfTrouble(Game& game, std::shared_ptr<std::set<LoadSave::Trouble>> told,
                   LoadSave::Trouble trouble) {
    // The set holds each trouble whose message is waiting, on show or in its pause. A repeated
    // report finds its trouble there and ends, while a different trouble gets a message of its
    // own. After the pause the trouble is erased, so the next failed save can speak again.
    const bool isNew = told->insert(trouble).second;
    if (!isNew) co_return;
    co_await until([&game] { return !game.data.isGame && isPlayerFree(game); });
    // Only for NotWritten does the player need to know the folder. For other troubles the text is
    // filled with the support's address.
    const bool isFolderNamed = trouble == LoadSave::Trouble::NotWritten;
    const std::string text =
        game.texts.getText(LoadSave::textOf(trouble),
                           {isFolderNamed ? game.folders.documents : game.settings.supportAddress});
    // Lives in the coroutine's frame, so the lambda may refer to it while the coroutine waits.
    const Alert alert{.title = {}, .text = text};
    co_await Wait([&game, &alert](Scope& waiting, const Callback& done) {
        game.phone.showAlert(waiting, alert, [done](int) { done(); });
    });
    co_await REMINDER_PAUSE;
    told->erase(trouble);
}

void tellOfSaveTroubles(Game& game) {
    // Shared by the listener and the tasks it starts, so the set lasts as long as one of them
    // needs it.
    const auto told = std::make_shared<std::set<LoadSave::Trouble>>();
    game.saves.troubled.connect(game.scope, [&game, told](LoadSave::Trouble trouble) {
        game.scope.start(tellOfTrouble(game, told, trouble));
    });
}

void loadGame(Game& game) {
    game.debuger.showText("initStart 1");
    game.debuger.showText("ui,language " + game.device.facts.language);
    game.debuger.showText("locale,language " + game.device.facts.language);
    game.saves.init();
    tellOfSaveTroubles(game);
    game.analytics.init(game.scope, game.cloud);
    game.debuger.showText("START OK");
    game.splitTests.apply(game.data.data);
    game.debuger.showText("SplitSetter new");
}

/// Players in the test group GDPR_3 aren't asked before their third start.
bool isTimeToAskForConsent(const GameData& data) {
    // `countStart` raises the number only later in the same start, so 2 means that two earlier
    // starts were counted.
    return !data.isMarked("GDPR_TEST", "GDPR_3") || data.sessionNum == 2;
}

// Goes on only when the player has agreed. The consent is saved before `done` is called, so the
// start doesn't continue with an answer that hasn't been handed to the save.
Wait askForConsent(Game& game) {
    return Wait([&game](Scope&, const Callback& done) {
        game.debuger.showText("Policy START");
        game.analytics.sendDesignEvent(DataSender::START_GAME, "4_GDPR_S");
        game.stage.add<Policy>(game, [&game, done] {
            game.analytics.sendDesignEvent(DataSender::START_GAME, "5_GDPR_OK");
            game.debuger.showText("Policy DONE");
            game.data.isPolicyOk = true;
            game.saves.save();
            game.debuger.showText("Policy DONE saved");
            done();
        });
    });
}

void countStart(Game& game) {
    // At the largest int the count stays as it is, since adding 1 would overflow, which is
    // undefined for a signed number.
    const bool isCountable = game.data.sessionNum < std::numeric_limits<int>::max();
    if (isCountable) ++game.data.sessionNum;
    game.saves.save();
    // Comes after the counting, because `reportFirstStart` expects a number that includes the
    // present start.
    reportFirstStart(game, "6_STRT");
    game.debuger.showText("doStart saved");
}

void startServices(Game& game) {
    if (!game.data.gamesAccountId.empty()) game.gamesService.login(game.scope);
    game.debuger.showText("starter new 3");
    game.notifications.init();
    Device& device = game.device;
    // On other platforms nothing more is to be done. On Android the device is kept awake from here
    // on, except while the game is suspended or once it exits.
    if (!device.facts.isAndroid) return;
    device.keepAwake(true);
    device.resumed.connect(game.scope, [&device] { device.keepAwake(true); });
    device.suspended.connect(game.scope, [&device] { device.keepAwake(false); });
    device.exiting.connect(game.scope, [&device] { device.keepAwake(false); });
}

// The answer is only logged. `done` is called in both cases, so a start without a network goes on
// too.
Wait checkNetwork(Game& game) {
    return Wait([&game](Scope& waiting, const Callback& done) {
        game.cloud.checkIsNetworkOn(waiting, [&game, done](bool isOn) {
            game.debuger.showText(std::string("enable cloud fn.isStartInternetOk =") +
                                  (isOn ? "true" : "false"));
            done();
        });
    });
}

// A level wins over a screen, and both win over the player's progress. Someone must already listen
// to SHOW_MENU, as `MenuManager` does from its construction, since the event is sent only once.
void showFirstScreen(Game& game, const Shortcut& shortcut) {
    if (!shortcut.level.empty()) {
        startBattle(game, shortcut.level);
        game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);  // without its comic
    } else if (!shortcut.screen.empty()) {
        game.observer.dispatchEvent(SHOW_MENU, ScreenId{shortcut.screen});
    } else if (game.levels.isDone(FIRST_LEVEL)) {
        game.observer.dispatchEvent(SHOW_MENU, MENU_MAP);
    } else {
        startBattle(game, FIRST_LEVEL);
    }
}

// Each large step has a frame of its own, so that no frame takes long. Each step also writes a line
// to the log, which shows the support where a player's start has stopped.
Task start(Game& game, const Shortcut& shortcut) {
    // The stage gets the back key only if no window or screen has used it.
    game.stage.onBack([&game] { game.observer.dispatchEvent(CLOSE_APP_TOUCH); });
    co_await ms(1000);
    loadGame(game);
    // A start with a server leaves late payments to `SignIn`, since the server may replace the
    // game.
    deliverLatePayments(game);
    // Lets a frame pass between loading and the next step.
    co_await frames(0);
    if (shortcut.isEmpty()) {
        if (isTimeToAskForConsent(game.data)) {
            if (game.data.isPolicyOk) {
                game.debuger.showText("Policy OK");
            } else {
                co_await askForConsent(game);
            }
        }
        countStart(game);
    }
    game.debuger.showText("starter new");
    game.debuger.showText("starter new 2");
    if (!game.flags.isTestMode) {
        startServices(game);
        game.debuger.showText("doStart done");
        co_await checkNetwork(game);
    }
    game.debuger.showText("startStart");
    game.debuger.showText("START IT ");
    reportFirstStart(game, "13_Gate");
    showFirstScreen(game, shortcut);
}

}  // namespace

// True while at most one start is counted. Before `countStart`, the second start still has the
// number 1 and would pass for the first; afterwards it has 2 and is refused.
bool reportFirstStart(Game& game, std::string_view step) {
    if (game.data.sessionNum > 1) return false;
    game.analytics.sendUniqueDesignEvent(DataSender::START_GAME, step);
    return true;
}

// The listener is connected before the payments are awaited, so that one which arrives at once is
// announced too. Call this once per game, since each call adds another listener and so another
// banner.
void deliverLatePayments(Game& game) {
    game.orders.news.connect(game.scope, [&game](const std::string& words) {
        Banners(game).show({.icon = "gift", .text = words});
    });
    awaitLatePayments(game);
}

// Both parameters are references that are used again after a co_await, so the game and the
// shortcut must outlive the task.
Task startSequence(Game& game, const Shortcut& shortcut) {
    std::exception_ptr problem;
    try {
        co_await start(game, shortcut);
    } catch (...) {
        // Kept for later, so that the player is told first and the error still reaches whoever
        // runs the task.
        problem = std::current_exception();
    }
    if (!problem) co_return;
    // The alert belongs to `game.scope` and not to this task, which ends with the rethrow while
    // the player is still reading. Answering it quits the game.
    game.phone.showAlert(game.scope, {.title = {}, .text = game.texts.getText("fail_files")},
                         [&game](int) { game.device.quit(); });
    std::rethrow_exception(problem);
}

}  // namespace ravel
