// A tab: a button that can stay selected. The owner of a row of tabs makes one of them active. A
// finger may slide along the row; the tab on which it is lifted is clicked, without a sound. A tab
// can be locked and disabled independently; in both states it ignores touches and lets them
// through.
#pragma once

#include "engine/Scoped.h"

namespace ravel {

class Game;

class Button final : public Scoped<> {
public:
    struct Look {
        std::string icon{};
        std::string text{};
        float width = 200;
    };
    enum class State { Up, Pressed, Release, Disabled, Active, Locked };

    Button(Game& game, const Look& look, Callback onClick);

    State state() const { return state_; }
    bool isActiv() const { return isActiv_; }
    void setActiv(bool isActiv = true);
    void disable(bool isDisabled = true);
    void lock(bool isLocked = true);

private:
    State restingState() const;
    bool eventTouch(const Touch& touch);
    void show(State state);

    Game& game_;
    Callback onClick_;
    Ref<Group> model_;
    Ref<Group> resting_;
    Ref<Group> chosen_;
    Ref<Node> area_;
    State state_ = State::Up;
    bool isActiv_ = false;
    bool isDisabled_ = false;
    bool isLocked_ = false;
};

}  // namespace ravel
