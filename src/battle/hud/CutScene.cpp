#include "battle/hud/CutScene.h"

#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "engine/Stage.h"
#include "ui/SkipScene.h"

namespace ravel {
namespace {

/// Wider than any screen, which may be resized meanwhile.
constexpr Vec2 BAR{8 * GW, 100};
constexpr Color SHADE = BLACK.withAlpha(0.5F);
constexpr Duration SLIDE = ms(1000);
/// Nobody has seen a step any sooner, and whoever was just building taps on for a moment.
constexpr Duration GLANCE = ms(700);

}  // namespace

void CutScene::addRect() {
    if (isIn()) return;
    leaving_.cancel();
    if (!layer_) {
        layer_ = shown_.own(parent_.add<Group>());
        top_ = layer_->addAt<Shape>({GW / 2, -BAR.y / 2}, BAR, SHADE);
        bottom_ = layer_->addAt<Shape>({GW / 2, GH + BAR.y / 2}, BAR, SHADE);
    }
    slide(BAR.y / 2);
    if (Stage* stage = parent_.stage()) stage->cancelTouches();
    scene_ = std::make_unique<Scope>(shown_);
    scene_->keep(tellScene(game_));
    scene_->own(layer_->add<TouchArea>())->onTouch([this](const Touch& touch) {
        if (touch.isTap() && !glance_.isActive()) endStep();
        return true;
    });
    skipButton(game_, *layer_).begin(*scene_, [] {});
    glance_ = scene_->after(GLANCE, [] {});
}

void CutScene::endStep() {
    isStepOver_ = true;
    glance_ = scene_->after(GLANCE, [] {});
}

void CutScene::hideRect() {
    if (!isIn()) return;
    scene_.reset();
    nextStep();
    slide(-BAR.y / 2);
    leaving_ = shown_.after(SLIDE, [this] { removeRect(); });
}

void CutScene::removeRect() {
    scene_.reset();
    nextStep();
    shown_.clear();
    layer_.reset();
}

bool CutScene::isHurried() const { return isStepOver_ || isSceneSkipped(game_); }

void CutScene::slide(float inwards) {
    top_->stopTweens();
    bottom_->stopTweens();
    shown_.tween(top_, SLIDE, {.y = inwards});
    shown_.tween(bottom_, SLIDE, {.y = GH - inwards});
}

}  // namespace ravel
