// A row with portraits of all heroes, at the top of a room.
#pragma once

#include "ui/Scroller.h"

namespace ravel {

class HeroStrip final : public Scoped<> {
public:
    /// The strip is placed by the middle of its upper edge, which must be at the upper edge of the
    /// screen. `rightMargin` is left free at the right side.
    HeroStrip(Game& game, float rightMargin);

    /// Sent when a finger comes down on a hero; `tapped` is sent when it is lifted.
    Signal<const std::string&> pressed;
    Signal<const std::string&> tapped;

    /// Adds another portrait at the right end. A tap on it is reported with this name.
    void addIcon(const std::string& name);
    void select(const std::string& hero);
    /// Returns the hero's area, for a hand that points at him. Scrolls the row if he isn't
    /// completely visible and no finger is on it.
    Rect show(const std::string& hero);
    /// Greys out the heroes whom the player doesn't have.
    void fadeStrangers();
    /// Makes the hero's frame blink until `stopBlinking` is called.
    void blink(const std::string& hero);
    void stopBlinking();

private:
    Ref<Panel> addFrame(const std::string& hero);
    void layOut();
    /// Scrolls the row until the hero is visible.
    void reveal(const std::string& hero);
    /// Fades portraits at the ends of the row in proportion to their visible part. Otherwise the
    /// narrow edge of a portrait would look like a line.
    void fadeEnds();

    Game& game_;
    float rightMargin_;
    Ref<Panel> rail_;
    Ref<Group> row_;
    Ref<Scroller> strip_;
    std::vector<Ref<Node>> icons_;
    Ref<Panel> selectionFrame_;
    std::vector<Ref<Node>> blinking_;
    float length_ = 0;
};

}  // namespace ravel
