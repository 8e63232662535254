#include "battle/ai/Executors.h"

#include <algorithm>

namespace ravel {

Action LineExecutor(std::vector<Action> commands, Condition abort) {
    return [commands = std::move(commands), abort = std::move(abort),
            head = std::size_t{0}]() mutable {
        if (head < commands.size() && commands[head]()) ++head;
        return head == commands.size() || (abort && abort());
    };
}

Action LineRoundExecutor(std::vector<Action> commands, Condition abort) {
    return [commands = std::move(commands), abort = std::move(abort),
            head = std::size_t{0}]() mutable {
        if (commands[head]()) head = (head + 1) % commands.size();
        return abort();
    };
}

Action MultiExecutor(std::vector<Action> commands) {
    return [commands = std::move(commands)] {
        return std::ranges::any_of(commands, [](const Action& command) { return command(); });
    };
}

}  // namespace ravel
