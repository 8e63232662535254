// The banner for a completed quest: it slides in at the top, and removes itself after four seconds.
// It ignores touches, since it mostly appears in the middle of a battle.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class TaskAlertShower final : public Scoped<> {
public:
    /// Shows a banner for every quest that is completed from now on, one after another.
    static void watchQuests(Game& game);

    TaskAlertShower(Game& game, const std::string& text);

private:
    Task slide(Ref<Node> note);
};

}  // namespace ravel
