// Actions that consist of other actions.
#pragma once

#include "battle/ai/AIManager.h"

namespace ravel {

/// Runs one action per call, one after another. Done with the last action, or as soon as `abort`
/// returns true after a call.
Action LineExecutor(std::vector<Action> commands, Condition abort = {});
/// Runs one action per call and starts again after the last one, until `abort` returns true.
Action LineRoundExecutor(std::vector<Action> commands, Condition abort);
/// Runs all actions in each call. As soon as one of them is done, the remaining ones are skipped
/// and this action is done, too.
Action MultiExecutor(std::vector<Action> commands);

}  // namespace ravel
