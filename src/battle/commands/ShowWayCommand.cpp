/*
 * Turns a road into a trail of footprints that fade by themselves. The road's points are thinned
 * out and the gaps filled with steps, then a separate task for each step after the first shows one
 * print. The tasks run side by side in the battle's scope, so the command returns at once.
 */
#include "battle/commands/ShowWayCommand.h"

#include "battle/GameEngine.h"
#include "services/Utils.h"

namespace ravel {
namespace {

constexpr float STRIDE = 20;
constexpr float PRINT_SCALE = 0.1F;

/// Keeps the first and the last point.
void removeEverySecond(std::vector<Vec2>& points) {
    // Erasing from the back keeps the lower indices valid. Of seven points it erases 4 and 2,
    // which leaves 0, 1, 3, 5 and 6. The signed size leaves lists of up to three points as they
    // are.
    for (auto i = std::ssize(points) - 3; i >= 1; i -= 2) points.erase(points.begin() + i);
}

std::vector<Vec2> stepsAlong(const Path& path) {
    std::vector<Vec2> points;
    for (int i = 1; i <= path.size(); ++i) points.push_back(path.point(i));
    // Keeps every fourth point. All points are only half a stride apart, so there would be no room
    // for a step between two neighbours.
    removeEverySecond(points);
    removeEverySecond(points);
    std::vector<Vec2> steps;
    for (std::size_t i = 1; i < points.size(); ++i)
        std::ranges::copy(getPointsArray(points[i - 1], points[i], STRIDE), back_inserter(steps));
    return steps;
}

Task showPrint(GameEngine& battle, int delay, Vec2 place, float heading, float side) {
    co_await ticks(delay);
    Scope& scope = battle.scope;
    const Vec2 toFoot = direction(heading + 90 * side) * 5;
    const Picture& picture = battle.game.pictures.get("small/Track");
    const auto print =
        scope.own(battle.mcBackContainer->addAt<Image>(place + toFoot, picture, PRINT_SCALE));
    print->xScale *= side;
    print->rotation = heading + 90;
    print->tint = BLACK.withAlpha(0.5F);
    // The scale keeps `side`, or the tweens would flip the mirrored prints over.
    const auto faded = [side](float share) {
        const float scale = PRINT_SCALE * share;
        return Props{.xScale = scale * side, .yScale = scale, .alpha = 0.1F};
    };
    co_await scope.tweenFrom(print, ticks(5), faded(0.1F), {.ease = Ease::outBack});
    co_await scope.tween(print, ticks(30), faded(0.5F), {.delay = 31});
    print->removeSelf();
}

}  // namespace

void showWayCommand(GameEngine& battle, int line) {
    const std::vector<Vec2> steps = stepsAlong(battle.way.getWay(line));
    // A heading needs the step before, so the first step gets no print. Step 1 waits 2 ticks, step
    // 2 waits 3, and so on.
    for (int i = 1; i < std::ssize(steps); ++i) {
        const float heading = angleOf(steps[i] - steps[i - 1]);
        const float side = i % 2 == 1 ? -1 : 1;
        battle.scope.start(showPrint(battle, i + 1, steps[i], heading, side));
    }
}

}  // namespace ravel
