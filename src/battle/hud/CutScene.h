// The dark bars that tell the player to watch: while they are there, no touch reaches the battle or
// its buttons. A tap ends the step that is shown, and the button of ui/SkipScene.h the whole scene:
// the battle plays at once what the player doesn't wait for. The battle owns it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class CutScene {
public:
    CutScene(Game& game, Scope& scope, Group& parent)
        : game_(game), parent_(parent), shown_(scope) {}

    /// Slides them in; nothing if they are in already.
    void addRect();
    /// Slides them out.
    void hideRect();
    void removeRect();

    /// Something new is to be seen. Whoever speaks on the field calls it by himself.
    void nextStep() { isStepOver_ = false; }
    /// What comes now is to be over at once.
    bool isHurried() const;

private:
    bool isIn() const { return scene_ != nullptr; }
    void endStep();
    void slide(float inwards);

    Game& game_;
    Group& parent_;
    Scope shown_;
    Ref<Group> layer_;
    Ref<Node> top_, bottom_;
    Handle leaving_;
    std::unique_ptr<Scope> scene_;  ///< from the call for the bars to their dismissal
    Handle glance_;
    bool isStepOver_ = false;
};

}  // namespace ravel
