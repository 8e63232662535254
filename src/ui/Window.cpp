#include "ui/Window.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr Duration SLIDE = ms(400);

}  // namespace

Window::Window(Game& game, Scope& owner, Vec2 size, const std::string& title)
    : Scoped(owner), game(game), whileOpen(scope), body(addAt<Group>(SCREEN_CENTRE)), size_(size) {
    // Wider than any screen, so that it needs no care when the window is resized.
    backdrop_ = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
    backdrop_->toBack();
    outside_ = add<TouchArea>();
    outside_->toBack();
    swallowTouches();
    scope.onEnd([this] {
        if (const Ref<Node> self = weak_from_this().lock()) self->removeSelf();
    });
    game.stage.onBack(scope, [this] {
        if (isDismissible_) close();
    });

    body->add<Panel>(game.pictures.get("window"), size);
    if (!title.empty()) {
        const Vec2 top{0, 2 - size.y / 2};
        const auto ribbon = body->addAt<Panel>(top, game.pictures.get("ribbon"), Vec2{});
        const auto words = body->addAt<Text>(
            top + Vec2{0, -5}, title, game.texts.light(34, Face::Title).fitted(size.x - 240));
        ribbon->size.x = std::round(words->bounds().width() / 2) * 2 + 170;
    }

    scope.tweenFrom(backdrop_, SLIDE, {.alpha = 0});
    scope.tweenFrom(body, SLIDE, {.y = -size.y / 2 - 40}, {.ease = Ease::outBack});
    game.sounds.playSound("ui_window_on");
}

Ref<BtnNew> Window::addCloseButton() {
    isDismissible_ = true;
    return body->addAt<BtnNew>({size_.x / 2 - 16, 16 - size_.y / 2}, game, "buttons/close",
                               [this] { close(); });
}

void Window::closeOnBackdropTap() {
    isDismissible_ = true;
    body->swallowTouches();
    outside_->onTouch([this](const Touch& touch) {
        if (touch.isEnded()) close();
        return true;
    });
}

void Window::close() {
    if (isClosing()) return;
    whileOpen.end();
    add<TouchArea>()->swallowTouches();
    game.sounds.playSound("ui_window_off");
    backdrop_->stopTweens();
    body->stopTweens();
    scope.tween(backdrop_, SLIDE, {.alpha = 0});
    scope.tween(body, SLIDE, {.y = -size_.y / 2 - 40}, {.ease = Ease::inBack}).then([this] {
        const Ref<Node> self = shared_from_this();
        hasSlidOut_ = true;
        removeSelf();
        closed.emit();
        closed.clear();
    });
    onClose();
}

void Window::onRemove() {
    if (!hasSlidOut_) closed.clear();
    Scoped::onRemove();
}

}  // namespace ravel
