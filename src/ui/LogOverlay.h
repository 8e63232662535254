// Shows the log in front of the running game, newest line first. Only test builds (`isTest`) have
// one. A tap on the top left corner of the screen opens and closes it, an error opens it, and
// dragging moves the lines. Touches also reach the game behind it.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "services/Debuger.h"

namespace ravel {

class LogOverlay : public Scoped<> {
public:
    explicit LogOverlay(Game& game);

    bool isOpen() const { return sheet_->isVisible; }
    /// Sent at each tap on the corner, with the subject and text of an e-mail to the support.
    Signal<const std::string&, const std::string&> reported;

private:
    void addLine(const Debuger::Line& line);
    void handleTouch(const Touch& touch);
    void openOrClose();

    Game& game_;
    Ref<Group> sheet_;
    Ref<Group> lines_;
    Vec2 finger_;
};

}  // namespace ravel
