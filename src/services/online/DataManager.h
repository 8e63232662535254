// Files of the assets that may or may not be there, read once. The game owns it. What the game
// can't do without is read with Record::load instead, which says what is wrong.
#pragma once

#include <map>

#include "engine/Record.h"

namespace ravel {

class DataManager {
public:
    explicit DataManager(std::string assetsFolder) : folder_(std::move(assetsFolder)) {}

    /// None if the file is missing or broken; it is then tried again the next time.
    std::optional<Record> getJson(const std::string& path);
    /// The files have changed: all is read anew.
    void eventDataLoaded() { cash_.clear(); }

private:
    std::string folder_;
    std::map<std::string, Record> cash_;
};

}  // namespace ravel
