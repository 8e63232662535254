/*
 * Shows a collection of cards on a board that scrolls sideways, either the whole catalogue or the
 * player's own cards, optionally limited to one kind. showCollection() fills entries_ and calls
 * showOnly(), which resets the page, lets layOut() compute each place and then starts addCards().
 * That task creates the views over several frames and, in the catalogue, ends by unveiling new
 * cards. An entry without a view is not on the current page, and the unveiling relies on this.
 */
#include "screens/cards/CardsMenu.h"

#include "model/cards/Album.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/UnitType.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr Vec2 BOARD{872, 500};
constexpr Vec2 BOARD_PLACE{0, 86};
constexpr Vec2 CELL{120, 140};
// Three rows of 140 take 420 of the strip's height of 460.
constexpr int ROWS = 3;
constexpr float PILE_STEP = 40;
constexpr float PILE_GAP = 30;
/// The size of the mark around a round button.
constexpr Vec2 MARK_SIZE{126, 126};
constexpr int CARDS_A_FRAME = 6;
/// The name of the album's button on the map. The alert for new cards has the same name, so that it
/// also marks the button.
constexpr const char* ALBUM = "CARDS_MENU";
/// Closing the album makes the same sound as opening it.
const WindowSounds TURNED_PAGES{.leaves = WindowSounds().comes};

struct Kind {
    CardKind kind;
    const char* icon;
};
constexpr Kind KINDS[]{{CardKind::Defender, "outpost"},
                       {CardKind::Item, "equipment"},
                       {CardKind::Grade, "upgrade"},
                       {CardKind::Magic, "magic"}};

}  // namespace

void CardsMenu::offerOnMap(Game& game) {
    // The listener lives in the game's scope and not in a room's, so the button is offered again
    // each time the map is shown.
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        if (!game.levels.isConditionMet("album")) return;
        const Callback open = [&game] {
            game.observer.dispatchEvent(REMOVE_MAP_ALLERT, ALBUM);
            game.stage.add<CardsMenu>(game);
        };
        game.observer.dispatchEvent(ADD_MAP_BUTTON, {.name = ALBUM, .back = open});
        if (!game.cards.isHaveNewCards()) return;
        game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = ALBUM,
                                                     .back = open,
                                                     .image = ALBUM,
                                                     .text = game.texts.getText("alertNewCard")});
    });
}

CardsMenu::CardsMenu(Game& game) : Room(game, "library", {}, TURNED_PAGES) {
    body->addAt<Panel>(BOARD_PLACE, game.pictures.get("board"), BOARD);
    strip_ = body->addAt<Scroller>(BOARD_PLACE, game, BOARD - Vec2{40, 40}, Axis::X);
    // The two switches lie in the same place, and showCollection() shows the one that leads to the
    // other collection.
    constexpr bool OWN_CARDS = false, CATALOGUE = true;
    const auto addSwitch = [&](const char* key, bool isCatalogue) {
        const Caption caption{"btn-blue", "cards", game.texts.getText(key), 250};
        const auto button =
            body->addAt<BtnNew>({141 - GW / 2, 44 - GH / 2}, game, caption,
                                [this, isCatalogue] { showCollection(isCatalogue); });
        button->name = key;
        return button;
    };
    toOwn_ = addSwitch("yourCards", OWN_CARDS);
    toAll_ = addSwitch("allCards", CATALOGUE);
    // The marks have to exist before showCollection(), because showOnly() sets their visibility.
    addKinds();
    closeOnTouchBeside(Beside::Tapped, 0);
    showCollection(CATALOGUE);
    game.analytics.send(DataSender::CARDS_MENU_OPEN);
}

void CardsMenu::addKinds() {
    float x = -108;
    for (const Kind& kind : KINDS) {
        const auto button =
            body->addAt<BtnNew>({x, 140 - GH / 2}, game, [this, tapped = kind.kind] {
                // A second tap on the chosen kind removes the filter.
                const bool isChosen = kind_ == tapped;
                showOnly(isChosen ? std::nullopt : std::optional(tapped));
            });
        x += 72;
        button->name = std::string(nameOf(kind.kind)) + "_type";
        button->sound = "ui_tap";
        Group& look = button->getModel();
        const auto mark = look.add<Panel>(game.pictures.get("mark"), MARK_SIZE);
        mark->setScale(0.65F);
        marks_[kind.kind] = mark;
        look.add<Image>(game.pictures.get("round-blue"));
        look.add<Image>(game.pictures.get(kind.icon), 0.6F);
    }
}

void CardsMenu::showCollection(bool isCatalogue) {
    isCatalogue_ = isCatalogue;
    toOwn_->isVisible = isCatalogue;
    toAll_->isVisible = !isCatalogue;
    // Views and the running task refer to entries by address. The list may therefore change here,
    // just before showOnly() cancels the task and removes the views, but not while a page is on
    // show.
    entries_.clear();
    const std::vector<Card> cards =
        isCatalogue ? game.cardTypes.getAllCards() : game.cards.getMyCards();
    for (const Card& card : sortCardsByType(game.cardDefinitions, cards))
        entries_.push_back({card, {}});
    showOnly(std::nullopt);
}

