// Events for changes of the screen, the loading curtain, the back key and the connection.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

/// The screen that SHOW_MENU opens.
struct ScreenId {
    std::string_view name;
    friend constexpr bool operator==(ScreenId, ScreenId) = default;
};
// MENU_GAME and MENU_MAP lead to the battle and to the map, after a comic if there is one to show.
// The comics are MENU_GAME_COMIX and MENU_MAP_COMIX. MENU_COMIX_GAME and MENU_COMIX_MAP lead to the
// battle and the map without a comic.
inline constexpr ScreenId MENU_GAME{"MENU_GAME"};
inline constexpr ScreenId MENU_MAP{"MENU_MAP"};
inline constexpr ScreenId MENU_GAME_COMIX{"MENU_GAME_COMIX"};
inline constexpr ScreenId MENU_MAP_COMIX{"MENU_MAP_COMIX"};
inline constexpr ScreenId MENU_COMIX_GAME{"MENU_COMIX_GAME"};
inline constexpr ScreenId MENU_COMIX_MAP{"MENU_COMIX_MAP"};
inline constexpr ScreenId MENU_CARDS{"MENU_CARDS"};
inline constexpr ScreenId MENU_CARD_GAME{"MENU_CARD_GAME"};
inline constexpr ScreenId MENU_CARD_GAME_SELECT{"MENU_CARD_GAME_SELECT"};
inline constexpr ScreenId MENU_START{"MENU_START"};

inline constexpr Event<ScreenId> SHOW_MENU{"SHOW_MENU"};
/// The back key was released, and no window or screen has used it.
inline constexpr Event<> CLOSE_APP_TOUCH{"CLOSE_APP_TOUCH"};
inline constexpr Event<double> UPLOAD_PROGRESS{"UPLOAD_PROGRESS"};
inline constexpr Event<int> UPDATE_LOADING_TEXT{"UPDATE_LOADING_TEXT"};
inline constexpr Event<> INTERNET_FAIL{"INTERNET_FAIL"};
inline constexpr Event<> INTERNET_OK{"INTERNET_OK"};
inline constexpr Event<> LOADING_COMPLETE{"LOADING_COMPLETE"};

}  // namespace ravel
