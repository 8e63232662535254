// Keeps the record of the daily chest in the save. Nothing in the game opens this chest.
#pragma once

#include <optional>

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;

class DailyChest {
public:
    DailyChest(LoadSave& saves, const GameData& data);

private:
    struct Stored {
        int day;
        Seconds time;
    };

    std::optional<Stored> saveData_;
};

}  // namespace ravel
