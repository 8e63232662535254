// What differs between one build of the game and another, and never changes while it runs.
#pragma once

#include <string>
#include <vector>

namespace ravel {

struct BuildFlags {
    bool isTest = false;      ///< the testers' tools exist
    bool isTestMode = false;  ///< the short start, without the services of a phone
    bool isOffline = true;    ///< the first screen waits for no new content
    bool isShowAds = false;   ///< an ad without a reward comes before the map

    /// It begins in a late battle, and gems don't save.
    bool isTestStart() const { return isTest && isTestMode; }
};

/// data/settings.json: what whoever publishes the game fills in.
struct Settings {
    /// Throws DataError.
    static Settings load(const std::string& dataFolder);

    std::string supportAddress{};
    // Pages on the web.
    std::string storePage{};
    std::string socialPage{};
    std::string communityPage{};
    std::string donationPage{};
    std::string privacyPage{};
    /// The game is online if it can reach this host.
    std::string probeHost{};
    /// Opens ciphered saves. The game itself writes none.
    std::string savePassPhrase{};
    std::vector<std::string> testerIds{};
};

}  // namespace ravel
