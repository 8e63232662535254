// A temporary folder in which one run of the game keeps its saves.
#pragma once

#include "backstage/TempFolder.h"
#include "model/Game.h"

namespace ravel {

class SaveFolder : public TempFolder {
public:
    /// The names of all saves in tests/saves. Each save is named after the last battle that the
    /// player has won in it.
    static const std::vector<std::string>& namesOfAll();
    /// Copies the save of that name from tests/saves into this folder.
    void copySave(const std::string& name) const;
    /// Copies all files of `folder` into this folder, except unfinished ones that a running game is
    /// still writing. The copy is what the game would find if it had crashed now.
    void copyAll(const std::string& folder) const;
    /// A machine without a window, on which the game keeps its saves in this folder. By default its
    /// date is later than those of all saves in tests/saves.
    Platform platform(std::uint64_t seed, Seconds today = 1'790'000'000) const;
};

}  // namespace ravel
