// Runs the real program for a player who only looks at the screen and touches it: a tour's script,
// or `Player`. Time passes as fast as the machine allows. Any error in the log makes the session
// fail.
#pragma once

#include "app/Application.h"
#include "backstage/Thumb.h"

namespace ravel {

struct FakeServer;
class Network;

class Session {
public:
    /// `platform` names the folder for saves, which stays the same after a restart.
    explicit Session(Platform platform);
    virtual ~Session();

    /// Ends the program if it runs, and starts it again. The calendar continues.
    void restart(const Shortcut& shortcut = {}, void (*addMore)(Game&) = nullptr);
    /// The flags for the next `restart()`; the running program keeps its own.
    BuildFlags& flags() { return platform_.flags; }
    /// A server with scripted answers; at first it answers everything.
    FakeServer& server() const { return *server_; }
    /// Connects the program to `server()` from the next `restart()` on.
    void useServer();
    /// Makes the program think that it is online from the next `restart()` on. It still can't fetch
    /// anything.
    void goOnline();
    Application& app() const { return *app_; }
    Game& game() const { return app_->game; }

    void wait(Duration time);
    /// Waits until `condition` returns true; throws if that takes longer than `limit`.
    void waitFor(const std::string& what, const std::function<bool()>& condition,
                 Duration limit = ms(10'000));
    /// Waits until an object of that name is shown and the curtain is open, and returns the object.
    Ref<Node> waitFor(const std::string& name, Duration limit = ms(10'000));
    /// Throws if `isSo` is false, or if the log has an error.
    void expect(bool isSo, const std::string& what) const;
    /// Throws if the log has an error.
    void checkLog() const;

    /// Waits until the object of that name rests on the screen and takes touches. Returns its
    /// position.
    Vec2 placeOf(const std::string& name);
    /// Waits in the same way, then taps the object.
    void tap(const std::string& name);
    /// Taps like a thumb: not quite at that point, and not quite still.
    virtual void tap(Vec2 onScreen);
    /// Drags from one point to the other. With `rest`, the finger stays there before it is lifted,
    /// so that a scroller doesn't glide on.
    virtual void drag(Vec2 from, Vec2 to, Duration rest = frames(0));
    void pressBack();

protected:
    const Platform& platform() const { return platform_; }
    /// Runs one frame.
    virtual void step();
    void tapWith(Random& thumb, Vec2 onScreen);
    /// True if the session should ignore this error in the log.
    virtual bool isExcused(const std::string& /*error*/) const { return false; }

private:
    std::vector<std::string> errors_;  // first, since the program adds to it until it ends
    Platform platform_;
    Random thumb_;
    std::unique_ptr<FakeServer> server_;
    std::unique_ptr<Network> network_;
    std::unique_ptr<Application> app_;
};

}  // namespace ravel
