// Runs the real game for an automatic player, who only looks at the screen and touches it. Time
// passes as fast as the machine allows. Any error in the log makes the session fail.
#pragma once

#include "app/Application.h"
#include "backstage/Thumb.h"

namespace ravel {

struct FakeServer;
class Network;

class Session {
public:
    /// The folder for saves is the one that `platform` names, also after a restart.
    explicit Session(Platform platform);
    virtual ~Session();

    /// Starts the game. If it is open already, closes it first; the new game goes on at the date
    /// and time of the old one.
    void restart(const Shortcut& shortcut = {}, void (*addMore)(Game&) = nullptr);
    /// The flags for the next `restart()`. The running game keeps the flags with which it was
    /// started.
    BuildFlags& flags() { return platform_.flags; }
    /// A server with scripted answers; at first those of `setGoodDay`.
    FakeServer& server() const { return *server_; }
    /// Connects the game to `server()` when `restart()` is called next.
    void useServer();
    /// After the next `restart()`, the game believes that it has an internet connection, but it
    /// still can't fetch anything.
    void goOnline();
    Application& app() const { return *app_; }
    Game& game() const { return app_->game; }

    void wait(Duration time);
    /// Waits until `condition` returns true; throws if that takes longer than `limit`.
    void waitFor(const std::string& what, const std::function<bool()>& condition,
                 Duration limit = ms(10'000));
    /// Waits until an object called `name` is shown and the curtain between two screens is open.
    /// Returns the object.
    Ref<Node> waitFor(const std::string& name, Duration limit = ms(10'000));
    /// Throws if `isSo` is false, or if the log has an error.
    void expect(bool isSo, const std::string& what) const;
    /// Throws if the log has an error.
    void checkLog() const;

    /// Waits until the object called `name` can be touched and no longer moves. Returns its
    /// position.
    Vec2 placeOf(const std::string& name);
    /// Waits until the object called `name` no longer moves, then taps it.
    void tap(const std::string& name);
    /// Taps like a real thumb, which misses the point slightly and moves a little.
    virtual void tap(Vec2 onScreen);
    /// Drags from one point to the other. The finger stays at the end for the time `rest` before it
    /// is lifted, so that a scroller doesn't glide on.
    virtual void drag(Vec2 from, Vec2 to, Duration rest = frames(0));
    void pressBack();

protected:
    const Platform& platform() const { return platform_; }
    /// Runs one frame of the game.
    virtual void step();
    void tapWith(Random& thumb, Vec2 onScreen);
    /// True if the session should ignore this error in the log.
    virtual bool isExcused(const std::string& /*error*/) const { return false; }

private:
    std::vector<std::string> errors_;  // first, because the game adds errors until it is destroyed
    Platform platform_;
    Random thumb_;
    std::unique_ptr<FakeServer> server_;
    std::unique_ptr<Network> network_;
    std::unique_ptr<Application> app_;
};

}  // namespace ravel
