// Speech bubbles that explain controls. They don't react to touches. Bubbles of `showHelp` open at
// the corner of the control that is nearest to the middle of the screen; those of `explain` open
// above the control and close by themselves. Each screen with such controls owns a
// SmallHelpManager. Bubbles are animated on the ticks of its scope and removed with it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

/// Adds the dark background of a bubble behind the content of the group.
void addPlate(Group& group, Rect box, float cornerRadius);
/// Total area of `others` that the bubble would cover.
float hiddenArea(const Rect& bubble, const std::vector<Rect>& others);

/// Returns the centre of the best place for a box with the size of `wanted`. This is the place
/// within `room` where the box covers least of `taken`; if there are several, the one nearest to
/// `wanted`.
Vec2 freePlace(const Rect& wanted, const Rect& room, const std::vector<Rect>& taken);

class SmallHelpManager {
public:
    SmallHelpManager(Game& game, Scope& scope, Ref<Group> layer);

    /// Returns more areas that a bubble beside this control or menu must not cover.
    std::function<std::vector<Rect>(const Node& explained)> inUse{};

    /// If `menu` is set, the bubble opens beside it, so that it doesn't cover other controls of the
    /// menu, and follows it. Menu and control must exist until `hideHelp` or `clearIt` is called.
    void showHelp(const Node& control, const std::string& text, const Node* menu = nullptr);
    void showHelp(const Node& control, const Ref<Node>& content, const Node* menu = nullptr);
    /// Shows the bubble `above` units above the upper edge of the control.
    void showAbove(const Node& control, const Ref<Node>& content, float above = 20);
    /// Closes all other bubbles and shows this one for a short time.
    void tell(const Node& control, const std::string& text);
    /// Shows the bubble while a finger rests on the control, and for at least two and a half
    /// seconds, so that the text can be read, unless another touch begins. From now on the control
    /// takes all touches. `width` is the maximum length of a line.
    void explain(Node& control, std::string text, float above = 20, float width = 260);
    bool isHelpShowed() const { return !open_.empty(); }
    /// Closes all bubbles with an animation.
    void hideHelp();
    /// Removes all bubbles at once.
    void clearIt();

private:
    /// In screen units.
    struct Place {
        Vec2 centre;
        Vec2 anchor;  ///< the point from which the bubble grows
        float scale = 1;
    };
    struct Bubble {
        Ref<Node> view;
        Place place;
        std::function<Place()> findPlace;  ///< set if the bubble follows a menu
    };

    /// Closes all bubbles after the time that is needed for reading, but not while a finger is
    /// resting on the control.
    void hideOnceRead(bool isHeld);
    Ref<Node> wordsOf(const std::string& text, float width) const;
    /// Creates a bubble with centred content.
    Ref<Group> addBubble(const Ref<Node>& content);
    /// Lets the bubble grow from its anchor to its place.
    void open(const Ref<Group>& bubble, const Place& place);
    void put(Node& bubble, const Place& place) const;
    Props foldedAt(Vec2 anchor) const;
    void followMenus();

    Game& game_;
    Scope scope_;
    Ref<Group> layer_;
    std::vector<Bubble> open_;
    Handle reading_;
    Handle following_;
    bool isHeld_ = false;
};

}  // namespace ravel
