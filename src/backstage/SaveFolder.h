// A folder for the saves of one run: empty at first, and gone afterwards.
#pragma once

#include "backstage/TempFolder.h"
#include "model/Game.h"

namespace ravel {

class SaveFolder : public TempFolder {
public:
    /// The names of the saves in tests/saves, each the battle that was won last in it.
    static const std::vector<std::string>& namesOfAll();
    /// Copies one of those.
    void copySave(const std::string& name) const;
    /// Copies all that is in that folder, as a program finds it that was stopped now: a game may
    /// still write there, and nobody reads its drafts.
    void copyAll(const std::string& folder) const;
    /// A machine without a window that keeps its saves here, by default on a day later than all of
    /// tests/saves.
    Platform platform(std::uint64_t seed, Seconds today = 1'790'000'000) const;
};

}  // namespace ravel
