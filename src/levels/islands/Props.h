// Props on the islands: each free place of a level shows one of several objects, chosen at random
// in every battle. data/props.json lists them by the script's name.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void placeProps(GameEngine& battle, std::string_view script);

}  // namespace ravel::levels
