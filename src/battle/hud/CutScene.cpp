#include "battle/hud/CutScene.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "engine/Stage.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

/// The bars are wider than any screen, because the window can be resized while they are visible.
constexpr Vec2 BAR_SIZE{8 * GW, 100};
constexpr Color SHADE = BLACK.withAlpha(0.5F);
constexpr Duration SLIDE = ms(1000);

/// Blocks all touches, except while a dialogue is open. The dialogue lies below this layer and
/// needs touches to continue; otherwise the battle would wait forever.
class Cover final : public TouchArea {
public:
    explicit Cover(Game& game) : game_(game) {}

    bool hitTest(Vec2 point, std::vector<Hit>& listening) override {
        return isCanShow(game_) && TouchArea::hitTest(point, listening);
    }

private:
    Game& game_;
};

}  // namespace

void CutScene::addRect() {
    if (layer_ && !leaving_.isActive()) return;
    leaving_.cancel();
    if (!layer_) {
        layer_ = shown_.own(parent_.add<Group>());
        layer_->add<Cover>(battle_.game)->swallowTouches();
        top_ = layer_->addAt<Shape>({GW / 2, -BAR_SIZE.y / 2}, BAR_SIZE, SHADE);
        bottom_ = layer_->addAt<Shape>({GW / 2, GH + BAR_SIZE.y / 2}, BAR_SIZE, SHADE);
    }
    slide(BAR_SIZE.y / 2);
    battle_.touches().clearField();
}

void CutScene::hideRect() {
    if (!layer_ || leaving_.isActive()) return;
    slide(-BAR_SIZE.y / 2);
    leaving_ = shown_.after(SLIDE, [this] { removeRect(); });
}

void CutScene::removeRect() {
    if (!layer_) return;
    shown_.clear();
    layer_.reset();
    battle_.game.stage.uncover();
}

void CutScene::slide(float inwards) {
    top_->stopTweens();
    bottom_->stopTweens();
    shown_.tween(top_, SLIDE, {.y = inwards});
    shown_.tween(bottom_, SLIDE, {.y = GH - inwards});
}

}  // namespace ravel
