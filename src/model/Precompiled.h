// Headers that most files of the folders above `model/` include, such as `ui/` and `battle/`. The
// build precompiles them; see engine/Precompiled.h.
#pragma once

#include "engine/Image.h"
#include "engine/Precompiled.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "services/events/Observer.h"
