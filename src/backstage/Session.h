// The real program in the hands of somebody who sees what is on the screen and only touches it: the
// tour's script, or the player of a whole journey. It runs as fast as the machine can, and fails on
// any error in the log.
#pragma once

#include "app/Application.h"
#include "backstage/Thumb.h"

namespace ravel {

struct FakeServer;
class Network;

class Session {
public:
    /// `platform` names the documents folder, which restarts share.
    explicit Session(Platform platform);
    virtual ~Session();

    /// Ends the program, if it runs, and starts it anew. The calendar goes on from where it was.
    void restart(const Shortcut& shortcut = {}, void (*addMore)(Game&) = nullptr);
    /// Those of the next `restart()`; the program that runs keeps its own.
    BuildFlags& flags() { return platform_.flags; }
    /// A server that follows a script, at first that of a good day.
    FakeServer& server() const { return *server_; }
    /// From the next `restart()` on the program is connected to it.
    void useServer();
    /// From the next `restart()` on the program finds itself online, though nothing can be fetched.
    void goOnline();
    Application& app() const { return *app_; }
    Game& game() const { return app_->game; }

    void wait(Duration time);
    /// Fails if `condition` doesn't come true within the limit.
    void waitFor(const std::string& what, const std::function<bool()>& condition,
                 Duration limit = ms(10'000));
    /// Until an object of that name is shown and the curtain is open.
    Ref<Node> waitFor(const std::string& name, Duration limit = ms(10'000));
    /// Throws unless that `isSo`, and for any error in the log.
    void expect(bool isSo, const std::string& what) const;
    /// Throws if it has an error.
    void checkLog() const;

    /// Waits until the object of that name has come to rest and takes touches, and answers where
    /// its middle is.
    Vec2 placeOf(const std::string& name);
    /// Taps it there.
    void tap(const std::string& name);
    /// As well as a thumb can.
    virtual void tap(Vec2 onScreen);
    /// The finger rests before it is lifted, if need be, so that nothing glides on.
    virtual void drag(Vec2 from, Vec2 to, Duration rest = frames(0));
    void pressBack();

protected:
    const Platform& platform() const { return platform_; }
    /// One frame.
    virtual void step();
    void tapWith(Random& thumb, Vec2 onScreen);
    /// An error in the log that is no fault of the program.
    virtual bool isExcused(const std::string& /*error*/) const { return false; }

private:
    std::vector<std::string> errors_;  // the program adds to them until it is gone
    Platform platform_;
    Random thumb_;
    std::unique_ptr<FakeServer> server_;
    std::unique_ptr<Network> network_;
    std::unique_ptr<Application> app_;
};

}  // namespace ravel
