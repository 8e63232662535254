// The options of the command line.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace ravel {

struct Options {
    /// Throws std::invalid_argument with an explanation if an option is wrong.
    static Options parse(std::span<const char* const> arguments);
    static const char* usage();

    int width = 1366;
    int height = 768;
    std::string documents;  ///< if empty, the user's own folder
    std::optional<std::uint64_t> seed;
    std::string level;  ///< if given, the game begins with this battle
    bool isOffscreen = false;
    bool isTest = false;
};

}  // namespace ravel
