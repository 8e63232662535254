#include "ui/Window.h"

#include "engine/Shape.h"
#include "services/sound/SoundManager.h"
#include "ui/Edges.h"
#include "ui/Ribbon.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

constexpr Duration SLIDE = ms(400);
constexpr float RIBBON_ABOVE = 31;

/// The topmost last.
struct OpenWindows {
    std::vector<Window*> windows;
};

/// One that has come with a sound of its own, or without any, leaves in the same way.
std::string leavingSound(const Opening& opening) {
    return opening.sound == Opening().sound ? "ui_window_off" : opening.sound;
}

}  // namespace

bool isWindowOpen(Game& game) { return !game.shared<OpenWindows>().windows.empty(); }

Window::Window(Game& game, Scope& owner, Vec2 size, const std::string& title,
               const Opening& opening)
    : Scoped(owner),
      game(game),
      whileOpen(scope),
      body(addAt<Group>(SCREEN_CENTRE)),
      shield_(game, *this),
      size_(size),
      opening_(opening) {
    // Wider than any screen, so that it needs no care when the window is resized.
    backdrop_ = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
    backdrop_->toBack();
    outside_ = add<TouchArea>();
    outside_->toBack();
    swallowTouches();
    scope.onEnd([this] {
        if (const Ref<Node> self = weak_from_this().lock()) self->removeSelf();
    });
    // What the window covers hears no key, whether or not the window has a use for it.
    onKey([this](const Key& key) {
        if (key.name == Key::Name::Back && !key.isDown && isDismissible_) close();
        return true;
    });

    if (size != Vec2{}) addParchment(title);
    joinOthers();
    open();
}

void Window::addParchment(const std::string& title) {
    body->add<Panel>(game.pictures.get("window"), size_);
    if (opening_.isAlone) {
        followScreen(game, *body, [this] {
            body->setScale(thumbScale(game.screen, size_.y + 2 * RIBBON_ABOVE));
        });
    }
    if (!title.empty()) body->addAt<Ribbon>({0, 2 - size_.y / 2}, game, title, size_.x - 240);
}

void Window::joinOthers() {
    std::vector<Window*>& open = game.shared<OpenWindows>().windows;
    const auto showTopExit = [&open] {
        for (const Window* window : open) {
            if (window->exit_) window->exit_->isVisible = window == open.back();
        }
    };
    open.push_back(this);
    showTopExit();
    // What other fingers were about to press lies beneath the window now.
    game.stage.cancelTouches();
    whileOpen.onEnd([this, &open, showTopExit] {
        std::erase(open, this);
        showTopExit();
    });
}

void Window::open() {
    if (!opening_.sound.empty()) game.sounds.playSound(opening_.sound);
    if (opening_.backdrop > 0) {
        scope.tweenFrom(backdrop_, ms(opening_.backdrop), {.alpha = 0}, {.delay = opening_.delay});
        scope.tweenFrom(body, ms(opening_.body), {.alpha = 0},
                        {.delay = opening_.delay + opening_.backdrop});
        return;
    }
    scope.tweenFrom(backdrop_, SLIDE, {.alpha = 0});
    scope.tweenFrom(body, SLIDE, {.y = hiddenY()}, {.ease = Ease::outBack});
}

float Window::hiddenY() const { return -(size_.y / 2 + 40) * body->yScale; }

Ref<BtnNew> Window::addCloseButton() {
    return addExit(*body, {size_.x / 2 - 16, 16 - size_.y / 2});
}

Ref<BtnNew> Window::addCloseButton(Group& corner) { return addExit(corner, {-42, 44}); }

Ref<BtnNew> Window::addExit(Group& group, Vec2 place) {
    isDismissible_ = true;
    exit_ = group.addAt<BtnNew>(place, game, "buttons/close", [this] { close(); });
    return exit_;
}

void Window::allowClosing(bool isAllowed) {
    isDismissible_ = isAllowed;
    if (exit_) exit_->lock(!isAllowed);
}

void Window::closeOnBackdropTap() {
    closeOnLift([](const Touch&) { return true; });
}

void Window::closeOnSideTap(float band) {
    closeOnLift([band](const Touch& touch) {
        return touch.isTap() && std::abs(touch.point.x - GW / 2) > GW / 2 - band;
    });
}

void Window::closeOnLift(std::function<bool(const Touch&)> isMeant) {
    isDismissible_ = true;
    // A room's wall lies on the backdrop and lets touches through.
    if (size_ != Vec2{}) body->swallowTouches();
    outside_->onTouch([this, isMeant = std::move(isMeant)](const Touch& touch) {
        // Before the parchment has faded in, nobody can tap beside it on purpose.
        const bool isSeen = shield_.lets(touch.id) && body->alpha == 1;
        if (touch.isEnded() && isSeen && isDismissible_ && isMeant(touch)) close();
        return true;
    });
}

bool Window::hitTest(Vec2 point, std::vector<Hit>& listening) {
    if (!shield_.isUp()) return Scoped::hitTest(point, listening);
    listening.push_back({shared_from_this()});
    return true;
}

void Window::close() {
    if (isClosing()) return;
    whileOpen.end();
    add<TouchArea>()->swallowTouches();
    if (const std::string sound = leavingSound(opening_); !sound.empty())
        game.sounds.playSound(sound);
    backdrop_->stopTweens();
    body->stopTweens();
    const bool isFading = opening_.backdrop > 0;
    const Duration length = isFading ? ms(opening_.body) : SLIDE;
    const Props away = isFading ? Props{.alpha = 0} : Props{.y = hiddenY()};
    const Rect exit = exit_ ? exit_->contentBounds() : Rect{};
    scope.tween(backdrop_, length, {.alpha = 0});
    scope.tween(body, length, away, {.ease = isFading ? Ease::linear : Ease::inBack})
        .then([this, exit] {
            const Ref<Node> self = shared_from_this();
            hasSlidOut_ = true;
            removeSelf();
            if (exit_) coverPlaceOf(game, exit);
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
