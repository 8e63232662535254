#include "battle/hud/RoadSigns.h"

#include "battle/hud/HeroRow.h"
#include "engine/Node.h"
#include "engine/Taps.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// Minimum distance of a sign from the sides and the bottom of the screen.
constexpr float SIDE_MARGIN = 60, BOTTOM_MARGIN = 50;
/// Sizes of two areas that signs also avoid: the buttons and the cards in the corners.
constexpr float BUTTONS_WIDTH = 245;
constexpr Vec2 CARDS_SIZE{325, 165};
/// Lower end of the buttons and the bar below them, at normal size.
constexpr float BUTTONS_BOTTOM = 102;
/// Distance from the centre of a sign to the buttons, and to the heroes' portraits.
constexpr float FROM_BUTTONS = 45, FROM_HEROES = 47;

float highestAt(const ScreenGeometry& screen, float fromLeft, float fromRight, float top) {
    const Rect heroes = HeroRow::on(screen).area();
    const bool isBelowHeroes = fromLeft < heroes.right + FROM_HEROES;
    const bool isBelowButtons = fromRight < SIDE_MARGIN + BUTTONS_WIDTH;
    if (isBelowHeroes) return heroes.bottom + FROM_HEROES;
    if (!isBelowButtons) return top;
    const float scale = displayScale(screen) * thumbScale(screen);
    return std::max(top, BUTTONS_BOTTOM * scale + FROM_BUTTONS);
}

}  // namespace

Vec2 pulledIn(const ScreenGeometry& screen, Vec2 place, float indent, float top) {
    const float edge = screen.SAFE_X - indent;
    const float x = std::clamp(place.x, edge + SIDE_MARGIN, GW - edge - SIDE_MARGIN);
    const float fromRight = GW - edge - x;
    const float highest = highestAt(screen, x - edge, fromRight, top);
    const bool isAboveCards = fromRight < SIDE_MARGIN + CARDS_SIZE.x;
    const float lowest = GH - (isAboveCards ? CARDS_SIZE.y : BOTTOM_MARGIN);
    return {x, std::clamp(place.y, highest + screen.SAFE_Y, lowest - screen.SAFE_Y)};
}

void onceSeen(Scope& scope, Node& sign, Callback listen) {
    // The guard makes the sign ignore touches that began before the player could see it. The guard
    // is removed afterwards; otherwise the sign would also ignore taps after each drag of the
    // field.
    sign.setTapGuard(TapGuard::Unseen);
    scope.after(frames(Taps::NOTICE), [&sign, listen = std::move(listen)] {
        sign.setTapGuard(TapGuard::None);
        listen();
    });
}

}  // namespace ravel
