// The log over the running game, newest line on top, for testers: only a build with `isTest` makes
// one. A tap on the top left corner opens and closes it, an error opens it, a drag moves the lines.
// It takes no touch from the game, and keeps itself in front of its group.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "services/Debuger.h"

namespace ravel {

class LogOverlay : public Scoped<> {
public:
    explicit LogOverlay(Game& game);

    bool isOpen() const { return sheet_->isVisible; }
    /// At every tap on the corner: the subject and the body of a mail to the support.
    Signal<const std::string&, const std::string&> reported;

private:
    void addLine(const Debuger::Line& line);
    void handleTouch(const Touch& touch);
    void dragLines(Vec2 distance);
    void openOrClose();

    Game& game_;
    Ref<Group> sheet_;
    Ref<Group> lines_;
    Vec2 finger_;
};

}  // namespace ravel
