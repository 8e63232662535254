/*
 * Runs `ContentBundles` through the download of extra content, from the server's list of names to
 * the unpacked files. `FakeServer` says which bundles exist and where they are, and
 * `LoopbackServer` plays the download host, with raw HTTP replies written by the tests. The
 * fixture moves the game on frame by frame and answers requests as they come. The tests then look
 * at the files, the texts, the saved list of bundles and the number of times the server was asked
 * for one.
 */
#include <thread>

#include "backend/Internet.h"
#include "backstage/FakeServer.h"
#include "engine/Task.h"
#include "model/map/LevelsManager.h"
#include "model/online/ContentBundles.h"
#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "support/Archive.h"
#include "support/LoopbackServer.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// Reports that the internet can be reached, since tests reach only this machine.
struct SmallInternet final : Internet {
    // Has its response ready at the first `advance`, so a connection check succeeds without
    // waiting.
    struct Connected final : Transfer {
        std::optional<Response> advance() override { return Response{}; }
    };
    std::unique_ptr<Transfer> connect(const std::string&, int, int) override {
        return std::make_unique<Connected>();
    }
};

struct Bundles : testing::Test {
    // The proxy setting makes the download go straight to the loopback server, even on a machine
    // whose environment names a proxy.
    Bundles() {
        ::setenv("no_proxy", "*", 1);
        // Only NEW can be a bundle. The next two names would lead out of the content folder and
        // the last is empty; the tests expect that none of the three gets into the saved list.
        server.answer("ADD_BUNDLE_GET", {{"MAIN", {"NEW", "../save", "/etc/passwd", ""}}});
        server.answer("NEW", {{"url", loopback.url()}});
        game.saves.init();
        game.levels.addLevel("level2")->progress = 3;
    }
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.network = &internet;
        platform.providers.backEnd = &server;
        platform.flags.isOffline = false;
        return platform;
    }
    /// Runs the two tasks that the curtain waits for, while the server answers every request with
    /// `said`. True if both have ended.
    bool letsPlayerIn(const std::string& said) {
        // The second task is started only if the first has ended, as `&&` stops at the first
        // false.
        return finishes(content.onStart(), said) && finishes(content.onShowMap(), said);
    }
    bool finishes(Task task, const std::string& said) {
        const Handle running = game.scope.start(std::move(task));
        int frame = 0;
        // The frame comes first, since it is the game that makes the request. The reply is
        // followed by a hang-up, so a body shorter than announced ends there instead of being
        // waited for.
        do {
            game.run(1);
            if (loopback.hasRequest()) {
                loopback.say(said);
                loopback.hangUp();
            }
            // Gives the real sockets time between frames. With at most 3000 frames a task that
            // hangs is given up after little more than half a second of sleep.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            ++frame;
        } while (running.isActive() && frame < 3000);
        return !running.isActive();
    }
    static Task waitAMinute() { co_await ms(60'000); }
    // The length is passed separately so that a reply can announce more than it sends.
    static std::string reply(const std::string& body, std::size_t length) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body;
    }
    // The names of the unpacked bundles as they would be written to the save.
    Json updates() { return game.saves.getDataToSave().at("save").at("updates"); }

    // The order matters: `platform()` uses the folder, the internet and the server to build
    // `game`, and `content` needs `game`.
    const TempFolder documents;
    SmallInternet internet;
    LoopbackServer loopback;
    FakeServer server;
    TestGame game{platform()};
    ContentBundles content{game};
};

TEST_F(Bundles, AreDownloadedOnceUnpackedAndRemembered) {
    const std::string oldText = game.texts.getText("b_buy");
    // The bundle replaces one English text and brings a German file that isn't valid JSON. The
    // other English texts and the whole German table must outlast that.
    const std::string archive = archiveOf(
        {{"json/new.json", "{}"}, {"texts/en.json", R"({"b_ok": "Aye"})"}, {"texts/de.json", "["}});
    EXPECT_TRUE(letsPlayerIn(reply(archive, archive.size())));
    EXPECT_EQ(readFile(content.folder() + "/json/new.json"), "{}");
    EXPECT_EQ(game.texts.getText("b_ok"), "Aye");
    EXPECT_EQ(game.texts.getText("b_buy"), oldText);
    EXPECT_GT(game.texts.table("de").size(), 1000U);
    EXPECT_EQ(updates(), Json{"NEW"});
    EXPECT_FALSE(fileExists(documents.path + "/downloads/NEW.zip"));
    // The empty reply would be useless as a download. The player still gets in, and the count
    // below stays at 1, because nothing is asked for again.
    EXPECT_TRUE(letsPlayerIn(""));
    EXPECT_EQ(server.count("NEW"), 1);
}

TEST_F(Bundles, LetThePlayerInEvenIfTheDownloadFails) {
    // The second entry would land beside the content folder. The harmless first one must not be
    // left behind either.
    const std::string evil = archiveOf({{"good", "x"}, {"../save.json", "x"}});
    const std::string whole = archiveOf({{"good", "x"}});
    // In turn: an archive cut off after 20 bytes, a body announced as 2^40 bytes with nothing
    // sent, an HTTP error, and a complete archive with a path that leads outside.
    for (const std::string& said :
         {reply(whole.substr(0, 20), whole.size()), reply("", std::size_t{1} << 40),
          std::string("HTTP/1.1 404 Not Found\r\n\r\n"), reply(evil, evil.size())}) {
        SCOPED_TRACE(said);
        // The count goes on through the loop, so each round compares with its own start.
        const int before = server.count("NEW");
        EXPECT_TRUE(letsPlayerIn(said));
        EXPECT_GT(server.count("NEW"), before);
        EXPECT_EQ(updates(), Json::array());
        EXPECT_FALSE(fileExists(content.folder() + "/good"));
        EXPECT_FALSE(fileExists(documents.path + "/save.json"));
        EXPECT_TRUE(finishes(waitAMinute(), said));  // until the game stops trying
    }
}

TEST_F(Bundles, ABrokenArchiveIsDownloadedAgainAtOnce) {
    const std::string whole = archiveOf({{"good", "x"}});
    // The announced 7 bytes are the true length of the body, so the download itself succeeds and
    // only the unpacking fails. The second task then fetches the bundle anew, without the wait
    // that the test above needs between its rounds.
    EXPECT_TRUE(finishes(content.onStart(), reply("rubbish", 7)));
    EXPECT_TRUE(finishes(content.onShowMap(), reply(whole, whole.size())));
    EXPECT_TRUE(fileExists(content.folder() + "/good"));
    EXPECT_EQ(server.count("NEW"), 2);
}

TEST_F(Bundles, NeedNoServer) {
    for (const auto status : {BackEndReply::Status::Absent, BackEndReply::Status::Failed}) {
        server.replies["ADD_BUNDLE_GET"] = BackEndReply{status};
        EXPECT_TRUE(letsPlayerIn(""));
    }
}

}  // namespace
}  // namespace ravel
