// A hero as he is dressed, with his pet beside him.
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
        TriesWeapon,  ///< now and then
        Waits,        ///< and only shifts his feet
        Cheers        ///< without end
    };

    /// He stands on its origin.
    HeroFigure(Game& game, const HeroSetup& hero, Habit habit = Habit::TriesWeapon);

private:
    Task waitAround(Game& game);
    Task tryWeapon(Game& game, std::string attack);

    Ref<BoneSprite> figure_;
};

}  // namespace ravel
