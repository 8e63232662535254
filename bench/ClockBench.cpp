/*
 * Times one game frame while 10,000 timers, tweens or coroutines are running. The start functions
 * get a running number and derive different lengths from it, so that the work is spread over many
 * frames; starting them is not timed.
 */
#include "Bench.h"
#include "engine/Task.h"

namespace ravel {
namespace {

constexpr int COUNT = 10'000;

/// Budget for each kind: 1 ms.
template <class Start>
void stepOf10000(benchmark::State& state, Start start) {
    Game game(benchPlatform());
    for (int i = 0; i < COUNT; ++i) start(game, i);
    for ([[maybe_unused]] auto run : state) game.frame();
}

void startTimer(Game& game, int number) {
    // Each period from 1 to 30 frames gets about 333 timers, so some 1,300 of them fire in an
    // average frame.
    game.scope.every(frames(1 + number % 30), [&game] { game.random.next(); });
}

void startTween(Game& game, int number) {
    const auto curve = static_cast<Ease>(static_cast<std::size_t>(number) % easeNames().size());
    game.scope.tween(game.stage.add<Group>(), frames(10 + number % 50), {.x = 100, .alpha = 0},
                     {.ease = curve, .runs = Motion::FOR_EVER, .isPingPong = true});
}

// The time is passed by value because the coroutine lives on after the call, when a reference
// could dangle.
Task waitAgainAndAgain(Duration time) {
    while (true) co_await time;
}

/// The tasks wait for 1 to 60 frames, so about 800 of them go on in each step.
void startTask(Game& game, int number) { game.scope.start(waitAgainAndAgain(frames(number % 60))); }

BENCHMARK_CAPTURE(stepOf10000, timers, startTimer)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(stepOf10000, tweens, startTween)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(stepOf10000, tasks, startTask)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ravel
