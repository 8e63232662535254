// What guides a player by the hand: a helper who speaks, a pointing hand, and layers that keep
// touches from all but one place. Each lesson owns one of these. All that it shows lies under
// windows that open later, and goes with it, with its scope, or when its token is dropped. The
// helper steps aside for whatever a hand on his screen points at. His words stand beside that;
// without a hand beside himself in a room, and over the lower edge elsewhere. They hide as little
// as can be there, and look for another place when something comes to lie beneath them.
#pragma once

#include "engine/Task.h"
#include "engine/Token.h"
#include "model/Game.h"
#include "model/map/Story.h"

namespace ravel {

class Window;

/// Something on the screen that is pointed at. It is asked again in every frame, since fields pan
/// and windows slide.
using Spot = std::function<Rect()>;
/// The object as it is drawn. It must be shown for as long as anything points at it.
Spot spotOf(Ref<Node> node);

/// Where a hand that points at it touches it.
Vec2 fingertipOn(const Spot& spot, const ScreenGeometry& screen);

/// Whether it has been so for five seconds on end, if asked once a tick: for a hand that nobody can
/// follow any more, since the player has moved or covered what it shows.
std::function<bool()> forLong(std::function<bool()> isSo);

struct Pointing {
    bool isFront = false;  ///< the hand is seen from its palm, else from its back
    bool isTapping = true;
    bool isFromLeft = false;  ///< it comes from the upper left, else from the upper right
};

class HelpElements {
public:
    HelpElements(Game& game, Scope& parent, Group& layer);

    // ---- the helper; he moves on the ticks of the scope, so in a battle's pause he stands still

    /// Comes up at the bottom as the speaker of that line, in place of the one before.
    void showKnight(const StoryLine& speaker = {});
    /// What he says, in place of what he has said before. The box goes when he is silent.
    Ref<Node> showText(const std::string& text);
    void hideText();
    /// Takes his words along.
    void hideKnight();
    bool isKnightShown() const { return knight_ != nullptr; }
    /// The screen is a room, in whose middle stands what he teaches. He keeps to its edge, as he
    /// does over a window.
    bool isInRoom = false;
    /// Where he stands, if the lower edge of the screen is taken.
    float ground = GH;
    /// How much of that edge buttons take in the corners. He stands beside them.
    float corner = 0;
    /// What his words had better not hide, though he has nothing to do with it.
    std::function<std::vector<Rect>()> inUse{};
    /// While the token is held, the helper and his words move out of the way of these places, as
    /// they do for what the hand points at.
    [[nodiscard]] Token keepClear(std::vector<Spot> spots);

    // ---- the hand

    [[nodiscard]] Token getFinger(Spot at, const Pointing& how = {});
    /// Shows over and over how something is dragged from one place to another, until `isDone`; or
    /// until the first place has been out of sight for long, and the caller has to bring it back.
    /// `load` makes what the hand takes along; it is seen from its back then. Without a goal it
    /// only points there once.
    Task dragDemo(Spot from, Spot to, std::function<bool()> isDone,
                  std::function<Ref<Node>()> load = {});
    /// Shows how two fingers zoom, until `isDone`.
    Task pinchDemo(std::function<bool()> isDone);

    // ---- touches

    /// What can be touched whatever else is kept from touches.
    Spot alwaysFree{};
    /// Keeps still what lies beneath for as long as touches are kept from it. Else a mouse's wheel
    /// could take away what the hand points at, and nobody could bring it back.
    std::function<Token()> holdStill{};
    /// Waits for a tap anywhere, which counts after a second at the earliest. Nothing else can be
    /// touched, but for what the words ask the player to tap: it hears that tap, too.
    Wait addClickBack(Spot wanted = {});
    /// Waits for a tap on that place, or on what belongs to it; nothing else can be touched. What
    /// lies there doesn't hear the tap, so the caller does what it would have done.
    Wait addHideRect(Spot target, Spot part = {});
    /// Only that place can be touched.
    [[nodiscard]] Token addRect(Spot hole);
    /// Nothing can.
    [[nodiscard]] Token addBackRect();

private:
    Token token(Ref<Node> node);
    bool isIndoors() const;
    /// From the innermost.
    std::vector<Window*> windowsAround() const;
    float leftmost() const;
    void stand(bool isLeft);
    void layOut();
    void holdLesson();
    void rise();
    Rect knightAt(float x) const;
    Rect body() const;
    void stepAside();
    void moveKnight(const std::vector<Rect>& taken);
    std::vector<Rect> othersOnScreen() const;
    void moveText(std::vector<Rect> taken);
    void showPrompt(Scope& scope);
    void movePrompt();
    using Spots = std::shared_ptr<std::vector<Spot>>;
    Spots keep(std::vector<Spot> spots);
    Token pointAt(std::vector<Spot> spots);

    Game& game_;
    Scope scope_;
    Scope speaking_;  ///< has the lesson run on
    Ref<Group> layer_;
    Ref<Node> knight_;
    Vec2 knightSize_;
    Ref<Group> text_;
    /// Where it stands or is on its way to, and beside what. Nowhere yet, if it is new.
    std::optional<Vec2> textPlace_;
    Vec2 textTarget_;
    float hidden_ = 0;            ///< how much of other things it hid at the last look
    float accepted_ = 0;          ///< and when it was placed
    Ref<Group> prompt_;           ///< to tap on
    Spots::weak_type pointedAt_;  ///< by the last hand
};

}  // namespace ravel
