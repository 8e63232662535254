// A folder for the saves of one run: empty at first, and gone afterwards.
#pragma once

#include <filesystem>

#include "model/Game.h"

namespace ravel {

class Suitcase {
public:
    Suitcase();
    Suitcase(const Suitcase&) = delete;
    Suitcase& operator=(const Suitcase&) = delete;
    ~Suitcase() { deleteFile(path); }

    /// What tests/saves has to put in: each has the name of the battle that was won last.
    static const std::vector<std::string>& saves();
    void pack(const std::string& save) const;
    /// All that is in the other one.
    void pack(const Suitcase& other) const;
    /// A machine without a window that keeps its saves here, on a day later than all of those.
    Platform platform(std::uint64_t seed) const;

    std::string path;
};

}  // namespace ravel
