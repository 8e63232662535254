// The text of a small window, with an optional picture at its left. Both together are centred.
#pragma once

#include "engine/Text.h"
#include "services/Localization.h"

namespace ravel {

class Game;

class Message final : public Group {
public:
    static constexpr float WIDTH = 480;

    /// `picture` may be empty. The text is shrunk if it is higher than `height`. `face` is its
    /// font: pass Face::Title if the window has no title.
    Message(Game& game, const std::string& text, const std::string& picture, float height,
            Face face = Face::Body);

    static int lineCount(Game& game, const std::string& text, const std::string& picture,
                         Face face = Face::Body);
};

}  // namespace ravel
