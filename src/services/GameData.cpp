/*
 * Changes gems and energy in answer to events and adds the player's section to the save. A gem
 * change asks for a save at once, while an energy change waits for the next one.
 */
#include "services/GameData.h"

#include "services/GameEvents.h"
#include "services/LoadSave.h"
#include "services/SaveValue.h"

namespace ravel {

GameData::GameData(Scope& scope, Observer& observer, LoadSave& saves) {
    observer.addEventListener(scope, ADD_GEM, [this, &saves](int amount) {
        gems_ += amount;
        saves.save();
    });
    observer.addEventListener(scope, ADD_ENERGY, [this](int amount) {
        // Gains stop at the maximum: 48 and 5 more give 50.
        energy_ = std::min(energy_ + amount, MAX_ENERGY);
    });

    const auto write = [this](Json& record) {
        record["gems"] = gems_;
        record["energy"] = energy_;
        record["gameMode"] = gameMode;
        Json& save = objectAt(record, "save");
        save["isMusicOn"] = isMusicOn;
        save["isSoundOn"] = isSoundOn;
    };
    const auto read = [this](const Json& record) {
        gems_ = valueOr(record, "gems", START_GEMS_COUNT);
        energy_ = valueOr(record, "energy", MAX_ENERGY);
        // Keeps the mode within the three factors of gameModeMoneyArray: a stored 7 becomes 3.
        gameMode = std::clamp(valueOr(record, "gameMode", 1), 1, 3);
        const Json& save = member(record, "save");
        isMusicOn = valueOr(save, "isMusicOn", true);
        isSoundOn = valueOr(save, "isSoundOn", true);
    };
    // A new game reads an empty record, so the defaults above serve both it and missing fields.
    saves.addSection({write, read, [read] { read({}); }});
}

}  // namespace ravel
