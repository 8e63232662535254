// A temporary folder for the saves of one run.
#pragma once

#include "backstage/TempFolder.h"
#include "model/Game.h"

namespace ravel {

class SaveFolder : public TempFolder {
public:
    /// The names of all saves in tests/saves. Each has the name of the last battle won in it.
    static const std::vector<std::string>& namesOfAll();
    /// Copies the save of that name from tests/saves into this folder.
    void copySave(const std::string& name) const;
    /// Copies all files of `folder` except drafts. A game may be writing there; a program that
    /// starts after a crash would find the same files.
    void copyAll(const std::string& folder) const;
    /// A machine without a window that keeps its saves in this folder. By default its date is later
    /// than those of all saves in tests/saves.
    Platform platform(std::uint64_t seed, Seconds today = 1'790'000'000) const;
};

}  // namespace ravel
