#include "battle/hud/RoadSigns.h"

#include "battle/GameEngine.h"
#include "battle/commands/Impacts.h"
#include "battle/hud/HeroRow.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// What a sign keeps from the sides and the foot of the screen,
constexpr float SIDE = 60, FOOT = 50;
/// and more so where the buttons and the cards are.
constexpr Vec2 BUTTONS{245, 131}, CARDS{325, 165};
/// How much lower the buttons of a phone end.
constexpr float LARGE_BUTTONS = 27;
/// From a sign's middle to the heroes' row.
constexpr float FROM_HEROES = 47;

float topAt(const ScreenGeometry& screen, float fromLeft, float fromRight, float top) {
    const Rect heroes = HeroRow::on(screen).area();
    if (fromLeft < heroes.right + FROM_HEROES) return heroes.bottom + FROM_HEROES;
    if (fromRight < SIDE + BUTTONS.x) return BUTTONS.y + (isPhone(screen) ? LARGE_BUTTONS : 0);
    return top;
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
