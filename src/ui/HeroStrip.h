// All heroes side by side on the rail at the top of a room.
#pragma once

#include "ui/Scroller.h"

namespace ravel {

class HeroStrip final : public Scoped<> {
public:
    /// Its origin is the middle of the screen's upper edge; `rightMargin` units at the right stay
    /// clear.
    HeroStrip(Game& game, float rightMargin);

    /// A finger has come down on him.
    Signal<const std::string&> pressed;
    Signal<const std::string&> tapped;

    /// To the right of the heroes: the picture of one who is none of them, and is tapped under that
    /// name.
    void addIcon(const std::string& name);
    void select(const std::string& hero);
    /// Where he is, for a hand that points at him. Whoever was scrolled out of the row comes back,
    /// so that it can be followed.
    Rect show(const std::string& hero);
    /// Half grey: those whom the player hasn't.
    void fadeStrangers();
    /// Lets a hero's frame blink, until `stopBlinking`.
    void blink(const std::string& hero);
    void stopBlinking();

private:
    Ref<Panel> addFrame(const std::string& hero);
    void layOut();
    /// The row glides until he can be seen.
    void reveal(const std::string& hero);
    /// Whoever is cut off there shows as faintly as little of him is left: the mere edge of a
    /// portrait would stand beside the row like a line.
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
