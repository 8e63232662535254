// Actions that move a unit. A walking unit makes a full step in each tick; points on its path don't
// slow it down.
#include "battle/ai/Actions.h"
#include "battle/ai/Executors.h"
#include "battle/units/GameUnit.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

/// Unlike `ifIsOnPoint`, returns false if the distance is exactly `range`.
bool isCloser(const GameUnit& man, Vec2 point, float range) {
    return dist2(man.position(), point) < range * range;
}

/// Returns true if the unit is close enough to a point of its path to walk towards the next one.
/// For fast units, this distance is larger, so that no step is shortened.
bool hasPassed(const GameUnit& man, Vec2 point) {
    return isCloser(man, point, std::max(MIN_MOVE_DIST, static_cast<float>(man.speed.get())));
}

/// First and last cell of a path; both are free.
struct Ends {
    Cell start, goal;
};

std::optional<Ends> endsOf(const GameUnit& man, Vec2 point) {
    const PathFinder& finder = man.battle.pathFinder;
    const std::optional<Cell> start = finder.findPoint(getMapPoint(man.position()));
    const std::optional<Cell> goal = finder.findPoint(getMapPoint(point), PathFinder::NEARBY);
    return start && goal ? std::optional(Ends{*start, *goal}) : std::nullopt;
}

/// Returns the cells on the unit's way to `point`. Empty if the unit can't get there.
std::vector<Cell> wayTo(const GameUnit& man, Vec2 point) {
    Log& log = man.battle.game.log;
    std::vector<Cell> way;
    if (const std::optional<Ends> ends = endsOf(man, point)) {
        way = man.battle.pathFinder.findWay(ends->start, ends->goal);
        if (way.empty()) log.warning("CANT GET HERE");
    } else {
        log.warning("CANT MOVE HERE");
    }
    return way;
}

/// Walks along a path on the grid, one step per call. The calls in which the post is moved, the
/// walk begins, or the unit has arrived make no step.
class GridWalk {
public:
    /// How the unit reacts to enemies in reach.
    enum class Watch { Nothing, Aim, Stop };

    GridWalk(GameUnit& man, Vec2 point, bool isStayPoint, Watch watch)
        : man_(&man), cells_(wayTo(man, point)), mustMovePost_(isStayPoint), watch_(watch) {}

    bool operator()() {
        if (cells_.empty()) return true;
        if (mustMovePost_) {
            mustMovePost_ = false;
            man_->pointToStay = getLevelPoint(cells_.back());
            return stopForEnemy();
        }
        if (!isRunning_) {
            if (stopForEnemy()) return true;
            isRunning_ = true;
            man_->loadSkin(ANIM_RUN);
            return false;
        }
        const bool hasArrived = next_ == cells_.size();
        if (hasArrived) {
            man_->loadSkin(ANIM_STAY);
            cells_.clear();
            return true;
        }
        step();
        return stopForEnemy();
    }

private:
    /// Returns true if the unit has to stop because an enemy is in reach. A melee fighter keeps his
    /// walking clip, because he will walk on to this enemy. A shooter changes to the standing clip,
    /// because he may have to reload first.
    bool stopForEnemy() {
        const bool hasFoundEnemy = watch_ == Watch::Stop && ifFindTarget(*man_);
        const bool isShooter = man_->data.isHaveSecondAttack;
        if (hasFoundEnemy && isShooter) man_->loadSkin(ANIM_STAY);
        return hasFoundEnemy;
    }
    void step() {
        constexpr int STEPS_PER_LOOK = 11;
        while (next_ + 1 < cells_.size() && hasPassed(*man_, getLevelPoint(cells_[next_]))) {
            ++next_;
            stepsToCell_ = 0;
        }
        const Vec2 point = getLevelPoint(cells_[next_]);
        const bool isLastCell = next_ + 1 == cells_.size();
        if (isLastCell && ifIsOnPoint(*man_, point)) {
            ++next_;
            return;
        }
        man_->doMoveTo(point);
        const bool isTimeToLook = stepsToCell_ % STEPS_PER_LOOK == 0;
        ++stepsToCell_;
        if (watch_ == Watch::Aim && isTimeToLook) ifFindTarget(*man_);
    }

    GameUnit* man_;
    std::vector<Cell> cells_;
    bool mustMovePost_;
    Watch watch_;
    bool isRunning_ = false;
    std::size_t next_ = 0;
    int stepsToCell_ = 0;
};

/// Follows an enemy. The path on the grid is planned again from time to time; the last steps are in
/// a straight line.
class Pursuit {
public:
    Pursuit(GameUnit& man, GameUnit& enemy, Chase how) : man_(man), enemy_(enemy), how_(how) {}

