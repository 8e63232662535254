// A hero as he is dressed, with his pet beside him. Now and then he tries his weapon.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Scoped.h"
#include "engine/Task.h"

namespace ravel {

class Game;
struct HeroSetup;

class HeroFigure final : public Scoped<> {
public:
    /// He stands on its origin.
    HeroFigure(Game& game, const HeroSetup& hero);

private:
    Task move(Game& game, std::string attack);

    Ref<BoneSprite> figure_;
};

}  // namespace ravel
