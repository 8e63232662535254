// A wheel of prizes, and above it a pointer that every segment knocks aside. It gathers speed and
// turns until the player stops it; its owner decides where it comes to rest. It turns backwards, so
// its rotation falls.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class PrizeWheel final : public Scoped<> {
public:
    struct Kind {
        std::string_view disc;    ///< its picture
        int turnTime;             ///< in ticks, at full speed
        std::string_view icon{};  ///< what its numbers count
    };
    /// The prizes go round clockwise.
    PrizeWheel(Game& game, const Kind& kind, const std::vector<int>& prizes);

    /// Turns until the player taps on `field`, which is then removed. Taps before full speed are
    /// ignored.
    Task spin(Ref<Node> field);
    /// Rolls on to that rotation.
    Task rollTo(float rotation);

    /// Of the disc, in degrees.
    float turned() const { return disc_->rotation; }
    /// About two turns on, with that prize, counted from 0, beneath the pointer.
    float rotationFor(int prize) const;

private:
    void addPrize(int prize, float angle, std::string_view icon);
    void watchPointer();
    Task knock(float angle);

    Game& game_;
    const int turnTime_;
    const float segment_;  // its angle
    const Ref<Group> disc_;
    const Ref<Image> pointer_;
    Handle watching_;
    int segmentAtPointer_ = 0;  // the segment beneath the pointer
    Signal<> stopped_;
};

}  // namespace ravel
