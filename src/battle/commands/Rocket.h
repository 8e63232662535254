// A homing projectile; its kind (data/effects/projectiles.json) says how it looks and flies. It
// follows its target's heart, takes the most dangerous enemy when that has died, and bursts on
// arrival or of old age. The battle owns it and steps it; see `GameEngine::createRocket`.
#pragma once

#include "engine/Node.h"
#include "model/effects/ProjectileKind.h"
#include "services/constants/BattleRules.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct RocketShot {
    int kind = 0;
    Vec2 from{};
    float startAngle = 0;  ///< 0 is up, 90 right
    GameUnit* target = nullptr;
    std::optional<Vec2> targetPoint{};  ///< where it flies if there is nobody to follow
    int team = TEAM_PLAYER;             ///< the shooter's, which it spares
    float radius = 30;
    /// For each unit in the burst, who need not be the target.
    std::function<void(GameUnit& unit, Vec2 burst)> onHit{};
    Ref<Node> image{};        ///< in place of the kind's; it goes with the rocket
    Group* parent = nullptr;  ///< none: the layer of what flies
};

class Rocket {
public:
    Rocket(GameEngine& battle, RocketShot shot);

    /// Once a tick. Answers true when it has burst.
    bool doSome();

private:
    void addImage();
    void updateGoal();
    void scatterPieces(const std::vector<ProjectilePiece>& pieces);
    void showPiece(const ProjectilePiece& piece);
    void burst();

    GameEngine& battle_;
    RocketShot shot_;
    const ProjectileKind& kind_;
    const ProjectileKind::Strong* strong_ = nullptr;
    std::optional<Vec2> goal_;  // where it flies just now
    Vec2 position_;
    float heading_, wantedHeading_, turnRate_;
    int age_ = 0;
};

}  // namespace ravel