void CardsMenu::showOnly(std::optional<CardKind> kind) {
    kind_ = kind;
    // Without a kind no mark matches, so all of them are hidden.
    for (const auto& [markedKind, mark] : marks_) mark->isVisible = markedKind == kind;
    const std::string titleOfAll = isCatalogue_ ? "allCards" : "yourCards";
    setTitle(game.texts.getText(kind ? std::string(nameOf(*kind)) + "_type" : titleOfAll));
    // An unfinished task has to stop first, or it would go on adding cards of the old page to the
    // new one.
    adding_.cancel();
    strip_->content->removeChildren();
    for (Entry& entry : entries_) entry.view = nullptr;
    // Places are computed before the task starts, because addCards() reads them.
    layOut();
    strip_->jumpTo(0);
    adding_ = scope.start(addCards());
}

/// In the catalogue each card has a cell of its own. The player's own cards of the same name
/// overlap, with the best one in front.
void CardsMenu::layOut() {
    const float gap = isCatalogue_ ? 0 : PILE_GAP;
    int row = 0;
    float columnLeft = 0, right = 0;
    const Entry* previous = nullptr;
    for (Entry& entry : entries_) {
        if (kind_ && entry.card.type != *kind_) continue;
        // An entry is compared with the previous one shown, so cards of the same name must be
        // neighbours in the sorted list to form a pile.
        const bool isOnPile = !isCatalogue_ && previous && previous->card.name == entry.card.name;
        if (isOnPile) {
            entry.place = previous->place + Vec2{PILE_STEP, 0};
        } else {
            // The first card stays in row 0; each later card that starts a cell or pile goes one
            // row down.
            if (previous) ++row;
            if (row == ROWS) {
                row = 0;
                // A new column starts beyond the widest pile so far. If a column's widest pile has
                // two cards, at x 60 and 100, its right edge is 160 and the next column begins at
                // 190.
                columnLeft = right + gap;
            }
            // The row centres are at 90, 230 and 370.
            entry.place = {columnLeft + CELL.x / 2,
                           BOARD.y / 2 - 20 + CELL.y * static_cast<float>(row - 1)};
        }
        right = std::max(right, entry.place.x + CELL.x / 2);
        previous = &entry;
    }
    strip_->setLength(right);
}

Task CardsMenu::addCards() {
    int addedCount = 0;
    const auto isKnown = [this](const Card& card) {
        return !isCatalogue_ || !game.cards.isNew(card.name);
    };
    for (Entry& entry : entries_) {
        if (kind_ && entry.card.type != *kind_) continue;
        entry.view = strip_->content->addAt<CardModel>(entry.place, game, entry.card);
        // Each card goes behind the earlier ones, so the first of a pile is in front and the
        // others show at its right.
        entry.view->toBack();
        entry.view->lock(!isKnown(entry.card));
        entry.view->onTap([this, &entry] {
            // The lock is checked at the time of the tap, because unveiling can open a card that
            // was added locked.
            if (!entry.view->isLocked()) game.stage.add<CardInfoMenu>(game, entry.card);
        });
        ++addedCount;
        // The work pauses after each sixth card, so 14 cards are spread over three frames.
        if (addedCount % CARDS_A_FRAME == 0) co_await frames(0);
    }
    if (isCatalogue_ && game.cards.isHaveNewCards()) co_await unveilNewCards();
}

// Unlocks the cards on this page that the player owns but hasn't seen in the catalogue. Locked
// cards that the player doesn't own stay as they are.
Task CardsMenu::unveilNewCards() {
    std::set<std::string> owned;
    for (const Card& card : game.cards.getMyCards()) owned.insert(card.name);
    std::vector<Entry*> newEntries;
    for (Entry& entry : entries_) {
        const bool isVeiled = entry.view && entry.view->isLocked();
        if (isVeiled && owned.contains(entry.card.name)) newEntries.push_back(&entry);
    }
    if (newEntries.empty()) co_return;
    game.sounds.playSound("ui_win_button");
    // The strip moves to the last new card and gets half a second before the effects begin.
    strip_->glideTo(newEntries.back()->place.x);
    co_await ms(500);
    for (const Entry* entry : newEntries) {
        entry->view->lock(false);
        game.effects.createEffect(*strip_->content, "effMenu", entry->place,
                                  {.rotation = game.random.offset(-60, 60)});
        game.sounds.playSound("ui_win_exp");
    }
    // This page hides new cards of other kinds, so these stay marked as new.
    std::set<std::string> seen = owned;
    // If the player owns A and B and the page is limited to A's kind, B has no view and drops out,
    // so just A becomes known.
    for (const Entry& entry : entries_) {
        const bool isOnOtherPage = !entry.view;
        if (isOnOtherPage) seen.erase(entry.card.name);
    }
    // This comes last, so cards stay new if another page is chosen during the pause, and the next
    // visit can still unveil them.
    for (const std::string& name : seen) game.cards.setKnown(name);
}

void CardsMenu::onClose() { game.analytics.send(DataSender::CARDS_MENU_CLOSE); }

}  // namespace ravel
