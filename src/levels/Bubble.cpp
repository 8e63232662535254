#include "levels/Bubble.h"

#include "battle/GameEngine.h"
#include "battle/hud/CutScene.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "services/Localization.h"

namespace ravel::levels {
namespace {

constexpr float WIDTH = 240, CORNER = 20, LINE = 4;
constexpr int FADE = 9;  // ticks

/// Behind the plate, so that only its corner looks out.
void addTip(Group& bubble, const Rect& plate, Vec2 mouth) {
    constexpr float SIDE = 30;
    const Rect edge = plate.grown(-CORNER - SIDE / 2);
    const Vec2 way = mouth - plate.centre();
    const bool isBeside = std::abs(way.x) * plate.height() > std::abs(way.y) * plate.width();
    Vec2 root{std::clamp(mouth.x, edge.left, edge.right), way.y < 0 ? plate.top : plate.bottom};
    if (isBeside) {
        root = {way.x < 0 ? plate.left : plate.right,
                std::clamp(mouth.y, std::min(edge.top, 0.F), std::max(edge.bottom, 0.F))};
    }
    const float heading = angleOf(mouth - root);
    const auto tip = bubble.addAt<Shape>(root, Vec2{SIDE, SIDE}, WHITE);
    tip->rotation = heading + 45;
    tip->strokeWidth = LINE;
    tip->toBack();
    // The plate's line is open where the tip grows out of it.
    const auto opening = bubble.addAt<Shape>(root, Vec2{SIDE - LINE, SIDE - LINE}, WHITE);
    opening->rotation = heading + 45;
}

}  // namespace

Ref<Group> addBubble(GameEngine& battle, std::string_view key, Vec2 place, Vec2 mouth) {
    Game& game = battle.game;
    const auto bubble = battle.scope.own(battle.mcEffectsContainer->add<Group>());
    bubble->name = "help";
    const auto words = bubble->add<Text>(
        game.texts.getText(key), game.texts.brown(20).colored(BLACK).wrapped(WIDTH).evened());
    const auto plate = bubble->add<Shape>(words->bounds().size() + Vec2{24, 20}, WHITE, CORNER);
    plate->strokeWidth = LINE;
    plate->toBack();
    place += Rect::around(place, plate->size).shiftInto(game.screen.visible().grown(-10));
    bubble->setPosition(place);
    addTip(*bubble, plate->localBounds(), mouth - place);
    words->toFront();
    battle.scope.tweenFrom(bubble, ticks(FADE), {.scale = 0.7F, .alpha = 0.1F});
    battle.cutScene().nextStep();
    return bubble;
}

void fadeBubble(GameEngine& battle, const Ref<Group>& bubble) {
    battle.scope.tween(bubble, ticks(FADE), {.alpha = 0}).then([bubble] { bubble->removeSelf(); });
    battle.cutScene().nextStep();
}

}  // namespace ravel::levels
