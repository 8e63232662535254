// The base class of everything that stands on the map for a place. Each kind of place has a class
// of its own in `nodes/`, which uses the functions below; NodeKinds.cpp lists these classes. The
// object's origin is the place's position.
#pragma once

#include "engine/Scoped.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/map/MapMenu.h"
#include "screens/map/NodeKinds.h"
#include "ui/Countdown.h"
#include "ui/HelpElements.h"

namespace ravel {

class Window;

class MapNode : public Scoped<> {
public:
    MapNode(MapMenu& map, const NodeData& data, Standing standing);

    Game& game;
    MapMenu& map;
    const NodeData& levelData;
    const bool isOpeningNow;  ///< the place opens right now
    const bool isPreview;     ///< closed, or opens later in this visit; taps do nothing

    /// The save's record of what the player has done at this place. Throws if the place is a
    /// preview.
    NodeRecord& saveData() const;

    /// The area at which a lesson's hand points: the building without smoke or signs above it.
    LiveRect pointingArea();

    /// Called at a tap on the place, and usually on its alert or button. By default it opens the
    /// start dialog of the place's kind, unless that is open already.
    virtual void showMenu();
    /// Called when the map is shown for the first time after wins here. The record's `shown` has
    /// what the map showed before, and is updated step by step.
    virtual Task showStartAnimations() { co_return; }
    /// Called when the place has just appeared on the map. If a story introduces the place, plays
    /// that story and then moves the view to the place.
    virtual Task presentToPlayer();

protected:
    /// Called when the start dialog has closed without a battle.
    virtual void menuCallBack() {}

    // ---- appearance

    /// Adds the building `skin` at the size for which it is drawn.
    Ref<BoneSprite> addFigure(std::string_view skin, std::string_view clip = "stay");
    /// Stops the figure at its first frame. From then on it plays its clip once after each pause of
    /// 6 seconds plus a random part of `spread` ticks.
    void playNowAndThen(const Ref<BoneSprite>& figure, int spread = 60);
    /// Fades `view` in, then shrinks and grows it for ever.
    Task pulse(Ref<Node> view);
    static constexpr Vec2 LOCK_OFFSET{30, -10};
    static constexpr float LOCKED_SATURATION = 0.5F;
    /// Greys `model` and adds a lock if the place is a preview or opens right now. If it opens
    /// right now, the lock then bursts at once. Returns the lock, or null if the place was open
    /// before.
    Ref<Image> addLockUnlessOpen(const Ref<Node>& model, Vec2 offset = LOCK_OFFSET);
    /// Greys `model` and adds a lock.
    Ref<Image> addLock(const Ref<Node>& model, Vec2 offset = LOCK_OFFSET);
    /// Lets the lock burst, and gives `model` its colours back.
    Task breakLock(Ref<Node> model, Ref<Node> lock);

    // ---- behaviour

    /// From now on a tap on the object, or on `area`, calls `showMenu`. Does nothing for a preview.
    void listenToTaps() { listenToTaps(localBounds()); }
    void listenToTaps(const Rect& area);
    /// Shows the time that is left until `end`, on the game clock.
    Ref<Countdown> addCountdown(Vec2 offset, Seconds end, Callback onOver);
    /// Adds an alert at the right edge of the screen, unless an alert with the same name, picture
    /// and text is there. By default `name` is the name of the place. If a button of the map has
    /// this name, the button is marked, too. A tap calls `back`, by default `showMenu`. The alert
    /// disappears at `end`, if that is set.
    void addAlert(const std::string& image, std::string_view textKey, Callback back = {},
                  std::string name = {}, std::optional<Seconds> end = {});
    void removeAlert(std::string name = {});
    /// Opens the places behind this one, and shows them and the ways to them.
    void openSuccessors();
    /// Draws the ways to those places behind this one that the player has seen before this visit.
    void showWays();
    /// Plays a story over the map. Ends at once if the story is empty.
    Task playStory(const Story& story);

private:
    Task playRepeatedly(Ref<BoneSprite> figure, int spread);

    Ref<Window> startDialog_;
};

}  // namespace ravel
