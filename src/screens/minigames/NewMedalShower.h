// The banner that shows a medal which has just been won. They take turns with all other banners.
#pragma once

#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class NewMedalShower final : public Scoped<> {
public:
    /// From now on every medal that is won gets one.
    static void watchMedals(Game& game);
    static void showMedal(Game& game, int number);

    NewMedalShower(Game& game, int number);

private:
    Task show();
};

}  // namespace ravel
