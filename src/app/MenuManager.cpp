/*
 * Turns a SHOW_MENU event into a coroutine that closes the gate, removes the old screen, does the
 * slow work that is due, creates the next screen and opens the gate again. `switching_` holds the
 * one change in progress, and a new request cancels it and begins again with the closing. A change
 * can therefore stop at any co_await, with `screen_` null or `layer_` invisible, and the code that
 * follows has to cope with both.
 */
#include "app/MenuManager.h"

#include "app/Starter.h"
#include "model/map/LevelsManager.h"
#include "model/online/CloudSave.h"
#include "model/online/ContentBundles.h"
#include "screens/comics/ComixMenu.h"
#include "screens/shop/BuyNoAdsMenu.h"
#include "services/Debuger.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/MapEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "services/state/Timers.h"
#include "ui/Attention.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

// If no comic is due, MENU_GAME becomes MENU_COMIX_GAME and MENU_MAP becomes MENU_COMIX_MAP. Other
// ids pass unchanged, so a request for MENU_COMIX_GAME itself skips the question.
ScreenId withComicIfDue(const Game& game, ScreenId id) {
    if (id == MENU_GAME) {
        const bool hasComic = ComixMenu::isShow(game, /*isBeforeBattle=*/true);
        return hasComic ? MENU_GAME_COMIX : MENU_COMIX_GAME;
    }
    if (id == MENU_MAP) {
        const bool hasComic = ComixMenu::isShow(game, /*isBeforeBattle=*/false);
        return hasComic ? MENU_MAP_COMIX : MENU_COMIX_MAP;
    }
    return id;
}

Wait showInterstitial(Game& game) {
    return Wait([&game](Scope& waiting, const Callback& done) {
        game.ads.showInterstitial(waiting, done);
    });
}

// The timer starts only when the server has confirmed the save. After a failure it stays at 0, so
// the next visit to the map tries again.
void prepareForMap(Game& game) {
    const SaveScope oneSave(game.saves);
    game.observer.dispatchEvent(MAP_SHOWED_FIRST);
    const bool isCloudSaveDue = game.timers.get(SAVE_TO_SERVER, CLOUD_SAVE_TIME) == 0;
    if (isCloudSaveDue && game.levels.isConditionMet("cloud")) {
        game.saves.saveToServer([&game](bool isThere) {
            game.debuger.showText(isThere ? "The cloud has the save" : "The cloud save failed");
            if (isThere) game.timers.start(SAVE_TO_SERVER, CLOUD_SAVE_TIME);
        });
    }
    game.saves.save();
}

}  // namespace

// Members are initialised in the order of their declaration, and `layer_` must exist before
// `first` puts a screen into it.
MenuManager::MenuManager(Game& game, const std::function<std::unique_ptr<Screen>(Group&)>& first)
    : game_(game),
      scope_(game.scope),
      layer_(scope_.own(game.stage.add<Group>())),
      gate_(game),
      content_(game.flags.isOffline ? nullptr : std::make_unique<ContentBundles>(game)),
      screen_(first(*layer_)) {
    game.observer.addEventListener(scope_, SHOW_MENU, [this](ScreenId id) { eventShowMenu(id); });
    // Loads these sheets after the first frame, so that the frame isn't delayed.
    scope_.after(frames(1), [&game] { keepSheets(game); });
}

void MenuManager::keepSheets(Game& game) {
    for (const char* sheet : {"gate", "interface", "icons"}) game.pictures.keep(sheet);
}

// The change is cancelled first, so that it can't go on with a screen that is being removed.
MenuManager::~MenuManager() {
    switching_.cancel();
    removeScreen();
}

// The id is looked up after the comic was decided, and before the running change is cancelled. An
// unknown id is logged and leaves that change alone.
void MenuManager::eventShowMenu(ScreenId wanted) {
    const ScreenId id = withComicIfDue(game_, wanted);
    if (!game_.shared<Screens>().find(id.name)) {
        return game_.log.error("There is no screen " + std::string(id.name));
    }
    switching_.cancel();
    switching_ = scope_.start(switchTo(id));
}

