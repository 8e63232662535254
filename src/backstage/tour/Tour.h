// The game played by a script, through real touches. It fails on any error in the log, on controls
// that lie off the screen and on texts that are hard to read (see TextChecks.h). With a camera it
// leaves a named picture of every step; without one, the same run serves as a headless test.
#pragma once

#include <map>

#include "backstage/Session.h"
#include "backstage/tour/Film.h"
#include "model/levels/BattleSetup.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

class Tower;

class Tour : public Session {
public:
    using Camera = std::function<void(const Stage& stage, const std::string& name)>;

    /// What is sold for a limited time is gone by then.
    static constexpr Seconds PAST_ANY_OFFER = 8 * HOUR;

    Tour(Platform platform, Camera camera);

    /// Starts the program anew, if need be straight to a battle or a screen.
    void start(const std::string& level = {}, const std::string& screen = {});
    /// The same, straight to the map, whatever the player has won; and waits for it.
    void startAtMap();
    /// Asks for that screen as the game does, and waits for it.
    void show(ScreenId screen);
    /// Waits until the curtain has opened on a screen that the game has asked for, or soon will.
    void waitForScreen();
    /// That level's battle, for a chapter to change: without its script, and so without lessons and
    /// scenes.
    BattlePlan planWithoutScript(const std::string& level) const;
    /// Straight from any screen into that battle. Its first wave waits to be called.
    void enterBattle(BattlePlan plan);
    /// The first battles of the road are won with three stars, and the map has shown it.
    void winRoad(int battles);
    /// Waits for the comic that was asked for, and taps through all its pages.
    void skipComic();
    /// Leaves all that can be closed, such as offers that have opened by themselves.
    void closeWindows();
    /// Whether the game gives its lessons from the next `start` on. They leave no choice to whoever
    /// plays them.
    bool isShowHelp = false;
    GameEngine& battle() const;

    /// Opens the ring of the battle's tower at that spot, counted from 0.
    Tower& openTowerMenu(std::size_t spot);
    /// The same, and both taps on one of its controls.
    void chooseAtTower(std::size_t spot, const std::string& control);
    /// Brings that place to the middle of the map, which must be shown.
    void lookAt(const std::string& place);

    /// Lets the screen settle, checks it, and takes a picture.
    void picture(const std::string& name, Duration settling = ms(700));
    /// The same at once, for a chapter that checks the texts itself.
    void pictureWithoutTextCheck(const std::string& name);
    /// Plays on for as long as the take lasts, and leaves its shots as one picture.
    void film(const std::string& name, const Take& take);

private:
    void savePicture(const Stage& stage, const std::string& name);
    void checkControlsOnScreen(const Node& node) const;
    void checkTexts(const std::string& picture, bool isAtRest) const;

    Camera camera_;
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
