// The name of the land in the middle of the screen, on a ribbon at the top. Another one rolls in
// when the player travels.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class CountryRibbon final : public Scoped<> {
public:
    /// `ground` holds the map.
    CountryRibbon(Game& game, Ref<Group> ground);

private:
    void update();
    Task change(std::string country);

    Game& game_;
    Ref<Group> ground_;
    Ref<Group> ribbon_;
    Ref<Text> words_;
    std::string country_;
    Handle changing_;
};

}  // namespace ravel
