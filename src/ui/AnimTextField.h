// Numbers that count up or down visibly. Each count only adds its own steps, so several can run on
// the same number, and the number can be changed meanwhile. A count ends early if its scope ends.
#pragma once

#include "engine/Task.h"
#include "engine/Text.h"

namespace ravel {

class NumberText final : public Text {
public:
    NumberText(int value, const TextStyle& style)
        : Text(std::to_string(value), style), value_(value) {}

    int value() const { return value_; }
    void setValue(int value) { setText(std::to_string(value_ = value)); }

private:
    int value_;
};

struct Count {
    int amount = 0;  ///< negative to count down
    int ticks = 10;
    std::optional<Duration> delay{};
    Callback onDone{};
};

/// A running count. It continues even if this object is dropped.
struct Counting {
    Handle steps;
    Callback onDone;

    /// Stops the count at its current value and calls `onDone`.
    void remove() const;
};

/// Counts one step per tick. The last step adds what is left over by rounding.
Counting animTextField(Scope& scope, Ref<NumberText> number, Count count);
/// Counts more slowly, so that the player can enjoy it: a step every second tick at most, and small
/// amounts in steps of 1.
Counting animTextFieldNew(Scope& scope, Ref<NumberText> number, Count count);

/// Lets a counter grow and shrink once, after a win has been added.
Task swell(Scope& scope, Ref<Node> counter);

}  // namespace ravel
