/*
 * Turns taps into a swelling count that shrinks back with time, and opens the chest once a tap
 * finds the count above a random limit. Opening grants the prizes before any of them is shown, so
 * the animation that follows only presents what the player already owns. `isOpen_` ends both the
 * tapping and the hints. Closing is blocked from the burst until the last card has landed, and the
 * steps in between run one after another in the window's scope.
 */
#include "screens/quests/PriceWindow.h"

#include "engine/Shape.h"
#include "model/quests/QuestBoard.h"
#include "screens/cards/CardFlight.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/BtnNew.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{560, 540};
/// The scale of the chest at rest, from which it swells to about 1. The group around it is
/// enlarged, so that the picture has its original size at rest.
constexpr float AT_REST = 0.7F;
/// The open chest moves up to make room for its prizes.
constexpr float RISEN = -82;
constexpr float PRIZES_Y = 156;

}  // namespace

PriceWindow::PriceWindow(Game& game)
    : Window(game, SIZE, game.texts.getText("tresure"),
             {.way = Opening::Way::Fades, .backdrop = 1000, .body = 300, .darkness = 0.8F}),
      burstsAbove_(game.random.integer(6, 9)) {
    // The group enlarges by 1 / 0.7, so a chest scale of 0.7 appears as 1 and a chest scale of 1
    // as about 1.43.
    const auto stand = body->add<Group>();
    stand->setScale(1 / AT_REST);
    chest_ = stand->add<Image>(game.pictures.get("key-chest"), AT_REST);
    chest_->name = "closed chest";
    chest_->onTouch([this](const Touch& touch) {
        if (touch.isBegan()) eventTap();
        return true;
    });
    closeButton_ = addCloseButton();
    closeOnTouchBeside(Beside::Tapped);
    scope.start(showHints());
}

Task PriceWindow::showHints() {
    for (;;) {
        // A hint lasts 300 + 200 ms, so the next one starts about when it disappears. The check
        // comes after the wait, so that no hint starts once the chest is open.
        co_await ms(500);
        if (isOpen_) co_return;
        scope.start(showHint());
    }
}

Task PriceWindow::showHint() {
    const auto hint = body->addAt<Group>(game.random.scatter(100));
    hint->add<Shape>(Vec2{110, 44}, BLACK.withAlpha(0.6F), 12.F);
    hint->add<Text>(game.texts.getText("tap"), game.texts.light(24).fitted(96));
    hint->alpha = 0.2F;
    scope.tween(hint, ms(100), {.alpha = 1});
    co_await scope.tween(hint, ms(300), {.scale = 0.8F});
    co_await scope.tween(hint, ms(200), {.scale = 1, .alpha = 0.1F});
    hint->removeSelf();
}

// If the player taps again before the chest has shrunk back, the chest doesn't lose what it has
// swollen. So quick taps open it sooner.
void PriceWindow::eventTap() {
    if (isOpen_) return;
    game.sounds.playSound("ui_tap");
    chest_->stopTweens();
    chest_->setScale(AT_REST);
    // With a limit of 6, quick taps raise the count to 2, 4, 6 and 8, and the fifth tap bursts the
    // chest. Slow taps gain only 1 each, so there it takes the eighth.
    if (swelling_ > burstsAbove_) return burst();
    swelling_ += 2;
    const float share = static_cast<float>(swelling_) / static_cast<float>(burstsAbove_);
    const float swollenScale = AT_REST + (1 - AT_REST) * share;
    scope.tween(chest_, ms(200), {.scale = swollenScale}, {.ease = Ease::inBack}).then([this] {
        scope.tween(chest_, ms(200), {.scale = AT_REST}, {.ease = Ease::outBack}).then([this] {
            --swelling_;
        });
    });
}

// `isOpen_` is set first, so that further taps do nothing. `opened` is emitted only after
// `openKeyChest` has returned, because its listeners read the new number of keys.
void PriceWindow::burst() {
    isOpen_ = true;
    allowClosing(false);  // until the player has seen his prizes
    scope.tween(closeButton_, ms(500), {.alpha = 0});
    const std::vector<CardRecord> prizes = openKeyChest(game);
    opened.emit();
    setTitle({});  // removes the title, which asks the player to tap
    game.sounds.playSound("ui_crystals");
    chest_->setPicture(game.pictures.get("key-chest-open"));
    chest_->name = "open chest";
    chest_->setScale(1);
    game.effects.createEffect(*body, "towers/TowerCreateEffect", {}, {.scale = 1.5F});
    // The offset is in the enlarged group's units: -82 * 0.7 = -57.4, which the group enlarges to
    // -82 again.
    const Props abovePrizes{.y = RISEN * AT_REST, .scale = AT_REST};
    scope.tween(chest_, ms(300), abovePrizes, {.ease = Ease::inQuart}).then([this, prizes] {
        scope.start(showPrizes(prizes));
    });
}

Task PriceWindow::showPrizes(std::vector<CardRecord> prizes) {
    constexpr float STEP = 100;
    // Moves the layer's origin so that `SCREEN_CENTRE` inside it is the middle of the window. With
    // three prizes the cards land at -100, 0 and 100 from there.
    const auto layer = body->addAt<Group>(Vec2{} - SCREEN_CENTRE);
    const float first = -STEP * static_cast<float>(prizes.size() - 1) / 2;
    Vec2 place = SCREEN_CENTRE + Vec2{first, PRIZES_Y};
    Handle lastFlight;
    for (const CardRecord& prize : prizes) {
        co_await ms(300);
        lastFlight = scope.start(flyOut(layer, prize, place));
        place.x += STEP;
    }
    // The flights overlap, but they all take the same steps, so the one started last is the one to
    // wait for.
    co_await lastFlight;
    allowClosing();
    scope.tween(closeButton_, ms(1000), {.alpha = 1});
}

Task PriceWindow::flyOut(Ref<Group> layer, CardRecord prize, Vec2 place) {
    const auto card = layer->addAt<CardModel>(SCREEN_CENTRE, game, prize);
    card->setScale(0.5F);
    game.sounds.playSound("ui_set_buy_card");
    scope.tween(card, ms(2000), {.rotation = 1080});
    co_await leap(scope, card, 200);
    card->toFront();
    // Both moves take 320 ms, but x is eased differently from y, so the card flies in a curve. The
    // spin isn't awaited and may go on after the landing.
    scope.tween(card, ms(320), {.x = place.x}, {.ease = Ease::inQuart});
    co_await scope.tween(card, ms(320), {.y = place.y});
    game.sounds.playSound("ui_set_buy");
    const float rotation = game.random.offset(1, 360);
    game.effects.createEffect(*layer, "towers/TowerCreateEffect", place, {.rotation = rotation});
    card->onTap([this, prize] { game.stage.add<CardInfoMenu>(game, prize); });
}

}  // namespace ravel
