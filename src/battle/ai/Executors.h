// Actions that are made of actions.
#pragma once

#include "battle/ai/AIManager.h"

namespace ravel {

/// One after the other, one per call. Done with the last of them, or when `abort` holds after
/// another.
Action LineExecutor(std::vector<Action> commands, Condition abort = {});
/// Round and round, one per call, until `abort` holds.
Action LineRoundExecutor(std::vector<Action> commands, Condition abort);
/// All in each call, up to the first that is done; then so is this.
Action MultiExecutor(std::vector<Action> commands);

}  // namespace ravel
