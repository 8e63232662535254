#include "ui/HeroFigure.h"

#include "model/EmitterWorld.h"
#include "model/levels/BattleSetup.h"
#include "model/units/Roster.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

/// How many times as large as in battle he is.
constexpr float SIZE = 3.3F;
constexpr Vec2 PET{80, 5};

Ref<BoneSprite> addUnit(Game& game, Group& parent, int type) {
    const UnitDefinition& unit = game.roster.getData(type);
    const Ref<BoneSprite> figure = game.effects.createBoneAnimation(parent, unit.skin);
    figure->setScale(unit.scale * SIZE);
    figure->setSequence("stay");
    figure->play();
    return figure;
}

}  // namespace

HeroFigure::HeroFigure(Game& game, const HeroSetup& hero, Habit habit) : Scoped(game.screenScope) {
    if (!hero.itemGains.pets.empty())
        addUnit(game, *this, hero.itemGains.pets.front())->setPosition(PET);
    figure_ = addUnit(game, *this, hero.type);
    wear(emitterWorld(game, scope, *this), *figure_, hero.outfit);
    scope.start(habit == Habit::Waits
                    ? wait(game)
                    : move(game, hero.items.contains("sword") ? "melee" : "meleeHand"));
}

Task HeroFigure::wait(Game& game) {
    for (;;) {
        co_await ticks(game.random.integer(150, 240));
        figure_->playOnce(ANIM_WAIT);
        co_await ticks(figure_->numFrames() - 2);
    }
}

Task HeroFigure::move(Game& game, std::string attack) {
    for (;;) {
        figure_->playOnce(game.random.integer(1, 3) == 1 ? attack : "wait");
        co_await ms(4000);
    }
}

}  // namespace ravel
