// Content that the server adds to the game: archives, each known by a short code, which are
// fetched once and unpacked into a folder of their own. For builds that are not `isOffline`. The
// curtain waits for what the next screen needs, but not for a server or a network that has gone
// quiet: the rest comes while the player plays.
#pragma once

#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class ContentBundles {
public:
    /// Before the save is loaded, which remembers what has been fetched.
    explicit ContentBundles(Game& game);

    /// Asks for the list and fetches what is new. Whoever is past the first battles (`cloud` in
    /// data/map/world.json) waits for the files that are needed to play on.
    Task onStart();
    /// Unpacks what has come, before the map is built. Its texts hold from then on.
    Task onShowMap();

    /// Where the archives' files lie.
    std::string folder() const;

private:
    using Codes = std::vector<std::string>;

    Task check();
    // These three bring archives from the server to here, whatever their names say.
    Task upload(Codes codes);
    Task uploadFile(std::string code, bool& isThere);
    void addToUploaded(const std::string& code);

    Task unzipAll();
    Task fetchAgain(std::string code);
    /// Also ends when nothing has come for a while.
    Wait whileComing(std::function<bool()> isLoading);
    Wait mainFiles();
    bool isAnyMissing() const;
    std::string archiveOf(const std::string& code) const;
    Wait network();

    Game& game_;
    Scope scope_;
    Codes mainFiles_;
    Codes updates_;  ///< all that were ever fetched
    Codes zips_;     ///< those of them that are still to be unpacked
    Codes fetchedAgain_;
    bool isLoading_ = false;
    int quietSeconds_ = 0;
};

}  // namespace ravel
