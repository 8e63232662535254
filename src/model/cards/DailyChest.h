// The record of the daily chest. No window opens that chest, but saves hold its record, and it is
// handed on as it was found.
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
