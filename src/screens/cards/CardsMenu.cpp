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
constexpr int ROWS = 3;
constexpr float PILE_STEP = 40;
constexpr float PILE_GAP = 30;
/// Around a round button.
constexpr Vec2 MARK{126, 126};
constexpr int CARDS_A_FRAME = 6;
/// Also the name of the map's button, which its alert marks.
constexpr const char* ALBUM = "CARDS_MENU";
/// The album makes the same sound when it is shut as when it is opened.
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
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        if (!game.levels.holds("album")) return;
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
    const auto view = [&](const char* key, bool isAll) {
        const Caption caption{"btn-blue", "cards", game.texts.getText(key), 250};
        const auto button = body->addAt<BtnNew>({141 - GW / 2, 44 - GH / 2}, game, caption,
                                                [this, isAll] { show(isAll); });
        button->name = key;
        return button;
    };
    toOwn_ = view("yourCards", false);
    toAll_ = view("allCards", true);
    addKinds();
    closeBeside(Beside::Tapped, 0);
    show(true);
    game.analytics.send(DataSender::CARDS_MENU_OPEN);
}

void CardsMenu::addKinds() {
    float x = -108;
    for (const Kind& kind : KINDS) {
        const auto button = body->addAt<BtnNew>(
            {std::exchange(x, x + 72), 140 - GH / 2}, game, [this, kind = kind.kind] {
                narrow(kind_ == kind ? std::nullopt : std::optional(kind));
            });
        button->name = std::string(nameOf(kind.kind)) + "_type";
        button->sound = "ui_tap";
        Group& look = button->getModel();
        const auto mark = look.add<Panel>(game.pictures.get("mark"), MARK);
        mark->setScale(0.65F);
        marks_[kind.kind] = mark;
        look.add<Image>(game.pictures.get("round-blue"));
        look.add<Image>(game.pictures.get(kind.icon), 0.6F);
    }
}

void CardsMenu::show(bool isShowAll) {
    isShowAll_ = isShowAll;
    toOwn_->isVisible = isShowAll;
    toAll_->isVisible = !isShowAll;
    entries_.clear();
    for (Card& card : sortCardsByType(game.cardDefinitions, isShowAll ? game.cardTypes.getAllCards()
                                                                      : game.cards.getMyCards())) {
        entries_.push_back({std::move(card), {}});
    }
    narrow(std::nullopt);
}

void CardsMenu::narrow(std::optional<CardKind> kind) {
    kind_ = kind;
    for (const auto& [own, mark] : marks_) mark->isVisible = own == kind;
    setTitle(game.texts.getText(kind         ? std::string(nameOf(*kind)) + "_type"
                                : isShowAll_ ? "allCards"
                                             : "yourCards"));
    adding_.cancel();
    strip_->content->removeChildren();
    for (Entry& entry : entries_) entry.view = nullptr;
    layOut();
    strip_->jumpTo(0);
    adding_ = scope.start(addCards());
}

/// In the catalogue one to a cell; the player's own ones of a name lie in a pile, the best in
/// front.
void CardsMenu::layOut() {
    int row = ROWS - 1;
    float column = -CELL.x, right = 0;
    const Entry* last = nullptr;
    for (Entry& entry : entries_) {
        if (kind_ && entry.card.type != *kind_) continue;
        if (!isShowAll_ && last && last->card.name == entry.card.name) {
            entry.place = last->place + Vec2{PILE_STEP, 0};
        } else {
            row = (row + 1) % ROWS;
            if (row == 0) column = isShowAll_ ? column + CELL.x : right + (last ? PILE_GAP : 0);
            entry.place = {column + CELL.x / 2,
                           BOARD.y / 2 - 20 + CELL.y * static_cast<float>(row - 1)};
        }
        right = std::max(right, entry.place.x + CELL.x / 2);
        last = &entry;
    }
    strip_->setLength(right);
}

Task CardsMenu::addCards() {
    int count = 0;
    const auto isSeen = [this](const Card& card) {
        return !isShowAll_ || !game.cards.isNew(card.name);
    };
    for (Entry& entry : entries_) {
        if (kind_ && entry.card.type != *kind_) continue;
        entry.view = strip_->content->addAt<CardModel>(entry.place, game, entry.card);
        entry.view->toBack();
        entry.view->lock(!isSeen(entry.card));
        entry.view->onTap([this, &entry] {
            if (!entry.view->isLocked()) game.stage.add<CardInfoMenu>(game, entry.card);
        });
        if (++count % CARDS_A_FRAME == 0) co_await frames(0);
    }
    if (!isShowAll_ || !game.cards.isHaveNewCards()) co_return;
    co_await unveil();
}

Task CardsMenu::unveil() {
    std::set<std::string> owned;
    for (const Card& card : game.cards.getMyCards()) owned.insert(card.name);
    std::vector<Entry*> fresh;
    for (Entry& entry : entries_) {
        if (entry.view && entry.view->isLocked() && owned.contains(entry.card.name))
            fresh.push_back(&entry);
    }
    if (fresh.empty()) co_return;
    game.sounds.playSound("ui_win_button");
    strip_->glideTo(fresh.back()->place.x);
    co_await ms(500);
    for (const Entry* entry : fresh) {
        entry->view->lock(false);
        game.effects.createEffect(*strip_->content, "effMenu", entry->place,
                                  {.rotation = game.random.offset(-60, 60)});
        game.sounds.playSound("ui_win_exp");
    }
    // What another kind's page hides is still news.
    for (const Entry& entry : entries_) {
        if (!entry.view) owned.erase(entry.card.name);
    }
    for (const std::string& name : owned) game.cards.setKnown(name);
}

void CardsMenu::onClose() { game.analytics.send(DataSender::CARDS_MENU_CLOSE); }

}  // namespace ravel
