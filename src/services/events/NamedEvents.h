// The events that quests may count, by the names in their data.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

/// None for a misspelt name, and for an event that nobody has opened to data yet.
std::optional<NamedEvent> eventByName(std::string_view name);

}  // namespace ravel
