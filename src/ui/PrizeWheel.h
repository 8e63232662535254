// A wheel of fortune with a pointer above it that each segment pushes aside. The wheel speeds up
// and turns until the player stops it. The owner of the object decides where the wheel comes to
// rest. The wheel turns counterclockwise, so its rotation decreases.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class PrizeWheel final : public Scoped<> {
public:
    struct Kind {
        std::string_view disc;    ///< name of the wheel's picture
        int turnTime;             ///< duration of one turn at full speed, in ticks
        std::string_view icon{};  ///< icon below the numbers
    };
    /// `prizes` are placed clockwise.
    PrizeWheel(Game& game, const Kind& kind, const std::vector<int>& prizes);

    /// Turns the wheel until the player taps `field`, and then removes `field`. Taps before the
    /// wheel has reached full speed are ignored.
    Task spin(Ref<Node> field);
    /// Slows down and stops at this rotation.
    Task rollTo(float rotation);

    /// Current rotation of the disc in degrees.
    float turned() const { return disc_->rotation; }
    /// A rotation, two to three turns ahead, at which the pointer shows `prize`, counted from 0.
    float rotationFor(int prize) const;

private:
    void addPrize(int prize, float angle, std::string_view icon);
    void watchPointer();
    Task knock(float angle);

    Game& game_;
    const int turnTime_;
    const float segment_;  // angle of a segment in degrees
    const Ref<Group> disc_;
    const Ref<Image> pointer_;
    Handle watching_;
    int segmentAtPointer_ = 0;  // index of the segment below the pointer
    Signal<> stopped_;
};

}  // namespace ravel
