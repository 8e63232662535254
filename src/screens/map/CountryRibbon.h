// A ribbon at the top that names the land where the traveller stands. While he is off the screen,
// it names the land in the middle of the screen.
#pragma once

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class CountryRibbon final : public Scoped<> {
public:
    /// `ground` holds the map, and the traveller.
    CountryRibbon(Game& game, Ref<Group> ground, Ref<Node> traveller);

private:
    void update();
    Task change(std::string country);

    Game& game_;
    Ref<Group> ground_;
    Ref<Node> traveller_;
    Vec2 seen_;  ///< where the ground was last
    Ref<Group> ribbon_;
    Ref<Text> words_;
    std::string country_;
    Handle changing_;
};

}  // namespace ravel
