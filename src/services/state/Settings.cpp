/*
 * Reads settings.json from the given data folder into a Settings value, one key per field.
 */
#include "services/state/Settings.h"

#include "engine/Record.h"

namespace ravel {

Settings Settings::load(const std::string& dataFolder) {
    const Record file = Record::load(dataFolder + "/settings.json");
    // Designated initializers must keep the order in which the struct declares its fields.
    Settings settings{
        .supportAddress = file.get<std::string>("supportAddress"),
        .storePage = file.get<std::string>("storePage"),
        .socialPage = file.get<std::string>("socialPage"),
        .communityPage = file.get<std::string>("communityPage"),
        .donationPage = file.get<std::string>("donationPage"),
        .privacyPage = file.get<std::string>("privacyPage"),
        .probeHost = file.get<std::string>("probeHost"),
        .savePassPhrase = file.get<std::string>("savePassPhrase"),
        .testerIds = file.get<std::vector<std::string>>("testerIds"),
    };
    // Has to stay behind the last read, so that a key counts as left over only if no field asked
    // for it.
    file.expectNoMoreKeys();
    return settings;
}

}  // namespace ravel
