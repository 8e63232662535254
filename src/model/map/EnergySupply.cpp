/*
 * Derives energy from the clock instead of counting ticks, so time away from the game counts too.
 * The only state is `growingSince_`, which the constructor ties to the save. The points themselves
 * are paid through the `ADD_ENERGY` event.
 */
#include "model/map/EnergySupply.h"

#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {

EnergySupply::EnergySupply(LoadSave& saves, GameData& data, Observer& observer, Seconds period)
    : data_(data), observer_(observer), period_(period) {
    // The three functions write the time, read it and reset it. They hold `this`, so the object
    // must stay in place as long as `saves` may call them. A save without a time starts growing
    // now.
    saves.addSection({[this](Json& record) {
                          objectAt(objectAt(record, "save"), "mapMenu")["time"] = growingSince_;
                      },
                      [this](const Json& record) {
                          growingSince_ = valueOr(member(member(record, "save"), "mapMenu"), "time",
                                                  data_.getTime());
                      },
                      [this] { growingSince_ = data_.getTime(); }});
}

Seconds EnergySupply::checkEnergy() {
    const Seconds now = data_.getTime();
    // If the device's clock was set back, the next point begins to grow now.
    growingSince_ = std::min(growingSince_, now);
    const Seconds grown = (now - growingSince_) / period_;
    if (grown > 0) {
        growingSince_ = now;
        // The limit is applied before the cast, so even a very long absence fits into an `int`.
        const auto points = static_cast<int>(std::min<Seconds>(grown, GameData::MAX_ENERGY));
        observer_.dispatchEvent(ADD_ENERGY, points);
    }
    const bool isFull = data_.energy() >= GameData::MAX_ENERGY;
    // This is a moment, not a duration: growing since 1000 with a period of 600 gives 1600.
    return isFull ? 0 : growingSince_ + period_;
}

}  // namespace ravel