Task MenuManager::switchTo(ScreenId id) {
    // Nothing may open by itself behind the curtain, since it would then lie over the next screen.
    const Token touchLock = game_.stage.lockTouches();
    // Like `touchLock`, this is a local of the coroutine, so it holds until the coroutine's frame
    // is destroyed.
    const Token attention = keepAttention(game_);
    // Right after the start, the pictures of the curtain may still be loading.
    while (!game_.pictures.isReady()) co_await frames(0);
    tellScreen(Screen::Curtain::Closing);
    const bool isLong = id == MENU_COMIX_MAP && !isFirstSwitch_;
    co_await gate_.close(isLong ? Gate::Tips::Long : Gate::Tips::Short);

    removeScreen();
    // The flag falls only after the doors have closed. If the first change is cancelled earlier,
    // its successor still counts as the first.
    const bool isFirst = isFirstSwitch_;
    isFirstSwitch_ = false;
    const bool isFirstStart = isFirst && reportFirstStart(game_, "14_Gate_CLOSE");
    if (isFirstStart) game_.analytics.send(DataSender::POLICY_GATE);
    if (content_ && isFirst) co_await content_->onStart();
    // Remembered in a local, since the offer after the change of screens depends on the same
    // answer, and `isReady` may give another one once the ad was shown.
    const bool hasAd = id == MENU_COMIX_MAP && game_.flags.isShowAds && game_.ads.isReady();
    if (hasAd) co_await showInterstitial(game_);
    if (content_ && id == MENU_COMIX_MAP) co_await content_->onShowMap();
    if (!isFirst) co_await ms(300);
    // Shifting by 20 bits divides by 1,048,576: 50,331,648 bytes are shown as 48.
    const std::size_t megabytes = game_.pictures.textureBytes() >> 20;
    game_.debuger.showText("TexMem: " + std::to_string(megabytes), Debuger::Ink::Green);

    changeScreen(id);
    if (hasAd) game_.screenScope.start(offerNoAds(game_));

    // The screen stays invisible until its pictures are loaded, since drawing it would delay a
    // frame.
    layer_->isVisible = false;
    co_await ms(100);
    while (!game_.pictures.isReady()) co_await frames(0);
    layer_->isVisible = true;

    co_await gate_.open([this] { tellScreen(Screen::Curtain::Parting); });
    tellScreen(Screen::Curtain::Gone);
}

void MenuManager::changeScreen(ScreenId id) {
    // An earlier change may have been cancelled while the layer was hidden.
    layer_->isVisible = true;
    game_.pictures.changeScene(game_.stage, [this, id] {
        showMenu(id);
        // `removeScreen` has left `screen_` null, so it is still null if `showMenu` failed. A
        // failed battle screen is replaced by the map, and the message follows. If the map itself
        // failed, it isn't tried a second time here, and closing the message requests it again.
        if (screen_) return;
        if (id != MENU_COMIX_MAP) showMenu(MENU_COMIX_MAP);
        tellOfFault();
    });
    // The new screen hears of Closing too, although the doors are already shut, so it goes through
    // Closing, Parting and Gone in this order.
    tellScreen(Screen::Curtain::Closing);
    gate_.toFront();
}

// Errors are caught here, since the doors must open again in any case.
void MenuManager::showMenu(ScreenId id) {
    game_.log.runSafely("timer", [this, id] {
        if (id == MENU_COMIX_MAP) prepareForMap(game_);
        const auto& makeScreen = *game_.shared<Screens>().find(id.name);
        screen_ = makeScreen(game_, *layer_);
    });
}

void MenuManager::tellOfFault() {
    const std::string text = game_.texts.getText("fail_screen", {game_.settings.supportAddress});
    game_.screenScope.own(game_.stage.add<InfoMenu>(game_, "", text, [this] {
        // If there is no screen at all, the player can only go on to the map.
        if (!screen_) eventShowMenu(MENU_COMIX_MAP);
    }));
}

// What was started for the screen goes first, then the screen's own scope, then the screen, so
// that nothing in these scopes outlives the object it works on.
void MenuManager::removeScreen() {
    game_.screenScope.clear();
    if (screen_) screen_->scope.end();
    screen_.reset();
}

void MenuManager::tellScreen(Screen::Curtain curtain) {
    if (screen_) screen_->onCurtain(curtain);
}

}  // namespace ravel
