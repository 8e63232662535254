// Lets an automatic player play the game.
//
// journey --player careless|fair|clever [--seed N] [--until PLACE] [--details] [--saves DIR]
// plays the whole game and prints a line for each battle won. The exit status is 0 if the player
// reaches the road's end, or wins PLACE. The journey starts with an empty save. With --saves, it
// continues the saves in DIR and writes there.
//
// journey --player WHO --saves DIR --battles NAMES|modes [--rich] [--lines NAMES] [--heroes NAMES]
// fights each of these battles once, or all harder modes, with the cards and heroes saved in DIR.
// The saves in DIR don't change. --rich adds every card; --lines and --heroes allow only those
// tower lines and heroes (--heroes "" allows none). The exit status is 0 if all battles are won.
#include <iostream>
#include <sstream>

#include "app/Play.h"
#include "backstage/SaveFolder.h"
#include "backstage/journey/Player.h"
#include "backstage/journey/SingleBattles.h"

namespace ravel {
namespace {

constexpr const char* USAGE =
    "usage: journey --player careless|fair|clever [--seed N] [--until PLACE] [--details]"
    " [--saves DIR]\n"
    "       journey --player WHO --saves DIR --battles NAMES|modes [--rich]"
    " [--lines NAMES] [--heroes NAMES] [--seed N] [--details]\n";
/// The 1st of April 2026, 8:00 UTC. The date is fixed, so that a journey can be repeated.
constexpr Seconds FIRST_DAY = 1'775'030'400;

std::vector<std::string> split(const std::string& names) {
    std::vector<std::string> parts;
    std::istringstream in(names);
    for (std::string part; std::getline(in, part, ',');) parts.push_back(part);
    return parts;
}

struct Request {
    std::string player;
    std::uint64_t seed = 1;
    std::string goal;
    std::string saves;
    SingleBattles singles;
    bool isDetailed = false;

    explicit Request(std::span<char* const> words) {
        for (std::size_t i = 0; i < words.size(); ++i) {
            const std::string_view name = words[i];
            const bool hasValue = i + 1 < words.size();
            if (name == "--details") {
                isDetailed = true;
            } else if (name == "--rich") {
                singles.isRich = true;
            } else if (name == "--player" && hasValue) {
                player = words[++i];
            } else if (name == "--seed" && hasValue) {
                seed = std::stoull(words[++i]);
            } else if (name == "--until" && hasValue) {
                goal = words[++i];
            } else if (name == "--saves" && hasValue) {
                saves = words[++i];
            } else if (name == "--battles" && hasValue) {
                singles.battles = split(words[++i]);
            } else if (name == "--lines" && hasValue) {
                singles.lines = split(words[++i]);
            } else if (name == "--heroes" && hasValue) {
                singles.heroes = split(words[++i]);
            } else {
                throw std::invalid_argument("there is no option " + std::string(name));
            }
        }
        if (player.empty()) throw std::invalid_argument("--player is missing");
        if (saves.empty() && !singles.battles.empty())
            throw std::invalid_argument("--battles needs --saves");
    }
};

int run(const Request& request) {
    const Character& who = Character::find(request.player);
    const bool isJourney = request.singles.battles.empty();
    const SaveFolder folder;
    Platform platform = folder.platform(request.seed, FIRST_DAY);
    if (!isJourney) {
        folder.copyAll(request.saves);
    } else if (!request.saves.empty()) {
        platform.folders.documents = request.saves;
    }
    Session session(std::move(platform));
    Player player(session, who, request.seed, Diary(std::cout, request.isDetailed));
    if (!isJourney) return player.tryOut(request.singles) ? EXIT_SUCCESS : EXIT_FAILURE;
    return player.travel(request.goal) ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace ravel

int main(int count, char** words) {
    using namespace ravel;
    return runProgram({words, words + count}, USAGE,
                      [](std::span<char* const> arguments) { return run(Request(arguments)); });
}
