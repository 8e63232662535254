// Downloads additional content from the server, for builds that aren't `isOffline`. Each archive
// has a short code, is downloaded once and is then unpacked. The curtain waits for the files that
// the next screen needs. If the server or the network stops responding, the rest is loaded while
// the player plays.
#pragma once

#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class ContentBundles {
public:
    /// To be created before the save is loaded, since the save contains the list of downloaded
    /// archives.
    explicit ContentBundles(Game& game);

    /// Starts to download all archives of the server's list that are new. Players who have won the
    /// first battles (`cloud` in data/map/world.json) must wait here for the main files, because
    /// they need them to play on.
    Task onStart();
    /// Unpacks the downloaded archives before the map is built, and then uses their texts.
    Task onShowMap();

    /// The folder for the unpacked files.
    std::string folder() const;

private:
    using Codes = std::vector<std::string>;

    /// Gets the server's lists, and downloads first the main files and then all others.
    Task check();
    // `upload`, `uploadFile` and `addToUploaded` download archives, although their names say the
    // opposite.
    Task upload(Codes codes);
    Task uploadFile(std::string code, bool& isThere);
    void addToUploaded(const std::string& code);

    Task unzipAll();
    Task fetchAgain(std::string code);
    /// Waits while `isLoading` returns true. Stops waiting when nothing has arrived for PATIENCE
    /// seconds.
    Wait whileComing(std::function<bool()> isLoading);
    /// Waits until the main files are there.
    Wait mainFiles();
    bool isAnyMissing() const;
    std::string archiveOf(const std::string& code) const;
    /// Waits until there is a connection to the internet.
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
