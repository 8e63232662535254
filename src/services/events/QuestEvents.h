// Events of quests, ads and small games.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

// The events that carry a slot send it by value, so their listeners share one constant copy and
// none can change it for the next.
struct TaskSlot {
    std::string name;
    int level;
};

// The data is a bare text, so `factsOf` for strings turns it into a single fact under BARE_NAME.
inline constexpr Event<std::string> TASK_DONE{"TASK_DONE"};
inline constexpr Event<TaskSlot> TASK_GET{"TASK_GET"};
inline constexpr Event<TaskSlot> TASK_RESET{"TASK_RESET"};
inline constexpr Event<TaskSlot> TASK_TIME_OUT{"TASK_TIME_OUT"};
inline constexpr Event<> INVITE_FRIEND{"INVITE_FRIEND"};
inline constexpr Event<> ADS_LOADED{"ADS_LOADED"};
inline constexpr Event<> ADS_STARTED{"ADS_STARTED"};
inline constexpr Event<> OFFERWALL_LOAD{"OFFERWALL_LOAD"};
inline constexpr Event<> OFFERWALL_CLOSE{"OFFERWALL_CLOSE"};
inline constexpr Event<int> ADD_OFFERWALL_COINS{"ADD_OFFERWALL_COINS"};
inline constexpr Event<> CG_TURN_END{"CG_TURN_END"};

}  // namespace ravel
