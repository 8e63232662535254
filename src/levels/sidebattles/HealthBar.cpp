/*
 * Draws a giant's health as a dark groove, a red trail and a coloured bar, one on top of the
 * other. A new health moves the bar at once and the trail later, so the red between them is the
 * health just lost.
 */
#include "levels/sidebattles/HealthBar.h"

#include "model/Game.h"

namespace ravel::levels {
namespace {

constexpr Color RED = Color::hex(0xd8352a);
constexpr float LENGTH = 380;
constexpr Vec2 BAR{322, 24};
constexpr float BAR_X = 20;  // leaves room for the face at one end
constexpr float FACE_X = -168;
constexpr float MEDALLION = 84, FACE = 62;

}  // namespace

HealthBar::HealthBar(Game& game, Scope& parent, const Ref<Node>& face, Color color, int facing)
    : Scoped(parent), side_(static_cast<float>(facing)) {
    Pictures& pictures = game.pictures;
    add<Panel>(pictures.get("hud"), Vec2{LENGTH, 0})->xScale = side_;
    const Vec2 place{BAR_X * side_, 0};
    addAt<Shape>(place, BAR, BLACK.withAlpha(0.5F), 8.F);
    trail_ = addAt<Shape>(place, BAR, RED, 8.F);
    bar_ = addAt<Shape>(place, BAR, color, 8.F);
    const auto medallion = addAt<Image>({FACE_X * side_, 0}, pictures.get("medal"));
    medallion->setScale(MEDALLION / medallion->localBounds().height());
    insert(face);
    const Vec2 size = face->bounds().size();
    const float scale = FACE / std::max(size.x, size.y);
    face->xScale *= scale;
    face->yScale *= scale;
    // The bounds must be read after the scaling, because the face's origin need not be its centre.
    face->setPosition(face->position() - face->bounds().centre() + medallion->position());
}

void HealthBar::show(double share) {
    const float left = std::clamp(static_cast<float>(share), 0.F, 1.F);
    setLength(*bar_, left);
    // Stops a trail that is still waiting or shrinking. The next one starts from the share reached
    // so far, so quick hits cause no jump.
    scope.clear();
    const auto shrinkTrail = [this, left, before = trailShare_](float progress) {
        trailShare_ = std::lerp(before, left, progress);
        setLength(*trail_, trailShare_);
    };
    scope.animate(ms(500), shrinkTrail, {.delay = 200});
}

void HealthBar::setLength(Shape& bar, float share) const {
    bar.isVisible = share > 0;
    bar.size.x = std::max(BAR.y, share * BAR.x);
    // Keeps the end at the face fixed: at half health the width is 161 and x is -60.5 for side 1,
    // so that end stays at -141, as at full health.
    bar.x = side_ * (BAR_X - (BAR.x - bar.size.x) / 2);
}

}  // namespace ravel::levels
