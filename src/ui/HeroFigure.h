// The figure of a hero in a window, with his equipment and his pet.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Scoped.h"
#include "engine/Task.h"

namespace ravel {

class Game;
struct HeroSetup;

class HeroFigure final : public Scoped<> {
public:
    enum class Habit {
        TriesWeapon,  ///< attacks from time to time
        Waits,        ///< makes only small movements
        Cheers        ///< cheers without end
    };

    /// The hero's feet are at the origin.
    HeroFigure(Game& game, const HeroSetup& hero, Habit habit = Habit::TriesWeapon);

private:
    Task waitAround(Game& game);
    Task tryWeapon(Game& game, std::string attack);

    Ref<BoneSprite> figure_;
};

}  // namespace ravel
