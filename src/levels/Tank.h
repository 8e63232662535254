// A tank that fights for the player: it drives to the field's first exit, unfolds, fires at distant
// enemies and drives away. It isn't a unit, so nobody can attack it. No level uses it yet.
#pragma once

#include "battle/ai/AIManager.h"
#include "engine/Image.h"
#include "engine/Scoped.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// Settings of a tank. Missing values are taken from data/quests/tank.json.
struct TankOrders {
    std::optional<int> time{};       ///< ticks from its appearance until it folds up to leave
    std::optional<int> reloading{};  ///< ticks until it can fire again
    std::optional<double> damage{};
};

class Tank final : public Scoped<> {
public:
    /// Throws DataError if the field has no exit.
    Tank(GameEngine& battle, const TankOrders& orders);

    /// Shows one shot, unless the tank is still reloading. `hit` does the damage.
    void fire();
    /// Turns the turret. 0 degrees is up, angles grow clockwise, and any angle is allowed.
    void setRotation(float angle);
    float turret() const { return turret_; }

private:
    struct AttackState;
    struct StayState;
    struct Numbers {
        explicit Numbers(const GameEngine& battle);
        int time, reloading;
        double damage;
        float rotation, dRot, radius, minRange;
    };

    Action ActFindTarget();
    Action ActRotateTo();
    Action ActAttack();
    void hit(Vec2 place);
    void updateRotationAnimation();
    void play(const std::string& sequence);
    Handle drive(Vec2 from, Vec2 to);
    Task live(Vec2 start, Vec2 post);

    GameEngine& battle_;
    Numbers numbers_;
    Ref<Sprite> sprite_;
    std::optional<AIManager> will_;
    GameUnit* target_ = nullptr;
    float turret_ = 0;
    bool isCanFire_ = true;
};

/// Adds a tank to the field. It removes itself when its time is over or the battle ends.
Ref<Tank> createTank(GameEngine& battle, const TankOrders& orders = {});

}  // namespace ravel
