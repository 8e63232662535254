// Plays the game by a script, through real touches. Throws if the log has an error, a control lies
// off the screen, or a text is hard to read. With a camera, the tour saves pictures; without one,
// it is a test that needs no window.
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

    /// After this time, all offers have expired.
    static constexpr Seconds PAST_ANY_OFFER = 8 * HOUR;

    Tour(Platform platform, Camera camera);

    /// Restarts the game. If `level` or `screen` is given, the game opens this level's battle or
    /// this screen at once.
    void start(const std::string& level = {}, const std::string& screen = {});
    /// Restarts the game on the map, even if the player hasn't reached the map yet. Waits until it
    /// is shown.
    void startAtMap();
    /// Opens `screen` as the game itself does, and waits until it is shown.
    void show(ScreenId screen);
    /// Waits until the curtain between two screens has closed and opened again. Call this when the
    /// game is about to show another screen.
    void waitForScreen();
    /// The battle of this level without its script, so without lessons and scenes. A chapter can
    /// change the plan before it calls `enterBattle`.
    BattlePlan planWithoutScript(const std::string& level) const;
    /// Opens the battle from any screen. The first wave hasn't been called yet.
    void enterBattle(BattlePlan plan);
    /// Wins this number of battles from the beginning of the road, with three stars each. The map
    /// then shows these wins without any animation.
    void winRoad(int battles);
    /// Waits for a comic, and taps through all its pages.
    void skipComic();
    /// Closes all open windows, such as offers that have opened by themselves.
    void closeWindows();
    /// Set this before `start`. If true, the game gives lessons, during which the player can touch
    /// only certain controls.
    bool isShowHelp = false;
    GameEngine& battle() const;

    /// Opens the menu of the tower on this spot. The first spot has the number 0.
    Tower& openTowerMenu(std::size_t spot);
    /// Opens the menu of the tower on this spot, and taps `control` twice, as a player must do to
    /// buy something.
    void chooseAtTower(std::size_t spot, const std::string& control);
    /// Taps something that is sold for money, and agrees when the store asks.
    void buyForMoney(const std::string& name);
    /// Scrolls the map until `place` is in its middle. The map must be shown.
    void lookAt(const std::string& place);

    /// Waits for the time `settling`, takes a picture, and checks controls and texts. If `settling`
    /// is 0, checks only for missing characters, because things on the screen may still be moving.
    void picture(const std::string& name, Duration settling = ms(700));
    /// Takes a picture at once. Checks only the controls, for chapters that check the texts
    /// themselves.
    void pictureWithoutTextCheck(const std::string& name);
    /// Takes a series of pictures of the running game, as `take` describes. Saves them side by side
    /// as one picture.
    void film(const std::string& name, const Take& take);

private:
    void savePicture(const Stage& stage, const std::string& name);
    void checkControlsOnScreen(const Node& node) const;
    void checkTexts(const std::string& picture, bool isAtRest) const;

    Camera camera_;
    int pictureCount_ = 0;
};

/// A part of the tour. It starts without a save, and throws if something is wrong. Each chapter is
/// a test of its own, and registers itself.
class TourChapter {
public:
    /// Whether the tests play the chapter on screens of all shapes, or only of one.
    enum class Shapes { All, One };

    TourChapter(std::string name, std::function<void(Tour&)> play, Shapes shapes = Shapes::All);
    TourChapter(const TourChapter&) = delete;
    TourChapter& operator=(const TourChapter&) = delete;

    /// All chapters, by their names.
    static const std::map<std::string, const TourChapter*>& all();

    const std::string name;
    const std::function<void(Tour&)> play;
    const Shapes shapes;
};

}  // namespace ravel
