/*
 * Starts the whole application as a player would and reports the time to its first picture, then
 * the longest of the frames in the following six seconds. These frames keep the game's normal
 * pace, so that work spread over time or done by other threads falls where it would in play.
 */
#include <chrono>
#include <thread>

#include "Bench.h"
#include "app/Application.h"
#include "backend/Display.h"
#include "backend/Renderer.h"

namespace ravel {
namespace {

using Time = std::chrono::steady_clock;

double millisecondsSince(Time::time_point start) {
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

/// Budget: the first picture after 500 ms, and no later frame longer than 100 ms.
void startOfTheGame(benchmark::State& state) {
    for ([[maybe_unused]] auto run : state) {
        const Time::time_point launch = Time::now();
        Display display(1366, 768, true);
        Platform platform = benchPlatform();
        platform.screen = display.geometry();
        // The application draws with the textures of this display, so the display is created
        // before it and destroyed after it.
        platform.textures = &display.textures();
        Application app(platform);
        display.show(app.game.stage);
        state.counters["firstPicture"] = millisecondsSince(launch);

        double longest = 0;
        for (int frame = 0; frame < 6 * FRAMES_PER_SECOND; ++frame) {
            const Time::time_point start = Time::now();
            app.game.frame();
            display.show(app.game.stage);
            Renderer::read(1, 1);  // waits until the picture is done
            // Taken before the sleep, so the idle rest of a frame doesn't count.
            longest = std::max(longest, millisecondsSince(start));
            // The wait is reckoned from the frame's start: with 33 ms a frame, 10 ms of work leave
            // 23 ms of sleep, and a longer frame leaves none.
            std::this_thread::sleep_until(start +
                                          std::chrono::milliseconds(1000 / FRAMES_PER_SECOND));
        }
        state.counters["longestFrame"] = longest;
    }
}
BENCHMARK(startOfTheGame)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace ravel
