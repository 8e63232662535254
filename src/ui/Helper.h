// A helper who speaks to the player: a large figure, and a box with his text. Each lesson owns one
// as part of its `HelpElements`. Figure and text are removed together with it or its scope.
//
// Both move out of the way of whatever the lesson's hand points at. The text stands beside that
// object. If there is no hand, the text stands beside the helper in a room or window, and near the
// bottom of all other screens. It covers as few other things as possible, and moves if something
// appears below it.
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

/// During a battle's pause the helper's figure stands still, because its clips play in ticks. But
/// he still slides in, because that takes a time in milliseconds.
class Helper {
public:
    Helper(Game& game, Scope& parent, Group& layer);

    /// Shows the speaker of this line at the bottom of the screen, and removes the previous one.
    void showKnight(const StoryLine& speaker = {});
    /// Shows a text, and removes the previous one. The returned box is removed with the text.
    Ref<Node> showText(const std::string& text);
    void hideText();
    /// Hides the helper and his text.
    void hideKnight();
    bool isKnightShown() const { return knight_ != nullptr; }

    /// Returns true while the field or map moves. Meanwhile a new text stays invisible, and the
    /// helper doesn't step aside, because both would soon have to move again.
    std::function<bool()> isViewMoving{};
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

protected:
    /// Like `keepClear`, for areas at which a hand points: the text stands beside the first one.
    [[nodiscard]] Token pointAt(std::vector<LiveRect> spots);
    /// Waits until the player can have read the text, and then shows "Tap to go on".
    Task showPromptOnceRead(Scope& scope);
    /// Brings the layer to the front, and removes `node` from it when the token is dropped.
    [[nodiscard]] Token keepShown(Ref<Node> node);

    Game& game_;
    Scope scope_;
    Ref<Group> layer_;

private:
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
    void moveKnight(const std::vector<Rect>& taken);
    std::vector<Rect> othersOnScreen() const;
    void moveText(std::vector<Rect> taken);
    void movePrompt();
    using Spots = std::shared_ptr<std::vector<LiveRect>>;
    Spots keep(std::vector<LiveRect> spots);

    Scope speaking_;  ///< lasts while the helper or his text is visible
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
