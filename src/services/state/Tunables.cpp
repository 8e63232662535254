/*
 * Walks a tree of JSON settings down to its single values and passes each one to the setter
 * offered under the same path, if its type and range fit.
 */
#include "services/state/Tunables.h"

#include "engine/Log.h"
#include "services/saves/SaveValue.h"
#include "services/saves/Saver.h"

namespace ravel {

bool Tunables::Tunable::accepts(const Json& value) const {
    // A whole number must be written as one: 3.0 is refused. Both limits are inclusive.
    if (isWhole ? !value.is_number_integer() : !value.is_number()) return false;
    return value.get<double>() >= least && value.get<double>() <= most;
}

void Tunables::addIt(const Json& settings, const std::string& path) {
    if (settings.is_object()) {
        for (const auto& [key, value] : settings.items()) addIt(value, path + ">" + key);
    } else if (settings.is_array()) {
        int place = 0;
        // Places count from 1: [5, 8] under "Shop>prices" sets "Shop>prices>1" to 5.
        for (const Json& value : settings) addIt(value, path + ">" + std::to_string(++place));
    } else {
        const auto found = offered_.find(path);
        const bool isTaken = found != offered_.end() && found->second.accepts(settings);
        if (isTaken) found->second.set(settings.get<double>());
        log_.info((isTaken ? "Set: " : "Ignored: ") + path + " = " + Saver::getString(settings));
    }
}

}  // namespace ravel
