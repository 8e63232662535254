/*
 * Gathers what the game needs from the computer into a `Platform`, hands this to an `Application`,
 * and runs its frames until the display quits. The platform only points to the display, the sound
 * and the network. These are locals of `play` declared before the application, so they are
 * destroyed after it. `runProgram` is the outer layer that turns exceptions into messages and an
 * exit status.
 */
#include "app/Play.h"

#include <chrono>
#include <iostream>
#include <random>
#include <thread>

#include "app/Application.h"
#include "backend/Desktop.h"
#include "backend/Display.h"
#include "backend/Input.h"
#include "backend/Internet.h"
#include "backend/Mixer.h"

namespace ravel {
namespace {

constexpr int STATUS_FAILURE = 1;
constexpr int STATUS_WRONG_USAGE = 2;

void print(Log::Level level, const std::string& text) {
    if (level == Log::Level::Info) return;
    std::cerr << (level == Log::Level::Error ? "ERROR " : "") << text << '\n';
}

// The documents folder may still be empty here. `play` therefore takes its folders from
// `UserFolders` in the end.
Folders foldersOf(const Options& options) {
    Folders folders = installedFolders();
    folders.documents = options.documents;
    return folders;
}

// Returns null if the sound fails with a runtime error, so that the game starts without it. With
// `--offscreen`, `play` passes null as well.
std::unique_ptr<Audio> openAudio() {
    try {
        return std::make_unique<Mixer>();
    } catch (const std::runtime_error& problem) {
        std::cerr << problem.what() << '\n';
        return nullptr;
    }
}

void runFrames(Display& display, Game& game) {
    using Time = std::chrono::steady_clock;
    // The division drops the fraction: 60 frames per second would give 16,666,666 nanoseconds.
    constexpr auto FRAME_TIME = std::chrono::nanoseconds(1'000'000'000 / FRAMES_PER_SECOND);
    Input input(display, game);
    Time::time_point nextFrame = Time::now();
    while (!display.isQuitting()) {
        input.poll();
        game.frame();
        display.show(game.stage);
        // After a late frame the game runs slower for a moment, but doesn't skip anything.
        nextFrame = std::max(nextFrame + FRAME_TIME, Time::now());
        // With a frame time of 16 ms, a frame that took 40 ms sets `nextFrame` to the present, so
        // this returns at once and the 24 lost milliseconds aren't made up.
        std::this_thread::sleep_until(nextFrame);
    }
    game.exit();
}

}  // namespace

// Without `--seed` the seed is 1, so such games get the same seed each time. `play` puts a random
// one in its place.
Platform platformOf(const Options& options, const Display& display) {
    return {.folders = foldersOf(options),
            .screen = display.geometry(),
            .seed = options.seed.value_or(1),
            .textures = &display.textures(),
            .logSink = print,
            .flags = {.isTest = options.isTest}};
}

void play(const Options& options, const std::string& screen, void (*addMore)(Game&),
          const Providers& providers) {
    // Done first, so that a second copy of the game ends before it opens a window.
    const UserFolders user(foldersOf(options));
    Display display(options.width, options.height, options.isOffscreen);
    const std::unique_ptr<Audio> audio = options.isOffscreen ? nullptr : openAudio();
    Internet internet;
    if (const auto trouble = user.trouble()) std::cerr << *trouble << '\n';
    display.facts = desktopFacts(user.folders().documents);
    display.setIcon(user.folders().assets + "/app-icon.png");

    Platform platform = platformOf(options, display);
    platform.folders = user.folders();
    platform.seed = options.seed.value_or(std::random_device()());
    platform.audio = audio.get();
    platform.device = &display;
    platform.network = &internet;
    platform.providers = providers;
    Application app(platform, {.level = options.level, .screen = screen}, addMore);
    runFrames(display, app.game);
}

// `words` must contain at least the program's name, since `subspan(1)` requires it. `--help` is
// found at any position and wins over wrong options, because `work` isn't called then.
int runProgram(std::span<char* const> words, const std::string& usage,
               const std::function<int(std::span<char* const>)>& work) {
    const auto arguments = words.subspan(1);
    const bool wantsHelp =
        std::ranges::find(arguments, std::string_view("--help")) != arguments.end();
    if (wantsHelp) {
        std::cout << usage;
        return EXIT_SUCCESS;
    }
    // The handler for `invalid_argument` must stand first. It derives from `std::exception`, whose
    // handler would otherwise catch it and return the other status without the usage.
    try {
        return work(arguments);
    } catch (const std::invalid_argument& problem) {
        std::cerr << problem.what() << "\n\n" << usage;
        return STATUS_WRONG_USAGE;
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return STATUS_FAILURE;
    }
}

}  // namespace ravel
