// A tank that fights for the player: it drives up to the first exit of the field, unfolds, shells
// whoever is far enough away, and drives off. It is no unit, so nobody can fight it. No level sends
// one yet.
#pragma once

#include "battle/ai/AIManager.h"
#include "engine/Image.h"
#include "engine/Scoped.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// Of that tank; what is left out stands in data/quests/tank.json.
struct TankOrders {
    std::optional<int> time{};       ///< ticks from its coming to its leaving
    std::optional<int> reloading{};  ///< ticks
    std::optional<double> damage{};
};

class Tank final : public Scoped<> {
public:
    /// The field needs an exit: a DataError if it has none.
    Tank(GameEngine& battle, const TankOrders& orders);

    /// One shot, unless it still reloads.
    void fire();
    /// In degrees: 0 looks up, and they grow clockwise. Any angle will do.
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

/// Puts one among the units. It removes itself, at the end of the battle at the latest.
Ref<Tank> createTank(GameEngine& battle, const TankOrders& orders = {});

}  // namespace ravel
