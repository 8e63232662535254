#include "ui/HelpElements.h"

#include "engine/Scoped.h"
#include "services/Localization.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// Nobody reads faster than this, and a child that taps without end should see something.
constexpr Duration READING = ms(1000);
constexpr Duration FADE = ms(300);
/// The hand comes from the lower right. This leads from its fingertip to the middle of its picture,
constexpr Vec2 HAND{22, 29};
constexpr float HAND_SLANT = -25;
constexpr float HAND_SIZE = 1.3F;
/// and this away from what it has touched.
constexpr Vec2 LIFT{18, 34};

/// Gets every touch, except in its holes. Nobody sees it.
class Sieve final : public Group {
public:
    explicit Sieve(std::vector<Spot> holes) : area(add<TouchArea>()), holes_(std::move(holes)) {}

    const Ref<TouchArea> area;

    bool hitTest(Vec2 point, std::vector<Hit>& listening) override {
        const Vec2 place = localToContent(point);
        const auto isHole = [place](const Spot& hole) { return hole && hole().contains(place); };
        return std::ranges::none_of(holes_, isHole) && Group::hitTest(point, listening);
    }

private:
    std::vector<Spot> holes_;
};

/// Where the hand points: at the corner of a long button, whose word it would hide.
Vec2 tipOn(const Rect& target) {
    constexpr Vec2 INSIDE{14, 9};
    return target.width() > 2 * target.height() ? Vec2{target.right, target.bottom} - INSIDE
                                                : target.centre();
}

class HelpFinger final : public Scoped<> {
public:
    HelpFinger(Game& game, Scope& parent)
        : Scoped(parent),
          hand(addAt<Image>(HAND, game.pictures.get("timeContriller/Hand"), HAND_SIZE)) {
        name = "hand";
        hand->rotation = HAND_SLANT;
    }

    const Ref<Image> hand;

    Task animateFinger() {
        constexpr Duration LEG = ms(200);
        const Vec2 lifted = HAND + LIFT;
        hand->setPosition(lifted);
        while (true) {
            co_await scope.tween(hand, LEG, {.x = HAND.x, .y = HAND.y}, {.ease = Ease::inQuad});
            co_await scope.tween(hand, LEG, {.scale = 0.9F * HAND_SIZE});
            co_await scope.tween(hand, LEG, {.scale = HAND_SIZE});
            co_await scope.tween(hand, LEG, {.x = lifted.x, .y = lifted.y},
                                 {.ease = Ease::outQuad});
        }
    }
};

Task pulse(Scope& scope, Ref<Node> node) {
    while (true) {
        co_await scope.tween(node, ms(300), {.alpha = 0.6F}, {.delay = 200});
        co_await scope.tween(node, ms(300), {.alpha = 1}, {.delay = 200});
    }
}

void showPrompt(Game& game, Scope& scope, Group& layer) {
    const auto prompt = layer.addAt<Group>({GW / 2, GH - 44});
    prompt->name = "help";
    const auto text =
        prompt->add<Text>(game.texts.getText("tapToContinue"), game.texts.light(24).fitted(600));
    addPlate(*prompt, Rect::around({}, {text->localBounds().width() + 30, 34}), 8);
    scope.tweenFrom(prompt, ms(500), {.alpha = 0});
    scope.start(pulse(scope, text));
}

Task drag(Game& game, Scope& scope, Group& layer, Spot from, Spot to,
          std::function<Ref<Node>()> load) {
    const auto placeOf = [&layer](const Spot& spot) {
        return layer.contentToLocal(spot().centre());
    };
    const auto mark = scope.own(layer.add<Image>(game.pictures.get("timeContriller/GoPlace")));
    const auto finger = scope.own(layer.add<HelpFinger>(game, scope));
    mark->alpha = finger->alpha = 0;
    while (true) {
        finger->setPosition(placeOf(from) + LIFT);
        co_await ms(500);
        const Vec2 start = placeOf(from);
        co_await scope.tween(finger, ms(300),
                             {.x = start.x, .y = start.y, .scale = 0.8F, .alpha = 1});
        const Vec2 end = placeOf(to);
        mark->setPosition(end);
        scope.tween(mark, ms(200), {.alpha = 1});
        const Ref<Node> burden = load ? scope.own(load()) : nullptr;
        if (burden) {
            layer.insert(burden);
            burden->putBehind(*finger);
            burden->setPosition(start);
            scope.tween(burden, ms(600), {.x = end.x, .y = end.y}, {.ease = Ease::inOutQuad});
            scope.tween(burden, ms(300), {.alpha = 0}, {.delay = 600}).then([burden] {
                burden->removeSelf();
            });
        }
        co_await scope.tween(finger, ms(600), {.x = end.x, .y = end.y}, {.ease = Ease::inOutQuad});
        scope.tween(mark, ms(400), {.alpha = 0});
        const Vec2 lifted = end + LIFT;
        co_await scope.tween(finger, ms(300),
                             {.x = lifted.x, .y = lifted.y, .scale = 1, .alpha = 0});
    }
}

