#include "levels/Bubble.h"

#include "battle/GameEngine.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "ui/Sizes.h"

namespace ravel::levels {
namespace {

constexpr float WIDTH = 240, CORNER = 20, LINE = 4;
constexpr int FADE = 9;  // ticks

/// The tip is a rotated square behind the bubble's plate, so only one corner of it is visible. The
/// plate's centre is the origin of `bubble`.
void addTip(Group& bubble, const Rect& plate, Vec2 mouth) {
    constexpr float SIDE = 30;
    // Keeps the tip away from the rounded corners, even on a small plate.
    const auto awayFromCorners = [](float position, float halfEdge) {
        const float reach = std::max(halfEdge - CORNER - SIDE / 2, 0.F);
        return std::clamp(position, -reach, reach);
    };
    const bool isMouthBeside =
        std::abs(mouth.x) * plate.height() > std::abs(mouth.y) * plate.width();
    Vec2 root;
    if (isMouthBeside) {
        root.x = mouth.x < 0 ? plate.left : plate.right;
        root.y = awayFromCorners(mouth.y, plate.bottom);
    } else {
        root.x = awayFromCorners(mouth.x, plate.right);
        root.y = mouth.y < 0 ? plate.top : plate.bottom;
    }
    const float heading = angleOf(mouth - root);
    const auto tip = bubble.addAt<Shape>(root, Vec2{SIDE, SIDE}, WHITE);
    tip->rotation = heading + 45;
    tip->strokeWidth = LINE;
    tip->toBack();
    // Covers the plate's outline where the tip begins.
    const auto opening = bubble.addAt<Shape>(root, Vec2{SIDE - LINE, SIDE - LINE}, WHITE);
    opening->rotation = heading + 45;
}

}  // namespace

Token addBubble(GameEngine& battle, std::string_view key, Vec2 place, Vec2 mouth) {
    Game& game = battle.game;
    const auto bubble = battle.scope.own(battle.mcEffectsContainer->add<Group>());
    bubble->name = "help";
    battle.room.take(bubble, ScreenRoom::Use::Passing);
    const auto words = bubble->add<Text>(
        game.texts.getText(key), game.texts.brown(20).colored(BLACK).wrapped(WIDTH).evened());
    const auto plate = bubble->add<Shape>(words->bounds().size() + Vec2{24, 20}, WHITE, CORNER);
    plate->strokeWidth = LINE;
    plate->toBack();
    const float scale = thumbScale(game.screen);
    place += Rect::around(place, plate->size * scale).shiftInto(game.screen.visible().grown(-10));
    bubble->setPosition(place);
    bubble->setScale(scale);
    addTip(*bubble, plate->localBounds(), (mouth - place) / scale);
    words->toFront();
    battle.scope.tweenFrom(bubble, ticks(FADE), {.scale = 0.7F, .alpha = 0.1F});
    return {bubble.get(), [&battle, bubble](void*) {
                bubble->stopTweens();
                battle.scope.tween(bubble, ticks(FADE), {.alpha = 0}).then([bubble] {
                    bubble->removeSelf();
                });
            }};
}

}  // namespace ravel::levels
