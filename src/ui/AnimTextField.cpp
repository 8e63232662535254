/*
 * Counts a number up or down in a coroutine on the caller's scope. Both entry points only choose
 * the number of steps and the pause between them, then hand over to start, which launches the task
 * and returns its handle.
 */
#include "ui/AnimTextField.h"

namespace ravel {
namespace {

// Adds to the number's current value at each step, so changes made by others in the meantime are
// kept. With amount 23 and 10 steps, nine steps add 2 and the last adds 5.
Task countInSteps(Ref<NumberText> number, int amount, int steps, Duration pause,
                  std::optional<Duration> delay) {
    if (delay) co_await Duration(*delay);
    const int step = amount / steps;
    const int lastStep = amount - step * (steps - 1);  // includes the remainder of the division
    for (int i = 1; i <= steps; ++i) {
        co_await pause;
        number->setValue(number->value() + (i < steps ? step : lastStep));
    }
}

Counting start(Scope& scope, Ref<NumberText> number, Count count, int steps, Duration pause) {
    const Handle running = scope.start(
        countInSteps(std::move(number), count.amount, std::max(steps, 1), pause, count.delay));
    if (count.onDone) running.then(count.onDone);
    return {running, std::move(count.onDone)};
}

}  // namespace

void Counting::remove() const {
    // After a finished count, this keeps `onDone` from being called again.
    if (!steps.isActive()) return;
    steps.cancel();
    if (onDone) onDone();
}

Counting animTextField(Scope& scope, Ref<NumberText> number, Count count) {
    const int steps = count.ticks;
    return start(scope, std::move(number), std::move(count), steps, ticks(0));
}

Counting animTextFieldNew(Scope& scope, Ref<NumberText> number, Count count) {
    // An amount of 0 gives 0 steps, which start raises to 1, so `onDone` is still reached.
    const int steps = std::min(std::abs(count.amount), count.ticks);
    // Rounded down, also if the amount is negative: within 30 ticks, 7 steps up take 5 ticks each,
    // but 7 steps down take 6.
    const double ticksPerStep = steps > 0 ? std::floor(1.0 * count.ticks / count.amount) : 0;
    const int pause = std::max(1, static_cast<int>(std::abs(ticksPerStep)));
    return start(scope, std::move(number), std::move(count), steps, ticks(pause));
}

Task swell(Scope& scope, Ref<Node> counter) {
    co_await scope.tween(counter, ms(500), {.scale = 1.2F}, {.ease = Ease::inBack, .delay = 300});
    co_await scope.tween(counter, ms(500), {.scale = 1}, {.ease = Ease::outBack});
}

}  // namespace ravel
