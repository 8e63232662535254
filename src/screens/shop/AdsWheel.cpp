/*
 * Plays the gem wheel as one coroutine: it waits, spins until the tap, lets stopGemWheel settle
 * the prize, rolls to that stop, counts the gems up and closes the window. The prize is kept in
 * won_ before the window closes, because the handler of closed reads it there.
 */
#include "screens/shop/AdsWheel.h"

#include "model/Costs.h"
#include "model/shop/GemWheel.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{620, 640};
constexpr Vec2 WHEEL{0, -20};
constexpr int TURN_TIME = 24;

}  // namespace

AdsWheel::AdsWheel(Game& game, std::function<void(int)> onWon)
    : Window(game, SIZE, game.texts.getText("adsWheelName"), {.darkness = 0.5F}) {
    const PrizeWheel::Kind kind{.disc = "mapMenu/win/Wheel", .turnTime = TURN_TIME, .icon = "gem"};
    wheel_ = body->addAt<PrizeWheel>(WHEEL, game, kind, game.costs.gemWheel);
    addCounter();
    closed.connect([this, onWon = std::move(onWon)] {
        // The default onWon is empty, and calling an empty std::function would throw.
        if (onWon) onWon(won_);
    });
    scope.start(play());
}

void AdsWheel::addCounter() {
    counter_ = addCorner(game, *this)->addAt<Counter>(Counter::GEMS_PLACE, game, "gem");
    // Shows the gems from before the prize. It has to be set before play() stops the wheel,
    // because countGems then counts won_ on top.
    counter_->number()->setValue(game.data.gems());
}

Task AdsWheel::play() {
    co_await ticks(30);
    co_await wheel_->spin(add<TouchArea>());
    const WheelStop stop = stopGemWheel(game, wheel_->turned());
    won_ = stop.gems;
    co_await wheel_->rollTo(stop.rotation);
    co_await countGems();
    close();
}

Task AdsWheel::countGems() {
    co_await animTextField(scope, counter_->number(), {.amount = won_, .ticks = 30}).steps;
    game.effects.createEffect(*counter_, "manEffects/HellEffect", {}, {.scale = 0.5F});
    co_await swell(scope, counter_);
}

}  // namespace ravel
