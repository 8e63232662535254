#include "model/map/EnergySupply.h"

#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {

EnergySupply::EnergySupply(LoadSave& saves, GameData& data, Observer& observer, Seconds period)
    : data_(data), observer_(observer), period_(period) {
    saves.addSection(
        {[this](Json& record) { objectAt(objectAt(record, "save"), "mapMenu")["time"] = time_; },
         [this](const Json& record) {
             time_ = valueOr(member(member(record, "save"), "mapMenu"), "time", data_.getTime());
         },
         [this] { time_ = data_.getTime(); }});
}

Seconds EnergySupply::checkEnergy() {
    const Seconds now = data_.getTime();
    // The device's clock was set back.
    time_ = std::min(time_, now);
    if (const Seconds points = (now - time_) / period_; points > 0) {
        time_ = now;
        observer_.dispatchEvent(ADD_ENERGY,
                                static_cast<int>(std::min<Seconds>(points, GameData::MAX_ENERGY)));
    }
    return data_.energy() < GameData::MAX_ENERGY ? time_ + period_ : 0;
}

}  // namespace ravel
