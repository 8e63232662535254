// Headers that most files above the model include. They are compiled once for all of them; see
// engine/Precompiled.h.
#pragma once

#include "engine/Image.h"
#include "engine/Precompiled.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "services/events/Observer.h"
