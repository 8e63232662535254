/*
 * Builds the ground of the map from a grid of pictures and moves the view over it. Each movement
 * made here, be it a jump or a step of a glide, goes through `lookAt`, which lets `zoom` place the
 * view and then updates the tiles. Waiting and running glides live in `gliding_`, so clearing it
 * stops them all.
 */
#include "screens/map/PaintedMap.h"

namespace ravel {
namespace {

// The grid has to cover `SIZE` exactly: 8 * 640 = 5120 and 4 * 576 = 2304.
constexpr int COLUMNS = 8;
constexpr int ROWS = 4;
constexpr Vec2 TILE{640, 576};
/// Tiles within this distance of the screen are loaded in the background.
constexpr float NEAR = 400;

}  // namespace

PaintedMap::PaintedMap(Game& game, Scope& scope, Group& parent)
    : view(scope.own(parent.add<Group>())),
      zoom(game, scope, view, {.content = {0, 0, SIZE.x, SIZE.y}, .glide = 0.95F}),
      game_(game),
      gliding_(scope) {
    for (int row = 1; row <= ROWS; ++row) {
        for (int column = 1; column <= COLUMNS; ++column) {
            const std::string file = std::to_string(row) + "_" + std::to_string(column) + ".jpg";
            const Vec2 middle{(static_cast<float>(column) - 0.5F) * TILE.x,
                              (static_cast<float>(row) - 0.5F) * TILE.y};
            tiles_.push_back(view->addAt<Image>(middle, game.pictures.file("map/" + file)));
            tiles_.back()->isVisible = false;
        }
    }
    zoom.taken.connect([this] { gliding_.clear(); });
    // The player's fingers move the view without a call of `lookAt`, so the tiles are also checked
    // in each frame.
    scope.every(frames(1), [this] { showNearTiles(); });
}

void PaintedMap::lookAt(Vec2 point, float scale) {
    zoom.lookAt(point, scale);
    showNearTiles();
}

void PaintedMap::goToPoint(Vec2 point, int time, int delay) {
    if (delay > 0) {
        gliding_.after(ms(delay), [=, this] { glideTo(point, time); });
        return;
    }
    gliding_.clear();
    glideTo(point, time);
}

void PaintedMap::glideTo(Vec2 point, int time) {
    // Read when the glide begins and not when it is ordered, so a delayed glide starts from
    // wherever the map is by then.
    const Vec2 from = view->contentToLocal(SCREEN_CENTRE);
    const float startScale = view->xScale;
    const auto moveView = [=, this](float share) {
        // From a scale of 0.5, half of the way gives 0.5 + 0.5 * 0.5 = 0.75.
        const float scale = startScale + (1 - startScale) * share;
        lookAt(lerp(from, point, share), scale);
    };
    glide_ = gliding_.animate(ms(time), moveView, {.ease = Ease::inOutQuart});
}

void PaintedMap::showNearTiles() {
    const Rect screen = game_.screen.visible();
    for (const Ref<Image>& tile : tiles_) {
        const Rect box = tile->contentBounds();
        tile->isVisible = !box.intersected(screen.grown(1)).isEmpty();
        // A tile 300 outside the screen is loaded but not drawn; at 500 it is neither.
        const bool isNear = !box.intersected(screen.grown(NEAR)).isEmpty();
        if (isNear) game_.pictures.preload(tile->picture());
    }
}

}  // namespace ravel
