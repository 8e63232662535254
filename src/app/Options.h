// What the command line asks for.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace ravel {

struct Options {
    /// Throws std::invalid_argument with what is wrong.
    static Options parse(std::span<const char* const> arguments);
    static const char* usage();

    int width = 1366;
    int height = 768;
    std::string documents;  ///< empty: the user's own folder
    std::optional<std::uint64_t> seed;
    std::string level;  ///< straight into this battle
    bool isOffscreen = false;
    bool isTest = false;
};

}  // namespace ravel
