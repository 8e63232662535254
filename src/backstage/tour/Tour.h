// The game played by a script, through real touches, as fast as the machine can. It fails on any
// error in the log, on controls that lie off the screen and on texts that are hard to read (see
// TextChecks.h). With a camera it leaves a named picture of every step; without one, the same run
// serves as a headless test.
#pragma once

#include <map>

#include "app/Application.h"
#include "backstage/tour/Film.h"

namespace ravel {

class Tower;
struct FakeServer;

class Tour {
public:
    using Camera = std::function<void(const Stage& stage, const std::string& name)>;

    /// `platform` names the documents folder, which restarts share.
    Tour(Platform platform, Camera camera);
    ~Tour();

    /// Ends the program, if it runs, and starts it anew.
    void start(const std::string& level = {}, const std::string& screen = {});
    /// The same, straight to the map, whatever the player has won; and waits for it.
    void startAtMap();
    /// Waits for the comic that was asked for, and taps through all its pages.
    void skipComic();
    /// Of the starts to come.
    BuildFlags& flags() { return platform_.flags; }
    /// From the next start on, the program has this server.
    FakeServer& server();
    /// The same: whether battles give their lessons, which leave no choice to whoever plays them.
    bool isShowHelp = false;
    Application& app() const { return *app_; }
    Game& game() const { return app_->game; }
    GameEngine& battle() const;

    void wait(Duration time);
    /// Fails if `condition` doesn't come true within the limit.
    void waitFor(const std::string& what, const std::function<bool()>& condition,
                 Duration limit = ms(10'000));
    /// Until an object of that name is shown and the curtain is open.
    Ref<Node> waitFor(const std::string& name, Duration limit = ms(10'000));
    void expect(bool isSo, const std::string& what) const;

    /// Waits for the object of that name to come to rest, and taps its middle.
    void tap(const std::string& name);
    void tap(Vec2 onScreen);
    /// Opens the ring of the battle's tower at that spot, counted from 0.
    Tower& openMenu(std::size_t spot);
    /// The same, and both taps on one of its controls.
    void choose(std::size_t spot, const std::string& control);
    void drag(Vec2 from, Vec2 to);
    /// Brings that place to the middle of the map, which must be shown.
    void lookAt(const std::string& place);
    void pressBack();

    /// Lets the screen settle, checks it, and takes a picture.
    void picture(const std::string& name, Duration settling = ms(700));
    /// The same at once, for a chapter that checks the texts itself.
    void pictureOnly(const std::string& name);
    /// Plays on for as long as the take lasts, and leaves its shots as one picture.
    void film(const std::string& name, const Take& take);

private:
    void step();
    void keep(const Stage& stage, const std::string& name);
    void checkReach(const Node& node) const;
    void checkTexts(const std::string& picture, bool isAtRest) const;

    std::vector<std::string> errors_;  // the program adds to them until it is gone
    Platform platform_;
    Camera camera_;
    std::unique_ptr<FakeServer> server_;
    std::unique_ptr<Application> app_;
    int pictureCount_ = 0;
};

/// A part of the tour that begins without a save and throws if something is wrong. It makes itself
/// known from its own file, and is a test of its own.
class TourChapter {
public:
    /// At which shapes of the screen the tests play it.
    enum class Shapes { All, One };

    TourChapter(std::string name, std::function<void(Tour&)> play, Shapes shapes = Shapes::All);
    TourChapter(const TourChapter&) = delete;
    TourChapter& operator=(const TourChapter&) = delete;

    /// By their names.
    static const std::map<std::string, const TourChapter*>& all();

    const std::string name;
    const std::function<void(Tour&)> play;
    const Shapes shapes;
};

}  // namespace ravel
