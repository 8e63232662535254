// Bubbles that explain a control, and take no touches. One that stays grows out of the control's
// corner that is nearest to the middle of the screen; one that a finger brings, and that folds away
// after it, stands above the control, where it can be read. A screen that shows controls owns one
// of these; the bubbles move on the ticks of its scope and go with it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

/// Puts the dark plate of a bubble behind what is in the group.
void addPlate(Group& group, Rect box, float cornerRadius);
/// How much of the others a bubble hides there.
float hiddenArea(const Rect& bubble, const std::vector<Rect>& others);

class SmallHelpManager {
public:
    SmallHelpManager(Game& game, Scope& scope, Ref<Group> layer);

    /// With `menu` it opens beside that, so as not to cover the control's neighbours.
    void showHelp(const Node& control, const std::string& text, const Node* menu = nullptr);
    void showHelp(const Node& control, const Ref<Node>& content, const Node* menu = nullptr);
    /// So far `above` its top edge.
    void showAbove(const Node& control, const Ref<Node>& content, float above = 20);
    /// In place of all others, for as long as it takes to read.
    void tell(const Node& control, const std::string& text);
    /// For as long as a finger rests on the control, which takes all touches from now on, and then
    /// until it could be read or the next finger comes down; so far `above` its top edge, in lines
    /// no longer than `width`.
    void explain(Node& control, std::string text, float above = 20, float width = 260);
    bool isHelpShowed() const { return !open_.empty(); }
    /// All shrink away.
    void hideHelp();
    /// All are gone at once.
    void clearIt();

private:
    struct Bubble {
        Ref<Node> view;
        Vec2 anchor;
    };

    /// Once they could be read, and no finger rests on what they explain.
    void hideOnceRead(bool isHeld);
    Ref<Node> wordsOf(const std::string& text, float width) const;
    /// With the content in its middle.
    Ref<Group> addBubble(const Ref<Node>& content);
    /// It grows there out of the anchor; both are points of the screen.
    void open(const Ref<Group>& bubble, Vec2 place, Vec2 anchor);

    Game& game_;
    Scope scope_;
    Ref<Group> layer_;
    std::vector<Bubble> open_;
    Handle reading_;
    bool isHeld_ = false;
};

}  // namespace ravel
