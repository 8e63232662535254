/*
 * Flies a projectile tick by tick towards a goal that moves with its target. The constructor picks
 * the kind, perhaps its strong variant, and adds the picture; then each `doSome` updates the goal,
 * turns, moves, leaves a trail and tests for a hit. `burst` ends the flight, both at the goal and
 * at the end of the rocket's life, and reports the units around it to `onHit`. Afterwards the
 * picture is gone, so `doSome` must not be called again once it has returned true.
 */
#include "battle/commands/Rocket.h"

#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "model/effects/EffectDefinitions.h"

namespace ravel {
namespace {

// While the turn rate is below this, it grows by 0.1 per tick, so the curves get tighter the
// longer the rocket flies.
constexpr float FULL_TURN_RATE = 30;

/// A rocket flies straight while it leaves its shooter. Late in its life, it flies straight again
/// for some ticks, because it could otherwise circle around its target forever.
bool isSteering(int age) {
    // `doSome` has already counted the current tick, so the first call passes 1 and steering
    // starts with the eighth.
    const bool isLeavingShooter = age < 8;
    const bool isBreakingOrbit = age >= 188 && age <= 200;
    return !isLeavingShooter && !isBreakingOrbit;
}

Vec2 heartOf(const GameUnit& unit) { return unit.position() + unit.data.hartPoint; }

}  // namespace

// `shot_` is declared before the fields that read it, and must stay so. The kind's `startAngle` is
// a factor: with 0, the rocket starts upwards whatever the shot says.
Rocket::Rocket(GameEngine& battle, RocketShot shot)
    : battle_(battle),
      shot_(std::move(shot)),
      kind_(battle.game.effectDefinitions.projectile(shot_.kind)),
      goal_(shot_.targetPoint),
      position_(shot_.from),
      heading_(shot_.startAngle * kind_.startAngle),
      wantedHeading_(heading_),
      turnRate_(kind_.turnRate) {
    // A living or dead target takes precedence over `targetPoint`.
    if (shot_.target) goal_ = heartOf(*shot_.target);
    if (kind_.strong && battle.random.integer(1, kind_.strong->oneIn) == 1)
        strong_ = &*kind_.strong;
    addImage();
}

void Rocket::addImage() {
    Group& parent = shot_.parent ? *shot_.parent : *battle_.mcFireBallsLevel;
    Ref<Node>& image = shot_.image;
    if (image) {
        parent.insert(image);
    } else if (kind_.image.empty()) {
        // A kind without a picture gets an empty group, so the rest of the code can move and scale
        // the image without checking for null.
        image = parent.add<Group>();
    } else {
        image = battle_.effects.createAnimation(parent, kind_.image, {}, {.scale = kind_.scale});
    }
    battle_.scope.own(image)->setPosition(position_);
    if (!kind_.isMirrored) image->rotation = heading_;

    // Read before a step sets its start scale, because `times` refers to the full size: with 0.5
    // and `times` 2, the picture grows to 1, wherever it starts.
    const float fullSize = image->yScale;
    for (const ProjectileGrowth& step : kind_.grow) {
        if (step.start) image->setScale(*step.start);
        // Each step must give `time` or `ms`, and `scale` or `times`; the second of each pair is
        // read unchecked.
        const Duration time = step.time ? ticks(*step.time) : ms(*step.ms);
        const float scale = step.scale ? *step.scale : fullSize * *step.times;
        battle_.scope.tween(image, time, {.scale = scale}, {.delay = step.after});
    }
}

bool Rocket::doSome() {
    // Compared before counting: with a life of 100, the rocket flies for 100 calls and bursts in
    // the next one, wherever it is then.
    const bool isTooOld = age_ >= kind_.life;
    ++age_;
    if (isTooOld) {
        burst();
        return true;
    }
    updateGoal();
    if (isSteering(age_)) wantedHeading_ = headingOf(*goal_ - position_);
    // Brings a negative heading into the range up to 360, which the test for flying left below
    // relies on.
    if (wantedHeading_ < 0) wantedHeading_ += 360;
    if (turnRate_ < FULL_TURN_RATE) turnRate_ += 0.1F;
    heading_ = turnedToward(heading_, wantedHeading_, turnRate_);
    position_ += alongHeading(heading_) * kind_.speed;

    Node& image = *shot_.image;
    image.setPosition(position_);
    if (strong_) image.setScale(battle_.visualRandom.pick(strong_->scales));
    if (kind_.isMirrored) {
        const bool isFlyingLeft = wantedHeading_ > 180;
        // The width is derived from the height at each tick, because the random scale of a strong
        // rocket has just overwritten the mirroring.
        image.xScale = isFlyingLeft ? -image.yScale : image.yScale;
    } else {
        image.rotation = heading_;
    }
    scatterPieces(kind_.trail);
    if (strong_) scatterPieces(strong_->trail);

    const Vec2 toGoal = *goal_ - position_;
    // The larger of both differences makes the hit zone a square. With a tolerance of 10, a goal
    // that is 9 away on both axes is hit, and one exactly 10 away isn't.
    const float distance = std::max(std::abs(toGoal.x), std::abs(toGoal.y));
    if (distance >= kind_.hitTolerance) return false;
    burst();
    return true;
}

void Rocket::updateGoal() {
    const bool needsTarget = !shot_.target || shot_.target->isDead;
    if (needsTarget) {
        // The centre only matters for enemies that walk no road, which are ordered by distance.
        const auto others = findUnits(battle_, {.centre = {GW / 2, GW / 2},
                                                .radius = GW,
                                                .team = shot_.team,
                                                .order = UnitOrder::Danger,
                                                .count = 1});
        if (!others.empty()) shot_.target = others.front();
    }
    // If no enemy was found, the target is still dead or null, and the rocket keeps flying to its
    // last goal.
    if (shot_.target && !shot_.target->isDead) goal_ = heartOf(*shot_.target);
    // Happens at most once, as the goal stays set from then on. After this, `doSome` can read
    // `goal_` unchecked.
    if (!goal_) {
        goal_ = Vec2{battle_.random.offset(1, static_cast<int>(GW)),
                     battle_.random.offset(1, static_cast<int>(GH))};
    }
}

void Rocket::scatterPieces(const std::vector<ProjectilePiece>& pieces) {
    for (const ProjectilePiece& piece : pieces) {
        if (battle_.visualRandom.integer(1, piece.oneIn) == 1) showPiece(piece);
    }
}

void Rocket::showPiece(const ProjectilePiece& piece) {
    Random& random = battle_.visualRandom;
    Group& layer = piece.isAmongUnits ? *battle_.mcUnitsContainer : *battle_.mcEffectsContainer;
    Vec2 centre = position_ - alongHeading(heading_) * piece.behind;
    // The goal is at the target's heart, so taking off the heart's height puts the effect at its
    // feet.
    if (piece.isAtFeet && shot_.target) centre.y -= shot_.target->data.hartPoint.y;
    const auto within = static_cast<int>(piece.within);

    for (int i = 0; i < piece.count; ++i) {
        std::string name = piece.effect;
        if (piece.looks > 0) name += std::to_string(random.integer(1, piece.looks));
        const Vec2 place = centre + random.scatter(within);
        const float scale =
            piece.plus ? shot_.image->xScale + *piece.plus * static_cast<float>(random.real())
                       : piece.scale;
        const float rotation =
            piece.isTurned ? random.offset(1, 360) : random.offset(-piece.angle, piece.angle);
        const int facing = piece.isMirrored ? random.sign() : 1;
        const Placing how{.scale = scale, .rotation = rotation, .facing = facing};
        // May run when the rocket has already been deleted. It therefore captures values and
        // references to parts of the battle, but not `this`.
        auto show = [&effects = battle_.effects, &layer, name = std::move(name), place, how] {
            effects.createEffect(layer, name, place, how);
        };
        if (piece.every > 0) {
            // With 4 pieces and `every` at 3, they appear after 0, 3, 6 and 9 ticks, all around
            // the place where the rocket was at the first.
            battle_.scope.after(ticks(i * piece.every), std::move(show));
        } else {
            show();
        }
    }
}

void Rocket::burst() {
    // The pieces come before the image is removed, because `showPiece` can derive their scale from
    // it.
    scatterPieces(kind_.burst);
    if (strong_) scatterPieces(strong_->burst);
    shot_.image->removeSelf();
    // Without a callback the rocket is only a show, and no units are searched for.
    if (!shot_.onHit) return;
    // The kind's radius overrides the shot's, and a strong rocket replaces both, together with the
    // number of units that it can hit.
    const float defaultRadius = kind_.radius.value_or(shot_.radius);
    const UnitQuery hit{.centre = position_,
                        .radius = strong_ ? strong_->radius : defaultRadius,
                        .team = shot_.team,
                        .count = strong_ ? strong_->count : kind_.count};
    for (GameUnit* unit : findUnits(battle_, hit)) shot_.onHit(*unit, position_);
}

}  // namespace ravel
