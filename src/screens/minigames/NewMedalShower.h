// The banner for a medal that the player has just won. Banners of all kinds are shown one after
// another.
#pragma once

#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

class NewMedalShower final : public Scoped<> {
public:
    /// Shows a banner for every medal that is won from now on.
    static void watchMedals(Game& game);
    static void showMedal(Game& game, int number);

    NewMedalShower(Game& game, int number);

private:
    Task show();
};

}  // namespace ravel
