// What stands on the map for a place. A kind of place is a class of its own that puts together its
// look out of the pieces below; see `nodes/` for examples, and NodeKinds.cpp, which lists them. All
// that it starts ends with it, and its origin is the place's point.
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
    const bool isNew;      ///< it opens right now
    const bool isPreview;  ///< it is not open yet: it has no record, and nothing happens there

    /// What the player has done here.
    NodeRecord& saveData() const;

    /// Where a hand points at it: not at what smokes or floats above.
    Spot pointingArea();

    /// At a tap on it, or on one of its alerts. Here: opens the start dialog of its kind, once.
    virtual void showMenu();
    /// The map is shown for the first time after wins here: `shown` in the record is what it showed
    /// before, and follows.
    virtual Task showStartAnimations() { co_return; }
    /// It has just opened before the player's eyes: its scene, and then the map shows where that
    /// is.
    virtual Task presentToPlayer();

protected:
    /// That dialog has been closed without a battle.
    virtual void menuCallBack() {}

    // ---- the look

    /// The building of that name, at the size it is drawn for.
    Ref<BoneSprite> addFigure(std::string_view skin, std::string_view clip = "stay");
    /// Lets it rest on its first frame, and stir now and then: every 6 seconds and a random part of
    /// `spread` ticks.
    void playNowAndThen(const Ref<BoneSprite>& figure, int spread = 60);
    /// Fades in, and then shrinks and swells again and again.
    Task pulse(Ref<Node> view);
    static constexpr Vec2 LOCK_OFFSET{30, -10};
    static constexpr float LOCKED_SATURATION = 0.5F;
    /// Greys `model` and hangs a lock on it if the place is a preview. If it opens right now, the
    /// same, and the lock bursts at once. Answers the lock; null if the place was open before.
    Ref<Image> addLockUnlessOpen(const Ref<Node>& model, Vec2 offset = LOCK_OFFSET);
    /// Greys it and hangs a lock on it.
    Ref<Image> addLock(const Ref<Node>& model, Vec2 offset = LOCK_OFFSET);
    /// The lock bursts, and the colours come back.
    Task breakLock(Ref<Node> model, Ref<Node> lock);

    // ---- what happens there

    /// From now on a tap on all that it shows, or on that area, calls `showMenu`. A preview takes
    /// none.
    void listenToTaps() { listenToTaps(localBounds()); }
    void listenToTaps(const Rect& area);
    /// Shows the time until that moment of the game clock.
    Ref<Countdown> addCountdown(Vec2 offset, Seconds end, Callback onOver);
    /// On the right edge of the screen, unless the same is there already. Without a `name` it is
    /// called as the place is; the button of a feature is marked by alerts of its own name. Without
    /// `back` a tap does what one on the place does. It leaves by itself at `end`, if it has one.
    void addAlert(const std::string& image, std::string_view textKey, Callback back = {},
                  std::string name = {}, std::optional<Seconds> end = {});
    void removeAlert(std::string name = {});
    /// Opens what lies behind this place, and shows way and place of each.
    void openSuccessors();
    /// Draws the ways to places behind this one that were open before this visit.
    void showWays();
    /// Plays a scene over the map; over at once if there is none.
    Task playStory(const Story& story);

private:
    Task playRepeatedly(Ref<BoneSprite> figure, int spread);

    Ref<Window> startDialog_;
};

}  // namespace ravel
