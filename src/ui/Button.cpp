/*
 * Runs a tab as a small state machine. The flags for active, disabled and locked determine the
 * state at rest, touches lead through Pressed and Release back to it, and show is the one place
 * that applies a state to the picture.
 */
#include "ui/Button.h"

#include "engine/Image.h"
#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr float PRESSED_SCALE = 0.95F;

Ref<Group> addFace(Game& game, Group& parent, const Button::Look& look, std::string_view back,
                   const TextStyle& style) {
    const auto face = parent.add<Group>();
    face->add<Panel>(game.pictures.get(back), Vec2{look.width, 0});
    const float iconRoom = look.icon.empty() ? 0 : 44;
    const auto words =
        face->addAt<Text>({iconRoom / 2, 4}, look.text, style.fitted(look.width - 36 - iconRoom));
    if (look.icon.empty()) return face;
    // The icon's centre is 25 left of the fitted text, or in the middle if there is no text.
    const float x = look.text.empty() ? 0 : words->bounds().left - 25;
    face->addAt<Image>({x, 4}, game.pictures.get(look.icon), 0.6F);
    return face;
}

}  // namespace

Button::Button(Game& game, const Look& look, Callback onClick)
    : Scoped(game.scope), game_(game), onClick_(std::move(onClick)), model_(add<Group>()) {
    resting_ = addFace(game, *model_, look, "tab", game.texts.light(22, Face::Title));
    chosen_ = addFace(game, *model_, look, "tab-on", game.texts.brown(22, Face::Title));
    // Its size is fixed, because the faces shrink while pressed and a finger at their edge would be
    // outside.
    area_ = add<TouchArea>(model_->bounds());
    area_->isControl = true;
    area_->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    show(State::Up);
}

void Button::setActiv(bool isActiv) {
    isActiv_ = isActiv;
    // In the other states only the flag changes here, and the faces follow at the next call of
    // show. A press or its release animation is thus not cut short.
    if (state_ == State::Up || state_ == State::Active) show(restingState());
}

void Button::disable(bool isDisabled) {
    if (isDisabled == isDisabled_) return;
    isDisabled_ = isDisabled;
    show(restingState());
}

void Button::lock(bool isLocked) {
    if (isLocked == isLocked_) return;
    isLocked_ = isLocked;
    // After unlocking, an active tab is shown as active, even if it is disabled.
    show(!isLocked && isActiv_ ? State::Active : restingState());
}

// Locked outranks disabled, and both outrank active, so disabling a locked tab leaves it grey.
Button::State Button::restingState() const {
    if (isLocked_) return State::Locked;
    if (isDisabled_) return State::Disabled;
    return isActiv_ ? State::Active : State::Up;
}

bool Button::eventTouch(const Touch& touch) {
    if (isLocked_ || isDisabled_) return false;
    if (!touch.isOver()) {
        // Any touch that isn't over presses the tab, not just one that began here. This lets a
        // finger slide in from a neighbour.
        if (state_ != State::Pressed) show(State::Pressed);
    } else if (touch.isEnded()) {
        show(State::Release);
        if (onClick_) Callback{onClick_}();  // a copy, since the callback may remove the tab
    } else {
        // A touch that is over without having ended normally does not click.
        show(restingState());
    }
    return true;
}

void Button::show(State state) {
    state_ = state;
    // Ends the tween or touch watcher of the previous state. Otherwise an old release animation
    // could finish during a new press and reset it.
    scope.clear();
    chosen_->isVisible = isActiv_;
    resting_->isVisible = !isActiv_;
    model_->saturation = state == State::Locked ? 0 : 1;
    model_->tint = Color::grey(state == State::Disabled ? 0.7F : 1);
    model_->setScale(state == State::Pressed || state == State::Release ? PRESSED_SCALE : 1);

    if (state == State::Release) {
        scope.tween(model_, ms(100), {.scale = 1}).then([this] { show(restingState()); });
    } else if (state == State::Pressed) {
        // Watches the whole stage, since the finger may leave the area. This only changes the
        // look; the click comes from eventTouch.
        game_.stage.touched.connect(scope, [this](const Touch& touch) {
            if (touch.isOver() || !area_->contentBounds().contains(touch.point))
                show(State::Release);
        });
    }
}

}  // namespace ravel
