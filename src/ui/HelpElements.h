// Shows lessons: a helper who speaks, a pointing hand, and layers that block touches except in one
// place. Each lesson creates its own HelpElements. Everything that it shows is removed together
// with the HelpElements or its scope, or when the returned token is dropped.
//
// The helper and his text move out of the way of whatever the hand points at. The text stands
// beside that object. If there is no hand, the text stands beside the helper in a room or window,
// and near the bottom of all other screens. It covers as few other things as possible, and moves if
// something appears below it.
#pragma once

#include "engine/Task.h"
#include "engine/Token.h"
#include "model/Game.h"
#include "model/map/Story.h"

namespace ravel {

class Window;

/// Returns the current area of something on the screen, in screen units. It is called again in
/// every frame, because fields can be panned and windows slide.
using LiveRect = std::function<Rect()>;
/// The area of a display object, which must stay on the stage for as long as the function is used.
LiveRect liveRectOf(Ref<Node> node);

/// The point at which the pointing hand touches the area.
Vec2 fingertipOn(const LiveRect& spot, const ScreenGeometry& screen);

/// Returns a function that must be called once a tick. It returns true once `isSo` has been true
/// for five seconds without a break. Used to notice that the player can no longer see what a hand
/// points at.
std::function<bool()> forLong(std::function<bool()> isSo);

struct Pointing {
    bool isFront = false;  ///< the palm of the hand is visible, otherwise its back
    bool isTapping = true;
    /// The hand comes from the upper left, otherwise from the upper right if there is room.
    bool isFromLeft = false;
};

class HelpElements {
public:
    HelpElements(Game& game, Scope& parent, Group& layer);

    /// Returns true while the field or map moves. Meanwhile a new text stays invisible, and the
    /// helper doesn't step aside, because both would soon have to move again.
    std::function<bool()> isViewMoving{};

    // ---- the helper. During a battle's pause his figure stands still, because its clips play in
    // ticks. But he still slides in, because that takes a time in milliseconds.

    /// Shows the speaker of this line at the bottom of the screen, and removes the previous one.
    void showKnight(const StoryLine& speaker = {});
    /// Shows a text, and removes the previous one. The returned box is removed with the text.
    Ref<Node> showText(const std::string& text);
    void hideText();
    /// Hides the helper and his text.
    void hideKnight();
    bool isKnightShown() const { return knight_ != nullptr; }
    /// True if the screen is a room, whose content is in the middle. The helper then stays near the
    /// edge, as he does in front of a window.
    bool isInRoom = false;
    /// y position of the helper's feet, if something covers the bottom of the screen.
    float ground = GH;
    /// Width of the buttons in the lower corners. The helper stands beside them.
    float corner = 0;
    /// More areas that the text should preferably not cover.
    std::function<std::vector<Rect>()> inUse{};
    /// While the token exists, the helper and his text don't cover these areas.
    [[nodiscard]] Token keepClear(std::vector<LiveRect> spots);

    // ---- the hand

    [[nodiscard]] Token getFinger(LiveRect at, const Pointing& how = {});
    /// Repeatedly shows how something is dragged from one place to another. Ends when `isDone`
    /// returns true, or when `from` has been off the screen for five seconds; the caller then has
    /// to bring it back into view. `load` creates a picture that the hand carries. Without `to`,
    /// the hand only points at `from` once.
    Task dragDemo(LiveRect from, LiveRect to, std::function<bool()> isDone,
                  std::function<Ref<Node>()> load = {});
    /// Shows how to zoom with two fingers, until `isDone` returns true.
    Task pinchDemo(std::function<bool()> isDone);

    // ---- touches

    /// An area that can always be touched, even while all other touches are blocked.
    LiveRect alwaysFree{};
    /// Returns a token that prevents panning and zooming. It is held while touches are blocked:
    /// otherwise the player could move the hand's target out of view with the mouse wheel and not
    /// bring it back.
    std::function<Token()> holdStill{};
    /// Blocks all touches and waits for a tap anywhere. Taps in the first second don't count. If
    /// the text asks the player to tap `wanted`, a tap there ends the wait and also reaches the
    /// object.
    Wait addClickBack(LiveRect wanted = {});
    /// Blocks all touches and waits for a tap on `target` or `part`. The object itself doesn't get
    /// this tap, so the caller has to do what it would have done.
    Wait addHideRect(LiveRect target, LiveRect part = {});
    /// Blocks all touches outside `hole`.
    [[nodiscard]] Token addRect(LiveRect hole);
    /// Blocks all touches.
    [[nodiscard]] Token addBackRect();

private:
    Token token(Ref<Node> node);
    bool isInRoomOrWindow() const;
    /// The windows in which this lesson is shown, innermost first.
    std::vector<Window*> windowsAround() const;
    float leftmost() const;
    void stand(bool isLeft);
    void layOut();
    void holdLesson();
    void rise();
    Rect knightAt(float x) const;
    Rect body() const;
    void stepAside();
    /// Shows the waiting text once the view and the hand's target stand still.
    void showTextAtRest();
    /// Accepts taps and shows the prompt, as soon as the player can have read the text.
    Task acceptTaps(Scope& waiting, std::shared_ptr<bool> isArmed);
    void moveKnight(const std::vector<Rect>& taken);
    std::vector<Rect> othersOnScreen() const;
    void moveText(std::vector<Rect> taken);
    void showPrompt(Scope& scope);
    void movePrompt();
    using Spots = std::shared_ptr<std::vector<LiveRect>>;
    Spots keep(std::vector<LiveRect> spots);
    Token pointAt(std::vector<LiveRect> spots);

    Game& game_;
    Scope scope_;
    Scope speaking_;  ///< lasts while the helper or his text is visible
    Ref<Group> layer_;
    Ref<Node> knight_;
    Vec2 knightSize_;
    Ref<Group> text_;
    /// Position of the text, or the one that it is moving to. Empty if the text is new.
    std::optional<Vec2> textPlace_;
    Vec2 textTarget_;
    bool isTextWaiting_ = false;  ///< the text is invisible until nothing moves
    Vec2 targetBefore_;           ///< where the hand pointed in the last frame
    float hidden_ = 0;            ///< area of other things that the text covered at the last check
    float accepted_ = 0;          ///< area of other things that the text covered when it was placed
    Ref<Group> prompt_;           ///< tells the player to tap
    Spots::weak_type pointedAt_;  ///< what the last hand points at
};

}  // namespace ravel
