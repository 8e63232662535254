/*
 * Connects the day and time of the daily chest to the save: they are written if present, read
 * back, or set to day 1 and the current time for a new game.
 */
#include "model/cards/DailyChest.h"

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {

DailyChest::DailyChest(LoadSave& saves, const GameData& data) {
    const auto write = [this](Json& record) {
        if (saveData_) {
            record["saveData"] = {{"day", saveData_->day}, {"time", saveData_->time}};
        } else {
            record.erase("saveData");
        }
    };
    const auto read = [this](const Json& record) {
        // Cleared first, so that a record without `saveData` doesn't leave the values of the
        // previous game.
        saveData_.reset();
        if (const Json& stored = member(record, "saveData"); stored.is_object()) {
            saveData_ = {valueOr(stored, "day", 1), valueOr<Seconds>(stored, "time", 0)};
        }
    };
    const auto newGame = [this, &data] { saveData_ = {.day = 1, .time = data.getTime()}; };
    saves.addSection({.write = write, .read = read, .newGame = newGame});
}

}  // namespace ravel
