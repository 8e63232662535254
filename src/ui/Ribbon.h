// A title on a ribbon that is as long as its words.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

namespace ravel {

class Game;

class Ribbon final : public Group {
public:
    /// For one that stands in a room beneath the room's own.
    static constexpr float SMALL = 0.75F;

    /// Words longer than `room` are set smaller. Under short ones it keeps the length `shortest`.
    Ribbon(Game& game, const std::string& title, float room, float shortest = 0);

    /// Without words there is no ribbon either.
    void setText(const std::string& title);

private:
    const float shortest_;
    const Ref<Panel> back_;
    const Ref<Text> words_;
};

}  // namespace ravel
