#include <SDL.h>

#include <chrono>
#include <iostream>
#include <random>
#include <thread>

#include "app/Options.h"
#include "app/tour/Tour.h"
#include "app/tour/TourFolder.h"
#include "backend/Desktop.h"
#include "backend/Display.h"
#include "backend/Input.h"
#include "backend/Internet.h"
#include "backend/Mixer.h"

namespace ravel {
namespace {

void print(Log::Level level, const std::string& text) {
    if (level == Log::Level::Info) return;
    std::cerr << (level == Log::Level::Error ? "ERROR " : "") << text << '\n';
}

Folders foldersOf(const Options& options) {
    Folders folders = installedFolders();
    folders.documents = options.documents;
    return folders;
}

Platform platformOf(const Options& options, const Display& display) {
    return {.folders = foldersOf(options),
            .screen = display.geometry(),
            .seed = options.seed.value_or(1),
            .textures = &display.textures(),
            .logSink = print,
            .flags = {.isTest = options.isTest}};
}

void playTour(const Options& options) {
    // SDL would turn Ctrl-C into an event, and a tour reads none.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    Display display(options.width, options.height, true);
    bool hasPlayed = false;
    for (const TourChapter& chapter : tourChapters()) {
        if (!options.chapter.empty() && options.chapter != chapter.name) continue;
        const TourFolder folder(options.tour + "/" + chapter.name);
        Platform platform = platformOf(options, display);
        platform.folders.documents = folder.add("documents");
        Tour tour(platform, [&](const Stage& stage, const std::string& name) {
            display.capture(stage, folder.add(name + ".png"));
        });
        chapter.play(tour);
        std::cout << "Played " << chapter.name << "; its pictures are in " << folder.path << '\n';
        hasPlayed = true;
    }
    if (!hasPlayed) throw std::runtime_error("The tour has no chapter " + options.chapter);
}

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
    constexpr auto FRAME = std::chrono::nanoseconds(1'000'000'000 / FRAMES_PER_SECOND);
    Input input(display, game);
    for (Time::time_point due = Time::now(); !display.isQuitting();) {
        input.poll();
        game.frame();
        display.show(game.stage);
        // A late frame is not made up for: the game slows down rather than jumps.
        due = std::max(due + FRAME, Time::now());
        std::this_thread::sleep_until(due);
    }
    game.exit();
}

void play(const Options& options) {
    // First, so that a second copy ends before it has opened a window.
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
    Application app(platform, options.level, options.screen);
    runFrames(display, app.game);
}

}  // namespace
}  // namespace ravel

int main(int count, char** arguments) {
    using ravel::Options;
    try {
        const Options options = Options::parse({arguments + 1, arguments + count});
        if (options.isHelp) {
            std::cout << Options::usage();
        } else {
            options.tour.empty() ? ravel::play(options) : ravel::playTour(options);
        }
        return 0;
    } catch (const std::invalid_argument& problem) {
        std::cerr << problem.what() << "\n\n" << Options::usage();
        return 2;
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return 1;
    }
}
