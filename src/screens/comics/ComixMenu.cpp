/*
 * Leads the player through a place's comic, driven by taps. The first page waits for the curtain,
 * and each later one plays as soon as a tap has turned to it. While panels are still moving, a tap
 * reveals them, unless the page is a story; once they are shown, it turns the page or opens the
 * next screen. The page's `panelsShown` signal adds the prompt, and `showPage` clears both page
 * and prompt before it builds the next.
 */
#include "screens/comics/ComixMenu.h"

#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/comics/Words.h"
#include "services/events/ScreenEvents.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

/// Returns the place on the map whose comic is shown. Null if the battle belongs to no place, or is
/// one of a level's harder modes.
const NodeData* placeOfStory(const Game& game, bool isBeforeBattle) {
    if (!isBeforeBattle) return game.levels.definitions.find(game.levels.comicAfter);
    if (!game.nextBattle) return nullptr;
    const NodeData* place = game.levels.definitions.find(game.nextBattle->node);
    return place && place->level == game.nextBattle->level ? place : nullptr;
}

std::vector<std::string> pagesOf(const Game& game, bool isBeforeBattle) {
    const NodeData* place = placeOfStory(game, isBeforeBattle);
    if (!place) return {};
    return isBeforeBattle ? place->comix.before : place->comix.after;
}

// The text dims to 0.6 and returns to 1 in turns, until `showPage` removes it. `words` is taken by
// value, so that the node stays alive while the coroutine is suspended.
Task pulse(Scope& scope, Ref<Node> words) {
    constexpr float PALE = 0.6F;
    while (!words->isRemoved()) {
        const float nextAlpha = words->alpha < 1 ? 1 : PALE;
        co_await scope.tween(words, ms(300), {.alpha = nextAlpha}, {.delay = 200});
    }
}

}  // namespace

bool ComixMenu::isShow(const Game& game, bool isBeforeBattle) {
    return !pagesOf(game, isBeforeBattle).empty();
}

ComixMenu::ComixMenu(Game& game, Group& parent, bool isBeforeBattle)
    : Screen(game, parent), pages_(pagesOf(game, isBeforeBattle)), isBeforeBattle_(isBeforeBattle) {
    if (pages_.empty()) throw DataError("There is no comic to show");
    showPage();
    view->onTap([this] { eventTap(); });
    // The place can't be null here, because without one `pages_` would be empty and the
    // constructor would have thrown.
    const NodeData& place = *placeOfStory(game, isBeforeBattle);
    game.sounds.playMusic(place.START_MUSIC.value_or("orcs_forest_prebattle_final.mp3"));
}

void ComixMenu::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Parting) page_->play();
}

void ComixMenu::showPage() {
    view->removeChildren();
    page_ = view->add<ComicPage>(game, pages_[pageIndex_]);
    // Connected before the page can play, because the signal comes only once.
    page_->panelsShown.connect(scope, [this] { showPrompt(); });
    ComicPage::preload(game, pages_[pageIndex_]);
    // Loads the following page's picture while the player still reads this one.
    if (hasNextPage()) ComicPage::preload(game, pages_[pageIndex_ + 1]);
}

void ComixMenu::showPrompt() {
    const Ref<Group> prompt = makePrompt(game.texts);
    view->insert(prompt);
    scope.tweenFrom(prompt, ms(300), {.alpha = 0}, {.delay = 1500});
    // `makePrompt` adds its text last, so the last child is the text, and the plate behind it
    // doesn't pulse.
    scope.start(pulse(scope, prompt->children().back()));
}

void ComixMenu::eventTap() {
    if (!page_->arePanelsShown()) {
        if (!page_->isStory()) page_->reveal();
    } else if (hasNextPage()) {
        ++pageIndex_;
        showPage();
        page_->play();
        game.sounds.playSound("ui_window_on");
    } else if (isBeforeBattle_) {
        game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
    } else {
        // Cleared only after the last page, because `placeOfStory` finds the comic through it.
        game.levels.comicAfter.clear();
        game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    }
}

}  // namespace ravel
