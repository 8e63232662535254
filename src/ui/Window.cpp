#include "ui/Window.h"

#include "engine/Shape.h"
#include "services/sound/SoundManager.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// Maximum time for fading out a backdrop that came first, even if it has faded in more slowly.
constexpr int LONGEST_FADE = 300;
constexpr float RIBBON_ABOVE = 31;

/// In the order of opening; the last one is on top.
struct OpenWindows {
    std::vector<Window*> windows;
    Hold inSight;
};

}  // namespace

bool isWindowOpen(Game& game) { return game.shared<OpenWindows>().inSight.isHeld(); }

Token countAsWindow(Game& game) {
    game.stage.cancelTouches();  // other fingers must not press anything behind the new object
    return game.shared<OpenWindows>().inSight.take();
}

Window::Window(Game& game, Scope& owner, Vec2 size, const std::string& title,
               const Opening& opening)
    : Scoped(owner),
      game(game),
      whileOpen(scope),
      body(addAt<Group>(SCREEN_CENTRE)),
      size_(size),
      opening_(opening) {
    // Wider than any screen, so it needs no update when the size of the window changes.
    backdrop_ = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(opening.darkness));
    backdrop_->toBack();
    outside_ = add<TouchArea>();
    outside_->toBack();
    swallowTouches();
    scope.onEnd([this] {
        if (const Ref<Node> self = weak_from_this().lock()) self->removeSelf();
    });
    // Keys never reach the objects behind a window, even if the window doesn't use them.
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
    ribbon_ = body->addAt<Ribbon>({0, 2 - size_.y / 2}, game, title, size_.x - 240);
}

void Window::joinOthers() {
    std::vector<Window*>& open = game.shared<OpenWindows>().windows;
    const auto showTopExit = [&open] {
        for (const Window* window : open) {
            if (window->exit_) window->exit_->isVisible = window == open.back();
        }
    };
    open.push_back(this);
    scope.keep(game.shared<OpenWindows>().inSight.take());
    showTopExit();
    // Other fingers may be about to press something that the window now covers. And the player who
    // has opened the window may still be tapping, and could close it by accident.
    game.stage.cancelTouches();
    game.stage.spendTaps();
    whileOpen.onEnd([this, &open, showTopExit] {
        std::erase(open, this);
        showTopExit();
    });
}

void Window::open() {
    const int wait = opening_.delay + (opening_.isBackdropFirst ? opening_.backdrop : 0);
    if (opening_.backdrop > 0)
        scope.tweenFrom(backdrop_, ms(opening_.backdrop), {.alpha = 0}, {.delay = opening_.delay});
    if (opening_.way == Opening::Way::Slides) {
        scope.tweenFrom(body, ms(opening_.body), {.y = hiddenY()},
                        {.ease = Ease::outBack, .delay = wait});
        // While the parchment waits above the screen, it must not be visible.
        if (wait > 0) body->alpha = 0;
    } else if (opening_.way == Opening::Way::Fades) {
        scope.tweenFrom(body, ms(opening_.body), {.alpha = 0}, {.delay = wait});
    }
    const auto come = [this] {
        if (opening_.way == Opening::Way::Slides) body->alpha = 1;
        if (!opening_.sounds.comes.empty()) game.sounds.playSound(opening_.sounds.comes);
    };
    if (wait == 0) return come();
    whileOpen.after(ms(wait), come);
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

void Window::closeOnTouchBeside(Beside touched, float band) {
    isDismissible_ = true;
    // The parchment takes the touches on it, so they don't close the window. A room has no
    // parchment, and its size is 0.
    if (size_ != Vec2{}) body->swallowTouches();
    // A quick tap must not close the window before the player has read it.
    body->setTapGuard(TapGuard::Unseen);
    outside_->onTouch([=, this](const Touch& touch) {
        const bool isMeant = touched == Beside::Touched ? touch.phase != Touch::Phase::Cancelled
                             : touched == Beside::Lifted
                                 ? touch.isEnded()
                                 : touch.isTap() && touch.taker == outside_.get();
        const bool isThere = std::abs(touch.point.x - GW / 2) > GW / 2 - band;
        const bool isFree = isDismissible_ && !besideRests_.isHeld();
        if (isMeant && isThere && isFree && game.stage.canMean(*body)) close();
        return true;
    });
}

void Window::close() {
    if (isClosing()) return;
    const Ref<Node> self = shared_from_this();
    // Further taps are still meant for this window, not for objects behind it.
    game.stage.spendTaps();
    whileOpen.end();
    game.stage.cancelTouches();  // other fingers can't press anything in the closing window
    game.stage.uncover();        // what was behind the window counts as newly visible
    add<TouchArea>()->swallowTouches();
    if (!opening_.sounds.leaves.empty()) game.sounds.playSound(opening_.sounds.leaves);
    backdrop_->stopTweens();
    body->stopTweens();
    if (opening_.way == Opening::Way::Stands) {
        onClose();
        return leave();
    }
    const bool isFading = opening_.way == Opening::Way::Fades;
    scope.tween(body, ms(opening_.body), isFading ? Props{.alpha = 0} : Props{.y = hiddenY()},
                {.ease = isFading ? Ease::linear : Ease::inBack});
    const int wait = opening_.isBackdropFirst ? opening_.body : 0;
    const int fade = wait > 0 ? std::min(opening_.backdrop, LONGEST_FADE) : opening_.body;
    scope.tween(backdrop_, ms(fade), {.alpha = 0}, {.delay = wait}).then([this] { leave(); });
    onClose();
}

void Window::leave() {
    const Ref<Node> self = shared_from_this();
    hasLeft_ = true;
    removeSelf();
    if (!opening_.sounds.hasGone.empty()) game.sounds.playSound(opening_.sounds.hasGone);
    closed.emit();
    closed.clear();
}

void Window::onRemove() {
    if (!hasLeft_) closed.clear();
    Scoped::onRemove();
}

}  // namespace ravel
