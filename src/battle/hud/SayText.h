// What is said on the field: a line in a dark bubble over the speaker's head, which follows him,
// stays for as long as it takes to read, keeps inside the screen, and hides nothing that can be
// tapped. An older one makes way.
#pragma once

#include <functional>
#include <optional>

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// Who speaks. A unit may, alive or dead, and so may a figure or a mere place.
struct Speaker {
    Speaker(GameUnit& man);  // NOLINT(google-explicit-constructor)
    /// `mouth` is measured from the figure's feet.
    Speaker(const Ref<Node>& figure, Vec2 mouth = {0, -70});  // NOLINT(google-explicit-constructor)
    Speaker(Vec2 place);                                      // NOLINT(google-explicit-constructor)

    /// Where the bubble's tip is, in field units; none once the speaker has gone.
    std::function<std::optional<Vec2>()> mouth;
};

/// Finishes when the line is over, also if the speaker has gone meanwhile.
Handle sayText(GameEngine& battle, const Speaker& speaker, const std::string& text);

}  // namespace ravel
