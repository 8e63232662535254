#include "battle/ai/Actions.h"

#include "battle/commands/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

constexpr float ARRIVED = MIN_MOVE_DIST * MIN_MOVE_DIST;

std::vector<GameUnit*> enemiesInReach(GameUnit& man) {
    return findUnits(man.battle, {.centre = man.position(),
                                  .radius = man.melee,
                                  .team = man.team,
                                  .order = UnitOrder::Danger});
}

/// Whether a point on the way is near enough to head for the next one. Passing it costs no tick,
/// and a fast walker looks farther ahead, so that every step has its full length.
bool hasPassed(const GameUnit& man, Vec2 point) {
    const float reach = std::max(MIN_MOVE_DIST, static_cast<float>(man.speed.get()));
    return dist2(man.position(), point) < reach * reach;
}

class GridWalk {
public:
    GridWalk(GameUnit& man, Vec2 point, Walk how) : man_(&man), how_(how) {
        PathFinder& finder = man.battle.pathFinder;
        const std::optional<Cell> start = finder.findPoint(getMapPoint(man.position()));
        const std::optional<Cell> goal = finder.findPoint(getMapPoint(point), 5);
        if (start && goal) cells_ = finder.findWay(*start, *goal);
    }

    bool operator()() {
        if (cells_.empty()) return true;
        if (std::exchange(how_.isStayPoint, false)) {
            man_->pointToStay = getLevelPoint(cells_.back());
        } else if (!std::exchange(isRunning_, true)) {
            man_->loadSkin(ANIM_RUN);
        } else if (next_ < cells_.size()) {
            step();
        } else {
            man_->loadSkin(ANIM_STAY);
            cells_.clear();
            return true;
        }
        return how_.isAgresiv && ifFindTarget(*man_);
    }

private:
    void step() {
        while (next_ + 1 < cells_.size() && hasPassed(*man_, getLevelPoint(cells_[next_]))) ++next_;
        const Vec2 point = getLevelPoint(cells_[next_]);
        if (dist2(man_->position(), point) <= ARRIVED && next_ + 1 == cells_.size()) {
            ++next_;
        } else {
            man_->doMoveTo(point);
        }
    }

    GameUnit* man_;
    Walk how_;
    std::vector<Cell> cells_;
    std::size_t next_ = 0;
    bool isRunning_ = false;
};

}  // namespace

Action ActWait(int n) {
    return [n, calls = 0]() mutable {
        if (++calls >= n) calls = 0;
        return calls == 0;
    };
}

Action ActChangeSkin(GameUnit& man, const std::string& clip) {
    return act([&man, &clip] { man.loadSkin(clip); });
}

Action ActChangeSkin(GameUnit& man, const char* clip) {
    return act([&man, clip] { man.loadSkin(clip); });
}

Action ActWaitEndAnimation(GameUnit& man) {
    return [&man, seen = std::size_t{0}]() mutable {
        if (man.currentAnim == ANIM_STAY) return true;
        const std::size_t clip = std::hash<std::string>()(man.currentAnim);
        if (seen == 0) seen = clip;
        return seen != clip;
    };
}

Action ActRotateToTarget(GameUnit& man) {
    return act([&man] {
        if (man.currentTarget) man.rotateTo(man.currentTarget->position());
    });
}

Action ActFreeFromTarget(GameUnit& man) {
    return act([&man] { man.freeFromTarget(); });
}

Action ActFindTargetForMelle(GameUnit& man) {
    return act([&man] {
        GameUnit* enemy = unitForMelle(enemiesInReach(man));
        if (!enemy) return;
        man.currentTarget = enemy;
        man.isInMeleBattle = true;
    });
}

Action ActFindBetterTarget(GameUnit& man) {
    return act([&man] {
        const GameUnit* rival = man.currentTarget ? man.currentTarget->currentTarget : nullptr;
        GameUnit* enemy = rival && rival != &man ? firstFree(enemiesInReach(man)) : nullptr;
        if (!enemy) return;
        man.currentTarget = enemy;
        enemy->currentTarget = &man;
        man.isInMeleBattle = enemy->isInMeleBattle = true;
    });
}

