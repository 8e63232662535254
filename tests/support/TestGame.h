// A game without window and sound, on the real data. Any error in its log fails the test.
#pragma once

#include <gtest/gtest.h>

#include "model/Game.h"
#include "support/Folders.h"

namespace ravel {

/// The time at which a test's calendar stands until the test advances it: noon on 1 June 2026.
inline constexpr Seconds TEST_TIME = 1'780'315'200;

inline Platform testPlatform(const std::string& documents = {}) {
    Platform platform{shippedFolders()};
    platform.folders.documents = documents;
    platform.calendar = Calendar(TEST_TIME);
    platform.waitsForDisk = true;  // so that a second game can load what the first has saved
    platform.logSink = [](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error) ADD_FAILURE() << text;
    };
    return platform;
}

inline Platform platformWith(AdNetwork& films) {
    Platform platform = testPlatform();
    platform.providers.ads = &films;
    return platform;
}

inline void pressBack(Game& game) {
    for (const bool isDown : {true, false}) game.stage.key({Key::Name::Back, isDown});
}

/// Returns the number of frames until `condition` was true; -1 if it wasn't within `limit` frames.
inline int runUntil(Game& game, const std::function<bool()>& condition, int limit = 5000) {
    for (int frames = 0; frames <= limit; ++frames) {
        if (condition()) return frames;
        game.frame();
    }
    return -1;
}

/// Waits for something that has to happen. If it doesn't, the test fails instead of waiting for
/// ever.
inline void waitFor(Game& game, const std::string& what, const std::function<bool()>& condition) {
    if (runUntil(game, condition) < 0) throw std::runtime_error("Waited in vain for " + what);
}

class TestGame : public Game {
public:
    explicit TestGame(Platform platform = testPlatform()) : Game(std::move(platform)) {}

    void run(int frames) {
        for (int done = 0; done < frames; ++done) frame();
    }

    void tap(Vec2 point) {
        stage.touch(Touch::Phase::Began, 0, point);
        stage.touch(Touch::Phase::Ended, 0, point);
    }
    /// Waits until a player could see the object with that name, and taps its middle. Fails if
    /// there is none.
    void tapOn(std::string_view name) {
        const Ref<Node> node = stage.find(name);
        if (!node) FAIL() << "There is no " << name << " to tap";
        waitFor(*this, std::string(name) + " to be seen", [&] { return !node->isNew(); });
        tap(node->localToContent({}));
    }
    void drag(Vec2 from, Vec2 to, Touch::Phase end = Touch::Phase::Ended) {
        stage.touch(Touch::Phase::Began, 0, from);
        for (const Vec2 point : {(from + to) / 2, to}) stage.touch(Touch::Phase::Moved, 0, point);
        stage.touch(end, 0, to);
    }
    /// Drags the object `name` to the middle of the object `goalName`.
    void drag(std::string_view name, std::string_view goalName) {
        const Ref<Node> node = stage.find(name), goal = stage.find(goalName);
        if (!node) FAIL() << "There is no " << name;
        if (!goal) FAIL() << "There is no " << goalName;
        drag(node->localToContent({}), goal->localToContent({}));
    }
};

}  // namespace ravel
