/*
 * Builds a hero out of an optional pet, his body and the outfit put on it, then starts one habit,
 * which runs as an endless task in this figure's scope or, for cheering, as a clip without a task.
 */
#include "ui/HeroFigure.h"

#include "model/EmitterWorld.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"
#include "ui/LargeFigure.h"

namespace ravel {
namespace {

/// Scale relative to the figure's size in battle.
constexpr float SIZE = 3.3F;
constexpr Vec2 PET{80, 5};

}  // namespace

HeroFigure::HeroFigure(Game& game, const HeroSetup& hero, Habit habit) : Scoped(game.screenScope) {
    if (!hero.itemGains.pets.empty())
        addLargeUnit(game, *this, hero.itemGains.pets.front(), SIZE)->setPosition(PET);
    figure_ = addLargeUnit(game, *this, hero.type, SIZE);
    wear(emitterWorld(game, scope, *this), *figure_, hero.outfit);
    switch (habit) {
        case Habit::TriesWeapon:
            scope.start(tryWeapon(game, hero.items.contains("sword") ? "melee" : "meleeHand"));
            break;
        case Habit::Waits: scope.start(waitAround(game)); break;
        case Habit::Cheers: cheer(game, *figure_); break;
    }
}

Task HeroFigure::waitAround(Game& game) {
    for (;;) {
        co_await ticks(game.random.integer(150, 240));
        figure_->playOnce(ANIM_WAIT);
        // Read after `playOnce`, so it is the length of the waiting clip: 30 frames give 28 ticks
        // before the next pause is drawn.
        co_await ticks(figure_->numFrames() - 2);
    }
}

Task HeroFigure::tryWeapon(Game& game, std::string attack) {
    for (;;) {
        // One draw in three is the attack.
        figure_->playOnce(game.random.integer(1, 3) == 1 ? attack : "wait");
        co_await ms(4000);
    }
}

}  // namespace ravel
