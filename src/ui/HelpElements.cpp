#include "ui/HelpElements.h"

namespace ravel {
namespace {

/// An invisible layer that takes all touches except in its holes. It also cancels touches that
/// began earlier, so that they can't do anything behind it.
class TouchBlocker final : public Group {
public:
    TouchBlocker(Stage& stage, std::vector<LiveRect> holes, const std::function<Token()>& holdStill)
        : area(add<TouchArea>()), holes_(std::move(holes)) {
        stage.cancelTouches();
        if (holdStill) still_ = holdStill();
    }

    const Ref<TouchArea> area;

    bool hitTest(Vec2 point, std::vector<Hit>& listening) override {
        const Vec2 place = localToContent(point);
        const auto isHole = [place](const LiveRect& hole) {
            return hole && hole().contains(place);
        };
        return std::ranges::none_of(holes_, isHole) && Group::hitTest(point, listening);
    }

private:
    std::vector<LiveRect> holes_;
    Token still_;
};

}  // namespace

Wait HelpElements::addClickBack(LiveRect wanted) {
    return Wait([this, wanted = std::move(wanted)](Scope& waiting, const Callback& done) {
        layer_->toFront();
        const auto layer =
            waiting.own(layer_->add<TouchBlocker>(game_.stage, std::vector{alwaysFree}, holdStill));
        layer->name = "tap to go on";
        const auto isArmed = std::make_shared<bool>(false);
        // The finger that taps on `wanted`.
        const auto passed = std::make_shared<std::optional<int>>();
        layer->area->onTouch([this, isArmed, passed, wanted, done](const Touch& touch) {
            if (touch.isBegan() && *isArmed && wanted && wanted().contains(touch.point))
                *passed = touch.id;
            if (touch.id == *passed) return false;
            if (*isArmed && touch.isEnded()) {
                game_.stage.spendTaps();
                done();
            }
            return true;
        });
        // The stage's signal reports the end of the touch even if the wanted control has taken the
        // focus.
        game_.stage.touched.connect(waiting, [passed, done](const Touch& touch) {
            if (touch.id != *passed || !touch.isOver()) return;
            passed->reset();
            if (touch.isEnded()) done();
        });
        waiting.start(showPromptOnceRead(waiting)).then([isArmed] { *isArmed = true; });
    });
}

Wait HelpElements::addHideRect(LiveRect target, LiveRect part) {
    return Wait([this, target = std::move(target), part = std::move(part)](Scope& waiting,
                                                                           const Callback& done) {
        // An invisible layer takes all touches on the screen, and the hand points at `target`.
        const auto layer =
            waiting.own(layer_->add<TouchBlocker>(game_.stage, std::vector{alwaysFree}, holdStill));
        layer->area->onTouch([target, part, done](const Touch& touch) {
            const bool isOnPart = part && part().contains(touch.start);
            if (touch.isTap() && (isOnPart || target().contains(touch.start))) done();
            return true;
        });
        waiting.keep(getFinger(target, {.isFront = true}));
    });
}

Token HelpElements::addRect(LiveRect hole) {
    const auto sieve =
        layer_->add<TouchBlocker>(game_.stage, std::vector{alwaysFree, std::move(hole)}, holdStill);
    sieve->area->swallowTouches();
    return keepShown(sieve);
}

Token HelpElements::addBackRect() { return addRect({}); }

}  // namespace ravel