Action ActCallToBattle(GameUnit& man, GameUnit& enemy) {
    return act([&man, &enemy] {
        if (enemy.isInMeleBattle) return;
        enemy.currentTarget = &man;
        enemy.isInMeleBattle = true;
    });
}

Action ActCallHelp(GameUnit& man) {
    return act([&man] {
        const GameUnit* enemy = man.currentTarget;
        if (man.team != TEAM_PLAYER || !enemy) return;
        for (GameUnit* helper : findUnits(
                 man.battle, {.centre = enemy->position(), .radius = 120, .isFriend = true})) {
            const bool isBusy =
                helper->isInMeleBattle || helper->currentTarget || helper->currentAnim != ANIM_STAY;
            if (isBusy || helper->isHero || helper->data.isHaveSecondAttack) continue;
            moveCommand(*helper, sidePoint(*helper, *enemy), {.isAgresiv = true}, false);
        }
    });
}

Action ActCheckDistanceToTarget(GameUnit& man) {
    return act([&man] {
        if (man.currentTarget &&
            dist2(man.position(), man.currentTarget->position()) > man.melee * man.melee) {
            man.freeFromTarget();
        }
    });
}

Action ActMonsterPass(GameUnit& man) {
    return act([&man] {
        man.battle.game.observer.dispatchEvent(ENEMY_PASS, man);
        man.deleteIt();
    });
}

Action ActDoMoveToWayPoint(GameUnit& man, int first) {
    return [&man, next = first]() mutable {
        const Path& way = *man.pointToGo;
        for (; next <= way.size(); man.currentPoint = next++) {
            const Vec2 point = way.point(next) + man.randomPoint;
            if (hasPassed(man, point)) continue;
            man.doMoveTo(point);
            return false;
        }
        return true;
    };
}

Action ActMoveTo(GameUnit& man, Vec2 point, Walk how) { return GridWalk(man, point, how); }

Action ActMoveToEnemy(GameUnit& man, GameUnit& enemy) {
    constexpr int REPLAN = 10;
    return [&man, &enemy, calls = 0, walk = GridWalk(man, sidePoint(man, enemy), {})]() mutable {
        const Vec2 goal = sidePoint(man, enemy);
        if (++calls % REPLAN == 0) walk = GridWalk(man, goal, {});
        const float left = dist2(man.position(), goal);
        if (left < ARRIVED) return true;
        if (left < MELEE_DISTANCE * MELEE_DISTANCE) {
            man.doMoveTo(goal);
        } else {
            walk();
        }
        return false;
    };
}

bool ifFindTarget(GameUnit& man) {
    const bool isShooter = man.data.isHaveSecondAttack;
    const std::vector<GameUnit*> enemies =
        findUnits(man.battle, {.centre = man.position(),
                               .radius = isShooter ? man.range.get() : man.melee,
                               .team = man.team,
                               .order = UnitOrder::Danger,
                               .count = 20,
                               .noInvisible = true,
                               .noSpirits = man.damageType != DamageType::MAGIC});
    if (enemies.empty()) return false;
    const auto preferred = std::ranges::find_if(
        enemies, [](const GameUnit* enemy) { return enemy->isSpirit || enemy->isFlying; });
    man.currentTarget = isShooter && preferred != enemies.end() ? *preferred : enemies.front();
    return true;
}

bool isOnMeleAttackRange(const GameUnit& man) {
    const GameUnit& enemy = *man.currentTarget;
    return !enemy.isFlying && !enemy.isSpirit &&
           dist2(man.position(), sidePoint(man, enemy)) <= ARRIVED;
}

Condition ifDead(const GameUnit& man) {
    return [&man] { return man.isDead; };
}

Vec2 sidePoint(const GameUnit& man, const GameUnit& enemy) {
    const bool isFromLeft = enemy.position().x >= man.position().x;
    return enemy.position() + Vec2{isFromLeft ? -MELEE_DISTANCE : MELEE_DISTANCE, 0};
}

}  // namespace ravel
