#include "screens/cards/ShowCardsMenu.h"

#include "engine/Shape.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

constexpr float STRIP_HEIGHT = 150;
/// From the edge of the screen to the strip's first card, and from one card to the next.
constexpr float FIRST = 150;
constexpr float STEP = 120;
/// So much of the card's window is left above the shelf.
constexpr float INFO_SCALE = 0.81F;
constexpr float INFO_Y = 296;

}  // namespace

ShowCardsMenu::ShowCardsMenu(Game& game, std::vector<CardRecord> cards, Callback onClosed)
    : Scoped(game.scope), game_(game), onClosed_(std::move(onClosed)) {
    const auto backdrop = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.8F));
    scope.tweenFrom(backdrop, ms(1000), {.alpha = 0.1F});
    swallowTouches();
    game.stage.onBack(scope, [this] { close(); });
    const auto button = addAt<BtnNew>({game.screen.right() - game.screen.SAFE_X - 50, 50}, game,
                                      "buttons/close", [this] { close(); });
    button->sound.clear();
    keepAtEdge(game, *button, Edge::Right);

    infos_ = add<Group>();
    addShelf(game, *this);
    strip_ = addAt<Scroller>({GW / 2, SHELF_Y}, game, Vec2{GW, STRIP_HEIGHT}, Axis::X);
    followScreen(game, *strip_, [this] { strip_->setSize({game_.screen.GWS, STRIP_HEIGHT}); });
    air_ = add<Group>();
    scope.start(showAll(std::move(cards)));
}

Task ShowCardsMenu::showAll(std::vector<CardRecord> cards) {
    for (const CardRecord& card : cards) {
        scope.start(fly(card));
        co_await ms(2000);
    }
}

Task ShowCardsMenu::fly(CardRecord record) {
    const Vec2 start{game_.screen.right() + 100, game_.random.offset(GH / 2, GH)};
    const auto back = air_->addAt<CardModel>(start, game_, record, CardSide::Back);
    back->rotation = game_.random.offset(-720, -360);
    game_.sounds.playSound("ui_card_buy");
    scope.tween(back, ms(800), {.rotation = 0}, {.ease = Ease::outSine});
    scope.tween(back, ms(800), {.y = GH / 2});
    co_await scope.tween(back, ms(800), {.x = GW / 2, .scale = 2}, {.ease = Ease::outCubic});

    const auto card = air_->addAt<CardModel>(back->position(), game_, record);
    card->setScale(2);
    back->removeSelf();
    flash(card->position());
    scope.start(sparkle(card));
    showInfo(record);
    co_await ms(700);

    scope.tween(card, ms(1920), {.rotation = 1080});
    scope.tween(card, ms(1600), {.x = GW - 200, .scale = 1});
    co_await scope.tween(card, ms(800), {.y = 100}, {.ease = Ease::outCubic});
    co_await scope.tween(card, ms(800), {.y = GH / 2}, {.ease = Ease::inCubic});
    scope.tween(card, ms(320), {.x = game_.screen.left() + FIRST}, {.ease = Ease::inQuart});
    co_await scope.tween(card, ms(320), {.y = SHELF_Y});
    land(card);
}

Task ShowCardsMenu::sparkle(Ref<Node> card) {
    for (int spark = 0; spark < 40; ++spark) {
        const float x = game_.random.offset(-30, 30);
        const float y = game_.random.offset(-30, 30);
        const float turn = game_.random.offset(0, 360);
        game_.effects.createEffect(*air_, "towers/TowerCreateEffect", card->position() + Vec2{x, y},
                                   {.scale = 1.5F, .rotation = turn});
        co_await ms(50);
    }
}

void ShowCardsMenu::flash(Vec2 place) {
    game_.effects.createEffect(*air_, "manEffects/HellEffect", place, {.scale = 3});
    const auto light = air_->addAt<Shape>(place, Vec2{4 * GW, 2 * GH}, WHITE);
    light->alpha = 0;
    scope.tween(light, ms(200), {.alpha = 0.5F});
    scope.tween(light, ms(300), {.alpha = 0}, {.delay = 300}).then([light] {
        light->removeSelf();
    });
}

void ShowCardsMenu::land(const Ref<CardModel>& card) {
    card->stopTweens();
    card->rotation = 0;
    card->setScale(1);
    card->moveTo(*strip_->content);
    card->onTap([this, record = *card->card()] { showInfo(record); });
    landed_.insert(landed_.begin(), card);
    float x = FIRST;
    for (const Ref<CardModel>& each : landed_)
        scope.tween(each, ms(200), {.x = std::exchange(x, x + STEP), .y = STRIP_HEIGHT / 2});
    strip_->setLength(x - STEP + FIRST);
    strip_->glideTo(0);
    for (const float scale : {1.F, 1.5F, 2.F}) {
        const float turn = game_.random.offset(0, 360);
        game_.effects.createEffect(*air_, "towers/TowerCreateEffect",
                                   {game_.screen.left() + FIRST, SHELF_Y},
                                   {.scale = scale, .rotation = turn});
    }
}

void ShowCardsMenu::showInfo(const CardRecord& record) {
    if (info_) {
        info_->closed.clear();
        scope.tween(info_, ms(500), {.alpha = 0}).then([old = info_] { old->removeSelf(); });
    }
    info_ = infos_->add<CardInfoMenu>(game_, record, false);
    info_->body->setScale(INFO_SCALE);
    info_->body->y = INFO_Y;
    info_->closed.connect([this] { close(); });
}

void ShowCardsMenu::close() {
    if (isRemoved()) return;
    game_.sounds.playSound("ui_window_off");
    const Ref<Node> self = shared_from_this();
    removeSelf();
    if (const Callback tell = std::exchange(onClosed_, nullptr)) tell();
}

void ShowCardsMenu::onRemove() {
    landed_.clear();
    info_ = nullptr;
    Scoped::onRemove();
}

}  // namespace ravel
