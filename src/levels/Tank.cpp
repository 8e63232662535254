/*
 * Brings a tank to its post, lets it fight there for a set time and takes it away again. `live`
 * runs these phases in order and updates `will_` each tick only between unfolding and folding.
 * `StayState` just looks for targets; `AttackState` needs a target and a loaded gun, then
 * searches, turns and shoots. Their actions work together through `target_`, `turret_` and
 * `isCanFire_`. `fire` only shows the shot, while `ActAttack` calls `hit` shortly after it for the
 * damage.
 */
#include "levels/Tank.h"

#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Record.h"
#include "engine/ScreenGeometry.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/DamageType.h"

namespace ravel {
namespace {

constexpr int DRIVE_TIME = 60;
constexpr int UNFOLD_TIME = 30;
constexpr Vec2 START_OFFSET{100, 100};
constexpr float PICTURE_HEIGHT = 30;
constexpr float RANGE = 2 * GW;
constexpr int MOST_TARGETS = 100;
constexpr int FLIGHT_TIME = 2;
constexpr int PAUSE_AFTER_HIT = 20;
constexpr int DIRECTIONS = 8;

Record readData(const GameEngine& battle) {
    return Record::load(battle.game.folders.data + "/quests/tank.json");
}

/// The tank stops at the field's first exit. If that exit has a direction (`towards`), the tank
/// stops farther outwards on wide screens.
Vec2 parkingPlace(const GameEngine& battle) {
    const std::vector<Field::Mark>& marks = battle.setup.field.marks;
    if (marks.empty()) throw DataError("A tank needs a field with an exit");
    const Field::Mark& mark = marks.front();
    if (!mark.towards) return mark.place;
    const Vec2 outwards = *mark.towards - mark.place;
    const float length = std::sqrt(dist2(mark.place, *mark.towards));
    // Scales the direction to the length `INDENT_MIN`. With an offset of (30, 40), whose length is
    // 50, and an indent of 10, the tank moves by (6, 8). A length of 0 has no direction and would
    // divide by zero.
    return length == 0 ? mark.place
                       : mark.place + outwards * (battle.game.screen.INDENT_MIN / length);
}

}  // namespace

// ---- how it decides

struct Tank::StayState final : StateFactory {
    explicit StayState(Tank& tank) : tank(tank) {}
    // Can be chosen at any time, so the tank keeps searching while it has no target or is
    // reloading.
    bool isSelect() override { return true; }
    State execute() override { return {{}, {tank.ActFindTarget()}}; }
    Tank& tank;
};

struct Tank::AttackState final : StateFactory {
    explicit AttackState(Tank& tank) : tank(tank) {}
    bool isSelect() override { return tank.isCanFire_ && tank.target_; }
    State execute() override {
        return {{}, {tank.ActFindTarget(), tank.ActRotateTo(), tank.ActAttack()}};
    }
    Tank& tank;
};

Action Tank::ActFindTarget() {
    return [this] {
        if (target_ && target_->isDead) target_ = nullptr;
        const std::vector<GameUnit*> found = findUnits(battle_, {.centre = position(),
                                                                 .radius = RANGE,
                                                                 .isHarts = false,
                                                                 .order = UnitOrder::Shuffled,
                                                                 .count = MOST_TARGETS});
        // The units come in random order, so the first one beyond `minRange` is a random choice.
        // Squares are compared, which saves the root.
        const auto distant = std::ranges::find_if(found, [this](const GameUnit* unit) {
            return dist2(unit->position(), position()) > numbers_.minRange * numbers_.minRange;
        });
        // If nobody is far enough away, the earlier target stays, provided that it is alive.
        if (distant != found.end()) target_ = *distant;
        return true;
    };
}

Action Tank::ActRotateTo() {
    return [this] {
        if (!target_) return true;
        // Adds 90 because `turret_` counts from up, not from the right.
        const float wanted = angleOf(target_->position() - position()) + 90;
        // Gives the shorter way round, from -180 to 180. From 10 to 350 degrees: 340 + 180 = 520,
        // which becomes 160, and minus 180 is -20, a turn of 20 degrees counterclockwise.
        const float turn = within360(wanted - turret_ + 180) - 180;
        // A rest of at most one step counts as aimed. Turning by a full step here could swing past
        // the target again and again.
        if (std::abs(turn) <= numbers_.dRot) return true;
        setRotation(turret_ + std::copysign(numbers_.dRot, turn));
        return false;
    };
}

Action Tank::ActAttack() {
    // `time` and `place` live in the action itself, so each new attack starts from 0.
    return [this, time = 0, place = Vec2{}]() mutable {
        if (!target_) return true;
        if (time == 0) {
            fire();
            // The place is fixed when the shot is fired, so a target that walks on may leave the
            // blast before it lands 2 ticks later.
            place = target_->position();
        }
        if (time == FLIGHT_TIME) hit(place);
        // True at `time` 22, which is 2 ticks of flight and 20 of pause.
        const bool isOver = time >= FLIGHT_TIME + PAUSE_AFTER_HIT;
        ++time;
        return isOver;
    };
}

void Tank::hit(Vec2 place) {
    const UnitQuery near{
        .centre = place, .radius = numbers_.radius, .noFlying = true, .noSpirits = true};
    bigBumCommand(battle_, near, [this](GameUnit& unit) {
        unit.haveDemage({.damage = numbers_.damage, .damageType = DamageType::PHYS});
    });
    bombBlast(battle_, place);
}

// ---- the tank

Tank::Numbers::Numbers(const GameEngine& battle) {
    const Record data = readData(battle);
    time = data.get<int>("time");
    reloading = data.get<int>("reloading");
    damage = data.get<double>("damage");
    rotation = data.get<float>("rotation");
    dRot = data.get<float>("dRot");
    radius = data.get<float>("radius");
    minRange = data.get<float>("minRange");
}

// `turret_` reads `numbers_` here, so `numbers_` must stay declared before it in the class.
Tank::Tank(GameEngine& battle, const TankOrders& orders)
    : Scoped(battle.scope), battle_(battle), numbers_(battle), turret_(numbers_.rotation) {
    numbers_.time = orders.time.value_or(numbers_.time);
    numbers_.reloading = orders.reloading.value_or(numbers_.reloading);
    numbers_.damage = orders.damage.value_or(numbers_.damage);
    name = "tank";

    sprite_ = battle.effects.createSprite(*this, "Sprites/Tank", {0, -PICTURE_HEIGHT});
    sprite_->isLooping = false;
    for (const auto& [sequence, frames] : readData(battle)["clips"].members()) {
        // Holds the first and the last frame of the clip; `at` throws if one is missing.
        const auto ends = frames.as<std::vector<int>>();
        sprite_->addSequence(sequence, ends.at(0), ends.at(1));
    }
    sprite_->setSequence("transform");

    const Vec2 post = parkingPlace(battle);
    // A post beyond half of `GW` or `GH` is reached from 100 farther right and down, any other
    // from 100 farther left and up.
    const float side = post.x > GW / 2 || post.y > GH / 2 ? 1 : -1;
    setPosition(post + START_OFFSET * side);
    scope.start(live(position(), post));
}

Handle Tank::drive(Vec2 from, Vec2 to) {
    return scope.animate(ticks(DRIVE_TIME),
                         [=, this](float share) { setPosition(from + (to - from) * share); });
}

Task Tank::live(Vec2 start, Vec2 post) {
    co_await drive(start, post);
    play("transform");
    co_await ticks(UNFOLD_TIME);
    will_.emplace(
        StateList{std::make_shared<AttackState>(*this), std::make_shared<StayState>(*this)});
    const Handle thinking = scope.every(ticks(1), [this] { will_->update(); });
    // `time` includes arrival and unfolding: of 600 ticks, 600 - 60 - 30 = 510 remain for the
    // fight. Very short times still give one tick.
    co_await ticks(std::max(1, numbers_.time - DRIVE_TIME - UNFOLD_TIME));

    // The AI must stop first, or it would turn the turret while the tank folds up. `setRotation`
    // selects a "fire" clip, so "retransform" has to be played after it.
    thinking.cancel();
    setRotation(numbers_.rotation);
    play("retransform");
    co_await ticks(UNFOLD_TIME);
    co_await drive(post, start);
    removeSelf();
}

void Tank::play(const std::string& sequence) {
    sprite_->setSequence(sequence);
    sprite_->play();
}

void Tank::fire() {
    if (!isCanFire_) return;
    isCanFire_ = false;
    // Selects the clip for the current angle but pauses it, so `play` must follow.
    updateRotationAnimation();
    sprite_->play();
    scope.after(ticks(numbers_.reloading), [this] { isCanFire_ = true; });
}

void Tank::setRotation(float angle) {
    turret_ = within360(angle);
    updateRotationAnimation();
}

void Tank::updateRotationAnimation() {
    // The clip "fire3" shoots up and a little to the right. The other clips follow
    // counterclockwise.
    const int sector = static_cast<int>(turret_ / (360 / DIRECTIONS)) % DIRECTIONS;
    // For 100 degrees the sector is 2, which gives "fire1"; sector 3 gives (2 - 3 + 8) % 8 + 1 =
    // 8. Adding `DIRECTIONS` keeps the left side of % positive.
    const int number = (2 - sector + DIRECTIONS) % DIRECTIONS + 1;
    sprite_->setSequence("fire" + std::to_string(number));
    sprite_->pause();
}

Ref<Tank> createTank(GameEngine& battle, const TankOrders& orders) {
    return battle.scope.own(battle.mcUnitsContainer->add<Tank>(battle, orders));
}

}  // namespace ravel
