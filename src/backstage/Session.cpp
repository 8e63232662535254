/*
 * Drives a real `Application` frame by frame and turns errors in its log into exceptions. Waits,
 * taps and drags all advance the game through `step`, which checks the log after the frame.
 * `restart` has to come before any of them, because there is no game until then. It is also the
 * moment when the settings collected in `platform_` reach a game.
 */
#include "backstage/Session.h"

#include "backstage/FakeNetwork.h"
#include "backstage/FakeServer.h"

namespace ravel {

// The seed is read from `platform_`, not from the parameter, which has been moved from by then.
// This relies on `platform_` being declared before `thumb_`.
Session::Session(Platform platform)
    : platform_(std::move(platform)),
      thumb_(platform_.seed),
      server_(std::make_unique<FakeServer>()) {
    setGoodDay(*server_);
    // The capture copies the previous sink before the assignment replaces it, so that sink still
    // gets every message. Errors are only stored here; `checkLog` throws them later, outside the
    // game's logging call.
    platform_.logSink = [this, sink = platform_.logSink](Log::Level level,
                                                         const std::string& text) {
        if (level == Log::Level::Error && !isExcused(text)) errors_.push_back(text);
        if (sink) sink(level, text);
    };
}

// Defined here because the header only declares `FakeServer` and `Network`, and a `unique_ptr`
// needs the complete type to delete its object.
Session::~Session() = default;

void Session::useServer() { platform_.providers.backEnd = server_.get(); }

void Session::goOnline() {
    if (!network_) network_ = std::make_unique<FakeNetwork>();
    platform_.network = network_.get();
}

void Session::restart(const Shortcut& shortcut, void (*addMore)(Game&)) {
    if (app_) platform_.calendar = game().calendar;
    // Destroys the old game before the new one is built. With the assignment alone, both would
    // exist for a while and share one folder for saves. The calendar has to be taken before this.
    app_.reset();
    app_ = std::make_unique<Application>(platform_, shortcut, addMore);
}

void Session::checkLog() const {
    if (!errors_.empty()) throw std::runtime_error("The log has an error: " + errors_.front());
}

void Session::expect(bool isSo, const std::string& what) const {
    // Comes first, so that an error in the log is reported rather than the failed expectation it
    // may have caused.
    checkLog();
    if (!isSo) throw std::runtime_error("Expected: " + what);
}

// Waits for pictures without letting game time pass, so that everything runs the same on every
// machine.
void Session::step() {
    game().frame();
    game().pictures.waitUntilReady();
    checkLog();
}

void Session::wait(Duration time) {
    for (int left = time.steps(); left > 0; --left) step();
}

void Session::waitFor(const std::string& what, const std::function<bool()>& condition,
                      Duration limit) {
    // The condition is tested before each frame and once after the last. With a limit of two
    // steps: test, step, test, step, test, throw. If it is true at once, no frame runs.
    for (int left = limit.steps(); !condition(); --left) {
        expect(left > 0, what);
        step();
    }
}

Ref<Node> Session::waitFor(const std::string& name, Duration limit) {
    waitFor(
        name + " is shown", [&] { return !app_->menus.isSwitching() && game().stage.find(name); },
        limit);
    return game().stage.find(name);
}

void Session::tap(const std::string& name) { tap(placeOf(name)); }

Vec2 Session::placeOf(const std::string& name) {
    const Ref<Node> node = waitFor(name);
    Vec2 place{-1000, -1000};  // off the screen
    // The object rests when two tests in a row, one frame apart, find the same position on the
    // visible screen. The starting value lies off the screen, so the first test can't succeed.
    waitFor(name + " comes to rest", [&] {
        const bool isSeen = node->opacity() > 0.3F && !node->isNew();
        if (!isSeen && !node->isRemoved()) return false;  // a removed object never rests
        const Vec2 before = place;
        place = node->localToContent({});
        return place == before && game().screen.visible().contains(place);
    });
    return place;
}

void Session::tap(Vec2 onScreen) { tapWith(thumb_, onScreen); }

void Session::tapWith(Random& thumb, Vec2 onScreen) {
    const ThumbTap tap(onScreen, thumb);
    // Each later position follows a frame, so the game sees the thumb move over time. A tap of
    // three frames sends Began, three times a step and Moved, then Ended.
    game().stage.touch(Touch::Phase::Began, 0, tap.at(0));
    for (int frame = 1; frame <= tap.frames(); ++frame) {
        step();
        game().stage.touch(Touch::Phase::Moved, 0, tap.at(frame));
    }
    game().stage.touch(Touch::Phase::Ended, 0, tap.at(tap.frames()));
    step();
}

void Session::drag(Vec2 from, Vec2 to, Duration rest) {
    constexpr int STEPS = 10;
    // One slip moves both ends, which keeps the drag's length and direction.
    const Vec2 slip = ThumbTap::slip(thumb_);
    from += slip;
    to += slip;
    game().stage.touch(Touch::Phase::Began, 0, from);
    for (int i = 1; i <= STEPS; ++i) {
        step();
        game().stage.touch(Touch::Phase::Moved, 0, lerp(from, to, static_cast<float>(i) / STEPS));
    }
    wait(rest);
    game().stage.touch(Touch::Phase::Ended, 0, to);
    step();
}

void Session::pressBack() {
    for (const bool isDown : {true, false}) game().stage.key({Key::Name::Back, isDown});
}

}  // namespace ravel
