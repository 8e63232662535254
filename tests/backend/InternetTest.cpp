/*
 * Tests HTTP transfers and connection probes against a loopback server whose replies the tests
 * script piece by piece. A test sends its request with ask(), which returns once the server holds
 * it, then lets the server speak or hang up, and collects the result with awaitAnswer(). All
 * waiting goes through runUntil(), which keeps the stage running in between.
 */
#include <thread>

#include "backend/Internet.h"
#include "support/Folders.h"
#include "support/LoopbackServer.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using Response = Network::Response;

struct Http : TestStage {
    Http() { ::setenv("no_proxy", "*", 1); }

    void runUntil(const std::function<bool()>& condition) {
        // The condition is tested before the counter, so one that already holds costs no step.
        // After 10,000 rounds, at least ten seconds, the wait throws instead of hanging.
        for (int left = 10'000; !condition(); --left) {
            if (left == 0) throw std::runtime_error("waited in vain");
            run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    /// Sends a request, and returns when the server has it.
    void ask(Scope& asker, Network::Request request = {}) {
        // Replaces whatever address the caller gave, so tests can pass an empty one. Clearing the
        // old answer keeps awaitAnswer() from returning that of an earlier request.
        request.url = server.url();
        answer.reset();
        internet.get(asker, request, [this](const Response& response) { answer = response; });
        runUntil([this] { return server.hasRequest(); });
    }
    Response awaitAnswer() {
        runUntil([this] { return answer.has_value(); });
        return *answer;
    }

    Internet internet;
    LoopbackServer server;
    std::optional<Response> answer;
    const TempFolder folder;
    const std::string file = folder.path + "/bundle";
};

// Announces eight bytes but carries four, so the transfer stays open until " too" supplies the
// rest or the connection ends.
constexpr std::string_view HALF_A_REPLY = "HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf";

TEST_F(Http, FollowsARedirectIntoMemory) {
    LoopbackServer other;
    ask(scope);
    server.say("HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + other.url() + "\r\n\r\n");
    runUntil([&] { return other.hasRequest(); });
    other.say(std::string(HALF_A_REPLY) + " too");
    EXPECT_TRUE(awaitAnswer().isOk());
    EXPECT_EQ(answer->body, "half too");
}

TEST_F(Http, AFileAppearsOnlyWhenItIsWhole) {
    std::vector<Network::Progress> seen;
    ask(scope, {.url = "", .file = file, .onProgress = [&](auto now) { seen.push_back(now); }});
    server.say(HALF_A_REPLY);
    runUntil([&] { return !seen.empty() && seen.back() == Network::Progress{4, 8}; });
    EXPECT_FALSE(fileExists(file));
    server.say(" too");
    EXPECT_TRUE(awaitAnswer().isOk());
    EXPECT_EQ(seen.back().received, 8);
    EXPECT_EQ(readFile(file), "half too");
}

TEST_F(Http, AFailureIsReportedAndKeepsTheOldFile) {
    // Where the server hangs up, the timeout is long enough not to be the cause of the failure; in
    // the last case the server falls silent and the 500 ms run out. The fourth reply has no
    // Content-Length and sends 21 bytes where 20 are allowed, so the limit has to be checked
    // against what arrives.
    const struct {
        std::string_view said;
        bool hangsUp;
        std::int64_t largest = 100;
    } cases[]{{"HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", true},
              {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n", true},
              {HALF_A_REPLY, true},
              {"HTTP/1.1 200 OK\r\n\r\nmore than it may have", true, 20},
              {HALF_A_REPLY, false}};
    ASSERT_EQ(writeFile(file, "old"), std::nullopt);
    for (const auto& [said, hangsUp, largest] : cases) {
        ask(scope,
            {.url = "", .file = file, .largest = largest, .timeoutMs = hangsUp ? 30'000 : 500});
        server.say(said);
        if (hangsUp) server.hangUp();
        EXPECT_FALSE(awaitAnswer().isOk()) << said;
        EXPECT_EQ(readFile(file), "old");
        // A partial download must not stay behind beside the old file.
        EXPECT_THAT(listFiles(folder.path, ""), testing::ElementsAre("bundle"));
    }
}

TEST_F(Http, ATransferEndsWithItsScope) {
    Scope window(scope);
    ask(window, {.url = "", .file = file});
    // The reply is complete, so a missing answer can be put down to the end of the scope.
    server.say(std::string(HALF_A_REPLY) + " too");
    window.end();
    run(5);
    EXPECT_FALSE(answer);
    EXPECT_TRUE(listFiles(folder.path, "").empty());
}

TEST_F(Http, AProbeTellsWhetherAServerListens) {
    Network offline;
    // The temporary server is destroyed at the end of this statement, which leaves a port it no
    // longer listens on.
    const int deadPort = LoopbackServer().port;
    const std::tuple<Network*, int, bool> cases[]{{&internet, server.port, true},
                                                  {&internet, deadPort, false},
                                                  {&offline, server.port, false}};
    for (const auto& [network, port, isExpected] : cases) {
        std::optional<bool> isReachable;
        network->probe(scope, "127.0.0.1", port, 5000, [&](bool result) { isReachable = result; });
        EXPECT_FALSE(isReachable.has_value())
            << "the answer never comes before the call has returned";
        runUntil([&] { return isReachable.has_value(); });
        EXPECT_EQ(isReachable, isExpected);
    }
}

}  // namespace
}  // namespace ravel
