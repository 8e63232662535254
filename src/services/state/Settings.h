// Settings that differ between builds of the game and never change while the game runs.
#pragma once

#include <string>
#include <vector>

namespace ravel {

struct BuildFlags {
    bool isTest = false;      ///< the testers' tools are available
    bool isTestMode = false;  ///< a short start that doesn't use the services of a phone
    bool isOffline = true;    ///< the first screen doesn't wait for new content
    bool isShowAds = false;   ///< an ad without a reward is shown before the map

    /// If true, the deck begins with a late battle, the tournament has sample data, and the game
    /// isn't saved when the number of gems changes.
    bool isTestStart() const { return isTest && isTestMode; }
};

/// The contents of data/settings.json. The publisher of the game fills them in.
struct Settings {
    /// Throws DataError.
    static Settings load(const std::string& dataFolder);

    std::string supportAddress{};
    // Web pages.
    std::string storePage{};
    std::string socialPage{};
    std::string communityPage{};
    std::string donationPage{};
    std::string privacyPage{};
    /// The game counts as online if this host can be reached.
    std::string probeHost{};
    /// Decrypts old saves. The game itself writes no encrypted ones.
    std::string savePassPhrase{};
    std::vector<std::string> testerIds{};
};

}  // namespace ravel
