// What stands about on the islands: on each of a level's free places one thing of several, another
// one in every battle. data/props.json lists them by the script that puts them up.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void placeProps(GameEngine& battle, std::string_view script);

}  // namespace ravel::levels
