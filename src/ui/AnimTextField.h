// Numbers that count up or down before the player's eyes. A count only adds its steps, so several
// may run on one number, and others may change it meanwhile. It runs on the ticks of its scope, and
// if that ends first it is simply over.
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
    int amount = 0;  ///< negative counts down
    int ticks = 10;
    std::optional<Duration> delay{};
    Callback onDone{};
};

/// A count under way. It need not be kept.
struct Counting {
    Handle steps;
    Callback onDone;

    /// Stops it where it is, and still calls back.
    void remove() const;
};

/// A step every tick; the last one carries what the rounding has left.
Counting animTextField(Scope& scope, Ref<NumberText> number, Count count);
/// Slower, to be savoured: a step every other tick at most, and small amounts one by one.
Counting animTextFieldNew(Scope& scope, Ref<NumberText> number, Count count);

/// After a win has been counted: whatever shows it swells once.
Task swell(Scope& scope, Ref<Node> counter);

}  // namespace ravel
