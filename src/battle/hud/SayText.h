// Speech bubbles on the field. A bubble appears once the speaker's face can be seen, above his head
// if possible. It keeps this place beside him while he moves, as long as it takes to read the text.
#pragma once

#include <functional>
#include <optional>

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// The speaker: a unit (alive or dead), a figure, or just a position.
struct Speaker {
    Speaker(GameUnit& man);  // NOLINT(google-explicit-constructor)
    /// `tip`: where the tip of the bubble is, relative to the figure's feet.
    Speaker(const Ref<Node>& figure, Vec2 tip = {0, -70});  // NOLINT(google-explicit-constructor)
    Speaker(Vec2 place);                                    // NOLINT(google-explicit-constructor)

    /// Returns the position for the tip of the bubble on the field, or nothing if the speaker is
    /// gone.
    std::function<std::optional<Vec2>()> mouth;
    float height = 0;  ///< from his feet to the tip of the bubble
};

/// The handle ends when the text disappears, or earlier if the speaker is gone. If he doesn't come
/// into the picture within ten seconds, he says nothing.
Handle sayText(GameEngine& battle, const Speaker& speaker, const std::string& text);

}  // namespace ravel
