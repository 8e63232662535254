// Additional content from the server, for builds that aren't `isOffline`. Each archive has a short
// code, is downloaded once and is then unpacked. The curtain waits for the files that the next
// screen needs; if the server or the network stops responding, the rest is loaded while the player
// plays.
#pragma once

#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class ContentBundles {
public:
    /// To be created before the save is loaded, since the save contains the list of downloaded
    /// archives.
    explicit ContentBundles(Game& game);

    /// Asks the server for its list and downloads what is new. Players who have won the first
    /// battles (`cloud` in data/map/world.json) wait for the files that they need to play on.
    Task onStart();
    /// Unpacks the downloaded archives before the map is built, and then uses their texts.
    Task onShowMap();

    /// The folder for the unpacked files.
    std::string folder() const;

private:
    using Codes = std::vector<std::string>;

    Task check();
    // These three functions download archives, although their names say the opposite.
    Task upload(Codes codes);
    Task uploadFile(std::string code, bool& isThere);
    void addToUploaded(const std::string& code);

    Task unzipAll();
    Task fetchAgain(std::string code);
    /// Waits while `isLoading` returns true, but stops when nothing has arrived for a while.
    Wait whileComing(std::function<bool()> isLoading);
    Wait mainFiles();
    bool isAnyMissing() const;
    std::string archiveOf(const std::string& code) const;
    Wait network();

    Game& game_;
    Scope scope_;
    Codes mainFiles_;
    Codes updates_;  ///< all archives that were ever downloaded
    Codes zips_;     ///< those of them that aren't unpacked yet
    Codes fetchedAgain_;
    bool isLoading_ = false;
    int quietSeconds_ = 0;
};

}  // namespace ravel
