/*
 * Builds one action out of several, where a result of true means done. The two line executors
 * remember their position in the closure between calls, while `MultiExecutor` remembers none and
 * starts with the first command each time.
 */
#include "battle/ai/Executors.h"

#include <algorithm>

namespace ravel {

Action LineExecutor(std::vector<Action> commands, Condition abort) {
    return [commands = std::move(commands), abort = std::move(abort),
            current = std::size_t{0}]() mutable {
        // The size check comes first, so an empty line is done at once.
        if (current < commands.size() && commands[current]()) ++current;
        return current == commands.size() || (abort && abort());
    };
}

Action LineRoundExecutor(std::vector<Action> commands, Condition abort) {
    return [commands = std::move(commands), abort = std::move(abort),
            current = std::size_t{0}]() mutable {
        // Needs at least one command.
        if (commands[current]()) current = (current + 1) % commands.size();
        return abort();
    };
}

Action MultiExecutor(std::vector<Action> commands) {
    return [commands = std::move(commands)] {
        return std::ranges::any_of(commands, [](const Action& command) { return command(); });
    };
}

}  // namespace ravel
