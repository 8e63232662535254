// The banner that tells of a completed quest: it slides in at the top, and removes itself after
// four seconds. It takes no touch, since it mostly comes in the middle of a battle.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class TaskAlertShower final : public Scoped<> {
public:
    /// From now on every completed quest gets one, in its turn.
    static void watchQuests(Game& game);

    TaskAlertShower(Game& game, const std::string& text);

private:
    Task slide(Ref<Node> note);
};

}  // namespace ravel
