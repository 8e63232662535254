// What a small window has to say, around its own middle; at the left of the words stands a picture
// of what they are about.
#pragma once

#include "engine/Text.h"
#include "services/Localization.h"

namespace ravel {

class Game;

class Message final : public Group {
public:
    static constexpr float WIDTH = 480;

    /// It may do without a picture. Words that are higher than `height` are set smaller. With no
    /// title above them they take its `face`.
    Message(Game& game, const std::string& text, const std::string& picture, float height,
            Face face = Face::Body);

    static int lineCount(Game& game, const std::string& text, const std::string& picture,
                         Face face = Face::Body);
};

}  // namespace ravel
