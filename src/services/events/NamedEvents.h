// Finds the events that quests can count by the names that quest data gives. data/quests/README.md
// explains the events.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

/// Returns nothing if the name is misspelt, or if the event isn't listed in NamedEvents.cpp.
std::optional<NamedEvent> eventByName(std::string_view name);

}  // namespace ravel
