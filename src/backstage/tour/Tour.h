// Plays the game by a script, through real touches. It fails if the log has an error, a control
// lies off the screen, or a text is hard to read. With a camera it saves pictures; without one it
// is a headless test.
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

    /// Restarts the program. If given, opens that level's battle or that screen at once.
    void start(const std::string& level = {}, const std::string& screen = {});
    /// Restarts the program on the map, even if the player hasn't got there yet, and waits for it.
    void startAtMap();
    /// Opens that screen with the event that the game uses, and waits for it.
    void show(ScreenId screen);
    /// Waits until the curtain has closed and opened again. Call this once the game has been asked
    /// for a screen.
    void waitForScreen();
    /// The battle of that level without its script, and so without lessons and scenes. A chapter
    /// can change it before `enterBattle`.
    BattlePlan planWithoutScript(const std::string& level) const;
    /// Opens the battle from any screen. Its first wave isn't called yet.
    void enterBattle(BattlePlan plan);
    /// Wins the first battles of the road with three stars, as if the map had already shown that.
    void winRoad(int battles);
    /// Waits for a comic, and taps through all its pages.
    void skipComic();
    /// Closes all open windows, such as offers that have opened by themselves.
    void closeWindows();
    /// True if the game gives lessons after the next `start`. During a lesson only certain controls
    /// can be touched.
    bool isShowHelp = false;
    GameEngine& battle() const;

    /// Opens the menu of the tower at that spot; the first spot is 0.
    Tower& openTowerMenu(std::size_t spot);
    /// Opens that menu and taps one of its controls twice, as needed to buy.
    void chooseAtTower(std::size_t spot, const std::string& control);
    /// Scrolls that place to the middle of the map, which must be shown.
    void lookAt(const std::string& place);

    /// Waits, takes a picture, and checks controls and texts. With `settling` 0, checks only for
    /// missing characters.
    void picture(const std::string& name, Duration settling = ms(700));
    /// Takes a picture at once and checks only the controls, for chapters that check the texts
    /// themselves.
    void pictureWithoutTextCheck(const std::string& name);
    /// Films the running game as `take` says, and saves the sheet as one picture.
    void film(const std::string& name, const Take& take);

private:
    void savePicture(const Stage& stage, const std::string& name);
    void checkControlsOnScreen(const Node& node) const;
    void checkTexts(const std::string& picture, bool isAtRest) const;

    Camera camera_;
    int pictureCount_ = 0;
};

/// A part of the tour. It starts without a save, and throws if something is wrong. Each chapter
/// registers itself, and is a test of its own.
class TourChapter {
public:
    /// The shapes of the screen at which the tests play the chapter.
    enum class Shapes { All, One };

    TourChapter(std::string name, std::function<void(Tour&)> play, Shapes shapes = Shapes::All);
    TourChapter(const TourChapter&) = delete;
    TourChapter& operator=(const TourChapter&) = delete;

    /// All chapters by name.
    static const std::map<std::string, const TourChapter*>& all();

    const std::string name;
    const std::function<void(Tour&)> play;
    const Shapes shapes;
};

}  // namespace ravel
