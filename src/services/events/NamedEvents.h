// The events that quests may count, by the names in their data; data/quests/README.md tells what
// each is good for.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

/// None for a misspelt name, and for an event that has no line in NamedEvents.cpp yet.
std::optional<NamedEvent> eventByName(std::string_view name);

}  // namespace ravel
