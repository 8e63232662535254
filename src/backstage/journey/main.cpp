// journey --player careless|fair|clever [--seed N]: plays the whole game from an empty save, and
// tells of every battle. Its status is 0 only at the road's end.
#include <filesystem>
#include <iostream>

#include "backend/Desktop.h"
#include "backstage/journey/Player.h"

namespace ravel {
namespace {

constexpr const char* USAGE = "usage: journey --player careless|fair|clever [--seed N]\n";
/// A morning in spring.
constexpr Seconds FIRST_DAY = 1'775'030'400;

/// For the saves; empty, and gone afterwards.
class Suitcase {
public:
    Suitcase() : path(std::filesystem::temp_directory_path() / "journey-XXXXXX") {
        if (!mkdtemp(path.data())) throw std::runtime_error("There is no room for the saves");
    }
    Suitcase(const Suitcase&) = delete;
    Suitcase& operator=(const Suitcase&) = delete;
    ~Suitcase() { deleteFile(path); }

    std::string path;
};

int run(const std::string& player, std::uint64_t seed) {
    const Suitcase saves;
    Platform platform;
    platform.folders = installedFolders();
    platform.folders.documents = saves.path;
    platform.seed = seed;
    platform.calendar = Calendar(FIRST_DAY);
    platform.waitsForDisk = true;
    Session session(std::move(platform));
    Player traveller(session, Character::find(player), seed, std::cout);
    return traveller.travel() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace ravel

int main(int count, char** words) {
    std::string player;
    std::uint64_t seed = 1;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view name = words[i];
        if (name == "--player") player = words[i + 1];
        if (name == "--seed") seed = std::strtoull(words[i + 1], nullptr, 10);
    }
    if (player.empty() || count % 2 == 0) {
        std::cerr << ravel::USAGE;
        return EXIT_FAILURE;
    }
    try {
        return ravel::run(player, seed);
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return EXIT_FAILURE;
    }
}
