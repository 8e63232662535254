// Adds the figures and effects that move on the map but are no places. Some of them hide a gem: a
// tap takes it, and the figure disappears for some hours.
#pragma once

namespace ravel {

class MapMenu;

void addDecorations(MapMenu& map);

}  // namespace ravel
