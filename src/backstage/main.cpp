// The developers' program: the tour, the gallery and the theatre.
#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <iostream>

#include "app/Play.h"
#include "backend/Display.h"
#include "backstage/DeveloperScreens.h"
#include "backstage/FakeServer.h"
#include "backstage/tour/Png.h"
#include "backstage/tour/Tour.h"
#include "backstage/tour/TourFolder.h"

namespace ravel {
namespace {

// Ends with a colon because `main` appends the game's own options to it.
constexpr const char* USAGE = R"(ravelmoor-backstage [options]
  --tour DIR      plays itself through all screens, off screen, and saves pictures there
  --chapter NAME  only that chapter of the tour
  --chapters      lists them, with the sizes at which the tests play them
  --language XX   what the tour's player speaks (en)
  --server        a scripted server answers, with a tournament; the gallery's page Online opens it
  --screen NAME   straight to a screen: gallery, theatre, or one that nothing in the game opens
and those of the game:
)";

// Sorts the command line into the options of this program and the rest, which it keeps in order
// for the game.
struct Request {
    std::string tour, chapter, screen, language = "en";
    bool listsChapters = false;
    bool hasServer = false;
    // These point to the words of the command line and own nothing. The words live until the
    // program ends.
    std::vector<const char*> forGame{};

    explicit Request(std::span<char* const> arguments) {
        for (std::size_t i = 0; i < arguments.size(); ++i) {
            const std::string_view name = arguments[i];
            // The field that takes the next word as its value; null for options without a value
            // and for those of the game.
            std::string* value = name == "--tour"       ? &tour
                                 : name == "--chapter"  ? &chapter
                                 : name == "--screen"   ? &screen
                                 : name == "--language" ? &language
                                                        : nullptr;
            if (name == "--chapters") {
                listsChapters = true;
            } else if (name == "--server") {
                hasServer = true;
            } else if (!value) {
                // Unknown words aren't rejected here. For `--tour out` followed by a game option
                // and its value, `tour` becomes "out" and the last two words are passed on to
                // `Options::parse`.
                forGame.push_back(arguments[i]);
            } else if (++i < arguments.size()) {
                *value = arguments[i];
            } else {
                throw std::invalid_argument(std::string(name) + " needs a value");
            }
        }
    }
};

void listChapters() {
    for (const auto& [name, chapter] : TourChapter::all()) {
        std::cout << name << " 1366x768\n";
        // A chapter of shape `One` gets a single line; others get three, one for each size.
        if (chapter->shapes == TourChapter::Shapes::One) continue;
        for (const char* size : {"1024x768", "1600x720"}) std::cout << name << ' ' << size << '\n';
    }
}

// Plays one chapter with a folder of its own. Its saves go into "documents" there, so they don't
// mix with those of other chapters.
void play(const TourChapter& chapter, const Request& request, const Options& options,
          Display& display) {
    const TourFolder folder(request.tour + "/" + chapter.name);
    // `platform` only points to the device, so the device is declared before the tour and outlives
    // it.
    Device device;
    device.facts.language = request.language;
    Platform platform = platformOf(options, display);
    platform.device = &device;
    platform.folders.documents = folder.add("documents");
    Tour tour(platform, [&](const Stage& stage, const std::string& name) {
        // Runs each time the tour asks for a picture, and names the file after the picture.
        writePng(folder.add(name + ".png"), display.capture(stage));
    });
    chapter.play(tour);
    std::cout << "Played " << chapter.name << "; its pictures are in " << folder.path << '\n';
}

/// Keeps large blocks of memory for the next use. By default they are returned to the system at
/// once, and getting new ones would take half of the tour's time.
void keepLargeBlocks() {
#ifdef M_MMAP_THRESHOLD
    // 2^25 bytes are 32 MiB. Smaller blocks now come from the heap, and up to 16 times as much,
    // 512 MiB, may stay free at its top before it is given back. Both numbers fit into an int.
    constexpr int MOST = 1 << 25;
    mallopt(M_MMAP_THRESHOLD, MOST);
    mallopt(M_TRIM_THRESHOLD, 16 * MOST);
#endif
}

void playTour(const Request& request, const Options& options) {
    // Lets Ctrl-C end the program. SDL would turn it into an event, which the tour doesn't read.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    const auto& chapters = TourChapter::all();
    // Checked before the display is created, so a mistyped name ends the program at once instead
    // of playing no chapter.
    if (!request.chapter.empty() && !chapters.contains(request.chapter))
        throw std::runtime_error("The tour has no chapter " + request.chapter);
    Display display(options.width, options.height, true);
    keepLargeBlocks();
    for (const auto& [name, chapter] : chapters) {
        if (request.chapter.empty() || request.chapter == name)
            play(*chapter, request, options, display);
    }
}

// Chooses one job: the list of chapters wins over the tour, and the tour over normal play.
// `--chapter` and `--language` only affect the tour, `--screen` and `--server` only normal play.
int run(std::span<char* const> arguments) {
    const Request request(arguments);
    const Options options = Options::parse(request.forGame);
    if (request.listsChapters) {
        listChapters();
    } else if (!request.tour.empty()) {
        playTour(request, options);
    } else {
        // The server is always set up, but the game gets it only with `--server`; otherwise it
        // gets a null back end. It is declared here so that it lives as long as the game runs.
        FakeServer server;
        setGoodDay(server);
        play(options, request.screen, addDeveloperScreens,
             {.backEnd = request.hasServer ? &server : nullptr});
    }
    return EXIT_SUCCESS;
}

}  // namespace
}  // namespace ravel

int main(int count, char** words) {
    using namespace ravel;
    return runProgram({words, words + count}, std::string(USAGE) + Options::usage(), run);
}
