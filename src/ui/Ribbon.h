// A title on a ribbon that adapts to the length of the text.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

namespace ravel {

class Game;

class Ribbon final : public Group {
public:
    /// Scale of ribbons inside a room, below the room's own title.
    static constexpr float SMALL = 0.75F;

    /// The text is shrunk if it is longer than `room`. The ribbon is at least `shortest` long.
    Ribbon(Game& game, const std::string& title, float room, float shortest = 0);

    /// If the text is empty, the ribbon is hidden.
    void setText(const std::string& title);

private:
    const float shortest_;
    const Ref<Panel> back_;
    const Ref<Text> words_;
};

}  // namespace ravel
