// What moves on the map without being a place. Some of it hides a gem for whoever taps it, and
// comes back hours later.
#pragma once

namespace ravel {

class MapMenu;

void addDecorations(MapMenu& map);

}  // namespace ravel
