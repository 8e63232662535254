// Events of the world map, its alerts and buttons, and the rooms that open over it.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

/// An alert, a button or an offer on the map.
struct MapNotice {
    std::string name;
    Callback back{};  ///< opens what the notice is about
    std::string image{};
    std::string text{};
    std::optional<std::int64_t> time{};  ///< when it ends
    // The contents of an offer. Other notices leave `hero` and `cards` empty.
    std::string hero{};
    std::vector<std::string> cards{};
};

inline constexpr Event<> MAP_SHOWED_FIRST{"MAP_SHOWED_FIRST"};
inline constexpr Event<> MAP_SHOWED{"MAP_SHOWED"};
inline constexpr Event<std::string> MAP_LEVEL_ADDED{"MAP_LEVEL_ADDED"};
inline constexpr Event<> MAP_ANIMATIONS_ENDED{"MAP_ANIMATIONS_ENDED"};
inline constexpr Event<> NO_MORE_LEVELS{"NO_MORE_LEVELS"};
inline constexpr Event<> ADD_STAR{"ADD_STAR"};
inline constexpr Event<MapNotice> ADD_MAP_ALLERT{"ADD_MAP_ALLERT"};
inline constexpr Event<std::string> REMOVE_MAP_ALLERT{"REMOVE_MAP_ALLERT"};
inline constexpr Event<MapNotice> ADD_MAP_BUTTON{"ADD_MAP_BUTTON"};
inline constexpr Event<MapNotice> ADD_MAP_OFFER{"ADD_MAP_OFFER"};
inline constexpr Event<std::string> REMOVE_MAP_OFFER{"REMOVE_MAP_OFFER"};
inline constexpr Event<> HERO_ITEMS_MENU{"HERO_ITEMS_MENU"};
inline constexpr Event<> CLOSE_HERO_ITEMS{"CLOSE_HERO_ITEMS"};
inline constexpr Event<> CLOSE_UNIT_ITEMS{"CLOSE_UNIT_ITEMS"};
inline constexpr Event<> OPEN_KAZANOVA{"OPEN_KAZANOVA"};
inline constexpr Event<> CLOSE_KAZANOVA{"CLOSE_KAZANOVA"};
inline constexpr Event<> UPDATE_TOWER_MENU{"UPDATE_TOWER_MENU"};

}  // namespace ravel