    bool operator()() {
        constexpr int CALLS_PER_PLAN = 10;
        if (isCloser(man_, goal(), how_.dist)) {
            calls_ = 0;  // if the enemy escapes later, the old path is useless
            return true;
        }
        if (calls_ % CALLS_PER_PLAN == 0) plan();
        ++calls_;
        if (isCloser(man_, goal(), straightWithin_)) {
            man_.loadSkin(ANIM_RUN);
            man_.doMoveTo(sidePoint(man_, enemy_, how_.reach));
        } else {
            walk_();
        }
        return false;
    }

private:
    Vec2 goal() const {
        return how_.isToMelle ? sidePoint(man_, enemy_, how_.reach) : enemy_.position();
    }

    void plan() {
        walk_ = ActMoveCommand(man_, goal());
        // If the goal is inside a wall, the planned path ends at the nearest free cell. From there,
        // the unit must walk in a straight line; otherwise it would arrive and start again forever.
        const Vec2 end = man_.battle.pathFinder.getEmptyPoint(goal()).value_or(goal());
        straightWithin_ = std::max(how_.reach, (end - goal()).length() + MIN_MOVE_DIST + 1);
    }

    GameUnit& man_;
    GameUnit& enemy_;
    Chase how_;
    Action walk_;
    float straightWithin_ = 0;
    int calls_ = 0;
};

}  // namespace

Action ActDoMoveTo(GameUnit& man, Vec2 point) {
    return [&man, point] {
        if (ifIsOnPoint(man, point)) return true;
        man.doMoveTo(point);
        return false;
    };
}

Action ActDoMoveToWayPoint(GameUnit& man, int first, int last) {
    return [&man, next = first, last]() mutable {
        const int step = next < last ? 1 : -1;
        for (;;) {
            const Vec2 point = man.pointToGo->point(next) + man.randomPoint;
            if (!hasPassed(man, point)) {
                man.doMoveTo(point);
                return false;
            }
            man.currentPoint = next;
            if (next == last) return true;
            next += step;
        }
    };
}

Action ActBotMove(GameUnit& man) {
    constexpr double POINTS_APART = 10;
    return [&man, pointsWalked = static_cast<double>(man.currentPoint)]() mutable {
        const Path& way = *man.pointToGo;
        pointsWalked += man.speed / POINTS_APART;
        const int passed = static_cast<int>(pointsWalked);
        const auto shareOfNext = static_cast<float>(pointsWalked - passed);
        man.currentPoint = passed;
        man.setPosition(man.randomPoint +
                        lerp(way.point(passed), way.point(passed + 1), shareOfNext));
        return pointsWalked > way.size() - 2;
    };
}

Action ActMoveTo(GameUnit& man, Vec2 point, Walk how) {
    using enum GridWalk::Watch;
    return GridWalk(man, point, how.isStayPoint, how.isAgresiv ? Stop : Nothing);
}

Action ActTpTo(GameUnit& man, Vec2 point, Walk how) {
    using enum GridWalk::Watch;
    constexpr float LONGEST_WALK = 80;
    const std::optional<Ends> ends = endsOf(man, point);
    if (!ends) return GridWalk(man, point, how.isStayPoint, how.isAgresiv ? Aim : Nothing);
    const Vec2 goal = getLevelPoint(ends->goal);
    const float distance = (goal - getLevelPoint(ends->start)).length();
    if (distance <= LONGEST_WALK)
        return GridWalk(man, point, how.isStayPoint, how.isAgresiv ? Aim : Nothing);

    return LineExecutor({ActRotateToPoint(man, goal), ActSetStayPoint(man, goal),
                         ActCreateEffect(man, man.position() + man.data.hartPoint, TELEPORT_EFFECT),
                         ActCreateEffect(man, goal + man.data.hartPoint, TELEPORT_EFFECT),
                         ActSetPosition(man, goal)});
}

Action ActMoveCommand(GameUnit& man, Vec2 point, Walk how) {
    return man.moveCommand == "ActTpTo" ? ActTpTo(man, point, how) : ActMoveTo(man, point, how);
}

Action ActMoveToEnemy(GameUnit& man, GameUnit& enemy, Chase how) {
    return Pursuit(man, enemy, how);
}

Vec2 endOfWalk(const GameUnit& man, Vec2 point) {
    const std::vector<Cell> way = wayTo(man, point);
    return way.empty() ? man.position() : getLevelPoint(way.back());
}

}  // namespace ravel