Task pinch(Game& game, Scope& scope, Group& layer) {
    constexpr float HEIGHT = 300, REST = 150, NEAR = 100, FAR = 200;
    const std::array<Ref<HelpFinger>, 2> fingers{scope.own(layer.add<HelpFinger>(game, scope)),
                                                 scope.own(layer.add<HelpFinger>(game, scope))};
    fingers[1]->xScale = -1;
    const auto move = [&](Duration time, float distance, float height, Ease ease) {
        scope.tween(fingers[1], time, {.x = GW / 2 - distance, .y = height}, {.ease = ease});
        return scope.tween(fingers[0], time, {.x = GW / 2 + distance, .y = height}, {.ease = ease});
    };
    fingers[0]->setPosition({GW / 2 + REST, HEIGHT + LIFT.y});
    fingers[1]->setPosition({GW / 2 - REST, HEIGHT + LIFT.y});
    while (true) {
        co_await move(ms(400), REST, HEIGHT, Ease::inOutQuad);
        co_await move(ms(500), NEAR, HEIGHT, Ease::inQuad);
        co_await move(ms(1000), FAR, HEIGHT, Ease::inOutQuad);
        co_await move(ms(500), REST, HEIGHT, Ease::outQuad);
        co_await move(ms(400), REST, HEIGHT + LIFT.y, Ease::inOutQuad);
    }
}

}  // namespace

Spot spotOf(Ref<Node> node) {
    return [node = std::move(node)] { return node->contentBounds(); };
}

HelpElements::HelpElements(Game& game, Scope& parent, Group& layer)
    : game_(game), scope_(parent), layer_(scope_.own(layer.add<Group>())) {}

void HelpElements::showKnight(const StoryLine& speaker) {
    if (knight_) knight_->removeSelf();
    layer_->toFront();
    const auto knight = game_.effects.createBoneAnimation(*layer_, speaker.anim);
    knight->setSequence(speaker.move);
    knight->play();
    const Vec2 size = knight->bounds().size();
    // A room fills the screen, and what it teaches stands in its middle.
    const float edge = isWindowOpen(game_) ? game_.screen.left() + game_.screen.SAFE_X : 0;
    const float aside = edge + size.x / 4 + 50;
    knight->setPosition({speaker.isLeft ? aside : GW - aside, GH});
    knight->xScale *= speaker.isLeft ? speaker.scale : -speaker.scale;
    knight->yScale *= std::abs(speaker.scale);
    scope_.tweenFrom(knight, ms(500), {.y = GH + size.y});
    knight_ = knight;
}

void HelpElements::showText(const std::string& text, Vec2 place) {
    hideText();
    const auto box = layer_->addAt<Group>(place);
    box->name = "help";
    const auto words = box->add<Text>(text, game_.texts.light(25).wrapped(440).evened());
    addPlate(*box, Rect::around({}, words->localBounds().size() + Vec2{36, 30}), 10);
    scope_.tweenFrom(box, FADE, {.alpha = 0});
    text_ = box;
}

void HelpElements::hideText() {
    const Ref<Node> text = std::exchange(text_, nullptr);
    if (!text) return;
    text->name.clear();
    text->stopTweens();
    scope_.tween(text, FADE, {.alpha = 0}).then([text] { text->removeSelf(); });
}

void HelpElements::hideKnight() {
    hideText();
    if (const Ref<Node> knight = std::exchange(knight_, nullptr)) knight->removeSelf();
}

Token HelpElements::token(Ref<Node> node) {
    layer_->toFront();
    return {node.get(), [node](void*) { node->removeSelf(); }};
}

Token HelpElements::getFinger(Spot at, bool isTapping) {
    const auto finger = layer_->add<HelpFinger>(game_, scope_);
    const auto follow = [at = std::move(at), &layer = *layer_, &finger = *finger] {
        finger.setPosition(layer.contentToLocal(tipOn(at())));
    };
    follow();
    finger->scope.every(frames(1), follow);
    if (isTapping) finger->scope.start(finger->animateFinger());
    return token(finger);
}

Task HelpElements::dragDemo(Spot from, Spot to, std::function<bool()> isDone,
                            std::function<Ref<Node>()> load) {
    Scope shown(scope_);
    shown.start(drag(game_, shown, *layer_, std::move(from), std::move(to), std::move(load)));
    co_await until(std::move(isDone));
}

Task HelpElements::pinchDemo(std::function<bool()> isDone) {
    Scope shown(scope_);
    shown.start(pinch(game_, shown, *layer_));
    co_await until(std::move(isDone));
}

Wait HelpElements::addClickBack() {
    return Wait([this](Scope& waiting, const Callback& done) {
        layer_->toFront();
        const auto layer = waiting.own(layer_->add<Sieve>(std::vector{alwaysFree}));
        layer->name = "tap to go on";
        const auto isArmed = std::make_shared<bool>(false);
        layer->area->onTouch([isArmed, done](const Touch& touch) {
            if (*isArmed && touch.isEnded()) done();
            return true;
        });
        waiting.after(READING, [this, isArmed, &waiting, &layer = *layer] {
            *isArmed = true;
            showPrompt(game_, waiting, layer);
        });
    });
}

Wait HelpElements::addHideRect(Spot target) {
    return Wait([this, target = std::move(target)](Scope& waiting, const Callback& done) {
        const auto layer = waiting.own(layer_->add<Sieve>(std::vector{alwaysFree}));
        layer->area->onTouch([target, done](const Touch& touch) {
            if (touch.isTap() && target().contains(touch.start)) done();
            return true;
        });
        waiting.keep(getFinger(target));
    });
}

Token HelpElements::addRect(Spot hole) {
    const auto sieve = layer_->add<Sieve>(std::vector{alwaysFree, std::move(hole)});
    sieve->area->swallowTouches();
    return token(sieve);
}

Token HelpElements::addBackRect() { return addRect({}); }

}  // namespace ravel
