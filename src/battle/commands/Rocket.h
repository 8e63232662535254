// A projectile that follows its target. If the target dies, it follows the most dangerous enemy
// instead. data/effects/projectiles.json defines the look and flight of each kind. Created with
// `GameEngine::createRocket`.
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
    std::optional<Vec2> targetPoint{};  ///< the goal if there is no enemy to follow
    int team = TEAM_PLAYER;             ///< the shooter's side, which isn't hit
    float radius = 30;
    /// Called for each unit that is hit; the target may not be among them.
    std::function<void(GameUnit& unit, Vec2 burst)> onHit{};
    Ref<Node> image{};        ///< replaces the picture of the kind, and is removed with the rocket
    Group* parent = nullptr;  ///< if null, the layer for projectiles
};

class Rocket {
public:
    Rocket(GameEngine& battle, RocketShot shot);

    /// Must be called once per tick. Returns true when the rocket has exploded and can be deleted.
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
    std::optional<Vec2> goal_;  // the point to which it currently flies
    Vec2 position_;
    float heading_, wantedHeading_, turnRate_;
    int age_ = 0;
};

}  // namespace ravel
