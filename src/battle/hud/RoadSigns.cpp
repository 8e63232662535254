#include "battle/hud/RoadSigns.h"

#include "battle/GameEngine.h"
#include "battle/commands/Impacts.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// What a sign keeps from the upper and lower edge, and more so in the corners, where the display
/// is.
struct Margins {
    float top, low;
};
constexpr Margins MIDDLE{115, 50};
constexpr Margins CORNER{131, 165};
constexpr float CORNER_WIDTH = 245, CARDS_WIDTH = 325;
/// How much lower the buttons of a phone end.
constexpr float LARGE_BUTTONS = 27;

}  // namespace

Vec2 pulledIn(const ScreenGeometry& screen, Vec2 place, float indent) {
    const float left = 60 + screen.SAFE_X - indent;
    const float x = std::clamp(place.x, left, GW - left);
    const bool isInCorner = std::min(x, GW - x) < left + CORNER_WIDTH;
    const bool isAtCards = GW - x < left + CARDS_WIDTH;
    const float top = !isInCorner       ? MIDDLE.top
                      : isPhone(screen) ? CORNER.top + LARGE_BUTTONS
                                        : CORNER.top;
    const float low = isInCorner || isAtCards ? CORNER.low : MIDDLE.low;
    return {x, std::clamp(place.y, top + screen.SAFE_Y, GH - low - screen.SAFE_Y)};
}

Vec2 exitInView(const GameEngine& battle, const Path& road) {
    const ScreenGeometry& screen = battle.game.screen;
    return pulledIn(screen, road.point(road.size()), screen.INDENT_MIN);
}

void showEscape(GameEngine& battle, const Path& road, int lives) {
    const Vec2 gate = exitInView(battle, road);
    Group& layer = *battle.mcFireBallsLevel;
    createFlash(battle, gate, {.scale = 1.6F, .color = LOSS_COLOR, .time = 15, .parent = &layer});
    // Those who run through together take their lives side by side.
    const auto sign = battle.scope.own(layer.addAt<Group>(gate + battle.looks.scatter(24)));
    sign->name = "lost lives";
    sign->addAt<Image>({-22, 0}, battle.game.pictures.get("heroDataIcons/maxHp"));
    sign->addAt<Text>({14, 0}, "-" + std::to_string(lives),
                      battle.game.texts.light(40, Face::Counter).aligned(Align::Left));
    battle.scope.tweenFrom(sign, ticks(10), {.scale = 0.2F}, {.ease = Ease::outBack});
    battle.scope.tween(sign, ticks(20), {.y = sign->y - 60, .alpha = 0}, {.delay = 30})
        .then([sign] { sign->removeSelf(); });
}

}  // namespace ravel
