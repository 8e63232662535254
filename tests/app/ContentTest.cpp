#include <thread>

#include "backend/Internet.h"
#include "engine/Task.h"
#include "model/map/LevelsManager.h"
#include "model/online/ContentBundles.h"
#include "support/Archive.h"
#include "support/FakeServer.h"
#include "support/LoopbackServer.h"

namespace ravel {
namespace {

struct Bundles : testing::Test {
    Bundles() {
        ::setenv("no_proxy", "*", 1);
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
    /// What the curtain waits for, with a server that says this to every request.
    bool open(const std::string& said) {
        bool isOpen = false;
        const auto wait = [](ContentBundles& bundles, bool& isDone) -> Task {
            const Task start = bundles.onStart();
            co_await start;
            const Task map = bundles.onShowMap();
            co_await map;
            isDone = true;
        };
        game.scope.start(wait(content, isOpen));
        for (int frame = 0; frame < 3000 && !isOpen; ++frame) {
            game.run(1);
            if (loopback.hasRequest()) {
                loopback.say(said);
                loopback.hangUp();
            }
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return isOpen;
    }
    static std::string found(const std::string& body, std::size_t length) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body;
    }
    Json updates() { return game.saves.getDataToSave().at("save").at("updates"); }

    const TempFolder documents;
    Internet internet;
    LoopbackServer loopback;
    FakeServer server;
    TestGame game{platform()};
    ContentBundles content{game};
};

TEST_F(Bundles, AreFetchedOnceUnpackedAndRemembered) {
    const std::string archive = archiveOf({{"json/new.json", "{}"}});
    EXPECT_TRUE(open(found(archive, archive.size())));
    EXPECT_EQ(readFile(content.folder() + "/json/new.json"), "{}");
    EXPECT_EQ(updates(), Json{"NEW"});
    EXPECT_FALSE(fileExists(documents.path + "/downloads/NEW.zip"));
    EXPECT_TRUE(open(""));
    EXPECT_EQ(server.count("NEW"), 1);
}

TEST_F(Bundles, LetThePlayerInWhateverComes) {
    const std::string evil = archiveOf({{"good", "x"}, {"../save.json", "x"}});
    const std::string whole = archiveOf({{"good", "x"}});
    for (const std::string& said :
         {found(whole.substr(0, 20), whole.size()), found("", std::size_t{1} << 40),
          found(evil, evil.size()), std::string("HTTP/1.1 404 Not Found\r\n\r\n")}) {
        EXPECT_TRUE(open(said)) << said;
        EXPECT_EQ(updates(), Json::array());
        EXPECT_FALSE(fileExists(content.folder() + "/good"));
        EXPECT_FALSE(fileExists(documents.path + "/save.json"));
    }
}

TEST_F(Bundles, NeedNoServer) {
    for (const auto status : {BackEndReply::Status::Absent, BackEndReply::Status::Failed}) {
        server.replies["ADD_BUNDLE_GET"] = BackEndReply{status};
        EXPECT_TRUE(open(""));
    }
}

}  // namespace
}  // namespace ravel
