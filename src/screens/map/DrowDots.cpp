/*
 * Places a picture for each dot and lets the dots pop up at even intervals, or all in the same
 * call.
 */
#include "screens/map/DrowDots.h"

#include "engine/Image.h"

namespace ravel {

int drowDots(Game& game, Scope& scope, Group& layer, const std::vector<NodeData::Dot>& dots,
             int time) {
    const auto count = static_cast<int>(dots.size());
    if (count == 0) return time;
    const bool isAtOnce = time == 0;
    if (count > 10 && !isAtOnce) time = 3 * count;
    // Rounds down, so the way can end a little early: 7 dots in 30 ticks come 4 apart and take 28.
    // With 12 dots the time becomes 36 and the step 3.
    const int step = time / count;
    for (int i = 0; i < count; ++i) {
        const Picture& picture = game.pictures.get("map/" + dots[i].name + "-done");
        const auto dot = layer.addAt<Image>(dots[i].position, picture);
        const auto popUp = [&scope, dot] {
            dot->isVisible = true;
            scope.tweenFrom(dot, ms(500), {.scale = 0.2F}, {.ease = Ease::outBack});
        };
        if (isAtOnce) {
            popUp();
            continue;
        }
        dot->isVisible = false;
        scope.after(ticks(step * (i + 1)), popUp);
    }
    return step * count;
}

}  // namespace ravel
