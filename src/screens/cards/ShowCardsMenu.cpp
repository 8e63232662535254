#include "screens/cards/ShowCardsMenu.h"

#include "engine/Shape.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

constexpr float STRIP_HEIGHT = 150;
constexpr float STEP = 120;
/// The centre and height of the space for a card's description, above the shelf.
constexpr float INFO_Y = 285;
constexpr float INFO_ROOM = 554;

}  // namespace

ShowCardsMenu::ShowCardsMenu(Game& game, const std::vector<CardRecord>& cards, Callback onClosed)
    : Scoped(game.screenScope), game_(game), onClosed_(std::move(onClosed)) {
    scope.keep(countAsWindow(game));
    scope.onEnd([this] {
        if (const Ref<Node> self = weak_from_this().lock()) self->removeSelf();
    });
    backdrop_ = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.8F));
    scope.tweenFrom(backdrop_, ms(1000), {.alpha = 0.1F});
    swallowTouches();
    onBack([this] { close(); });
    infos_ = add<Group>();
    // The close button stays in place, in front of all descriptions.
    const auto exit = addAt<BtnNew>({game.screen.right() - game.screen.SAFE_X - 50, 50}, game,
                                    "buttons/close", [this] {
                                        game_.stage.spendTaps();
                                        close();
                                    });
    exit->sound.clear();
    keepAtEdge(game, *exit, Edge::Right);
    addShelf(game, *this);
    strip_ = addAt<Scroller>({GW / 2, SHELF_Y}, game, Vec2{GW, STRIP_HEIGHT}, Axis::X);
    followScreen(game, *strip_, [this] { strip_->setSize({game_.screen.GWS, STRIP_HEIGHT}); });
    overlay_ = add<Group>();
    flight_.emplace(game, scope, overlay_);
    int start = 50;
    for (const CardRecord& card : cards) {
        // Random delays, because cards that land at regular intervals look mechanical.
        const int delay = start + game.random.integer(1, 500);
        scope.after(ms(delay), [this, card] { scope.start(fly(card)); });
        start += 2000;
    }
}

Task ShowCardsMenu::fly(CardRecord record) {
    const Vec2 start{GW + 2 * game_.screen.INDENT + 100, game_.random.offset(GH / 2, GH)};
    const auto back = overlay_->addAt<CardModel>(start, game_, record, CardSide::Back);
    back->rotation = game_.random.offset(-720, -360);
    game_.sounds.playSound("ui_card_buy");
    scope.tween(back, ms(800), {.rotation = 0}, {.ease = Ease::outSine});
    scope.tween(back, ms(800), {.y = GH / 2});
    co_await scope.tween(back, ms(800), {.x = GW / 2, .scale = 2}, {.ease = Ease::outCubic});

    const auto card = overlay_->addAt<CardModel>(back->position(), game_, record);
    card->setScale(2);
    back->removeSelf();
    flight_->flash(card);
    // The description fades in slowly, because at first the card would hide it.
    showInfo(record, 1400);
    co_await ms(700);
    co_await flight_->fallOntoShelf(card, {game_.screen.left() + CardTray::FIRST, SHELF_Y});
    land(card);
}

void ShowCardsMenu::land(const Ref<CardModel>& card) {
    card->stopTweens();
    card->rotation = 0;
    card->setScale(1);
    card->moveTo(*strip_->content);
    card->onTap([this, record = *card->card()] { showInfo(record); });
    landed_.insert(landed_.begin(), card);
    float x = CardTray::FIRST;
    for (const Ref<CardModel>& each : landed_) {
        scope.tween(each, ms(200), {.x = x, .y = STRIP_HEIGHT / 2});
        x += STEP;
    }
    const float lastX = x - STEP;
    strip_->changeLength(lastX + CardTray::FIRST);
    strip_->glideTo(0);
}

void ShowCardsMenu::showInfo(const CardRecord& record, int fadeIn) {
    const bool isClosing = info_ && info_->isClosing();  // this window closes with the description
    if (isClosing) return;
    if (info_) {
        info_->closed.clear();
        scope.tween(info_, ms(500), {.alpha = 0}).then([old = info_] { old->removeSelf(); });
    }
    // The description has a dark backdrop of its own. This window's backdrop becomes lighter,
    // because both together would be almost black.
    backdrop_->stopTweens();
    scope.tween(backdrop_, ms(300), {.alpha = 0.4F});
    info_ = infos_->add<CardInfoMenu>(game_, record, false);
    constexpr float RIBBON = 38;  // height of the title's ribbon above the parchment
    const float infoHeight = info_->size().y + RIBBON;
    const float scale = std::min(1.F, INFO_ROOM / infoHeight);
    info_->body->setScale(scale);
    info_->body->y = INFO_Y + scale * RIBBON / 2;
    if (fadeIn > 0) {
        info_->body->stopTweens();
        info_->body->alpha = 1;
        scope.tweenFrom(info_->body, ms(fadeIn), {.alpha = 0.02F}, {.ease = Ease::inQuart});
    }
    info_->closed.connect([this] { leave(); });  // silently: the description has made its sound
}

void ShowCardsMenu::close() {
    if (isRemoved()) return;
    if (info_) return info_->close();  // this window closes with the description
    game_.sounds.playSound("ui_window_off");
    leave();
}

void ShowCardsMenu::leave() {
    const Ref<Node> self = shared_from_this();
    removeSelf();
    const Callback onClosed = std::move(onClosed_);
    onClosed_ = nullptr;
    if (onClosed) onClosed();
}

void ShowCardsMenu::onRemove() {
    landed_.clear();
    info_ = nullptr;
    Scoped::onRemove();
}

Wait cardsShown(Game& game, const std::vector<CardRecord>& cards) {
    return Wait([&game, cards](Scope& waiting, const Callback& done) {
        if (cards.empty()) return done();
        game.stage.add<ShowCardsMenu>(game, cards, waiting.whileActive(done));
    });
}

}  // namespace ravel
