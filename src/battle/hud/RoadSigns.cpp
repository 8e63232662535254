#include "battle/hud/RoadSigns.h"

#include "battle/hud/HeroRow.h"
#include "engine/Node.h"
#include "engine/Taps.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// What a sign keeps from the sides and the foot of the screen,
constexpr float SIDE = 60, FOOT = 50;
/// and more so where the buttons and the cards are.
constexpr float BUTTONS = 245;
constexpr Vec2 CARDS{325, 165};
/// Where the buttons end that aren't drawn larger or smaller, with the bar below them.
constexpr float BUTTONS_FOOT = 102;
/// From a sign's middle to the buttons, and to the heroes' row.
constexpr float FROM_BUTTONS = 45, FROM_HEROES = 47;

float topAt(const ScreenGeometry& screen, float fromLeft, float fromRight, float top) {
    const Rect heroes = HeroRow::on(screen).area();
    if (fromLeft < heroes.right + FROM_HEROES) return heroes.bottom + FROM_HEROES;
    if (fromRight >= SIDE + BUTTONS) return top;
    const float scale = displayScale(screen) * thumbScale(screen);
    return std::max(top, BUTTONS_FOOT * scale + FROM_BUTTONS);
}

}  // namespace

Vec2 pulledIn(const ScreenGeometry& screen, Vec2 place, float indent, float top) {
    const float edge = screen.SAFE_X - indent;
    const float x = std::clamp(place.x, edge + SIDE, GW - edge - SIDE);
    const float fromRight = GW - edge - x;
    const float highest = topAt(screen, x - edge, fromRight, top);
    const float foot = fromRight < SIDE + CARDS.x ? CARDS.y : FOOT;
    return {x, std::clamp(place.y, highest + screen.SAFE_Y, GH - foot - screen.SAFE_Y)};
}

void onceSeen(Scope& scope, Node& sign, Callback listen) {
    // So that it counts as new meanwhile. Not for longer: it would be deaf after every drag of the
    // field.
    sign.guard(Guard::Seen);
    scope.after(frames(Taps::NOTICE), [&sign, listen = std::move(listen)] {
        sign.guard(Guard::None);
        listen();
    });
}

}  // namespace ravel
