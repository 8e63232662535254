/*
 * Covers the map with a grid of cloud images and opens holes in it. The constructor fills each
 * cell whose centre lies outside all clearings, then updateRim() picks the clouds beside gaps, and
 * drift() moves just those on each frame. removeCloudPos() empties cells and calls updateRim()
 * again, because a new hole has a new rim. All of them work on field_, where a cell's index is row
 * * columns_ + column.
 */
#include "screens/map/Clouds.h"

namespace ravel {
namespace {

/// Distance between neighbouring clouds.
constexpr float CLOUD_RANGE = 150;
constexpr float CLOUD_SCALE = 2;
constexpr Vec2 SHADOW_SHIFT{0, 100};

/// Returns how many clouds cover that length. A rest of less than 100 units at the far edge gets no
/// cloud of its own: the last one covers it.
int cellsIn(float length) { return static_cast<int>((length + 50) / CLOUD_RANGE); }

// Both parameters are taken by value, so the node stays alive until the tween ends, even though
// its cell in the field has been emptied long before.
Task removeAfter(Handle tween, Ref<Node> node) {
    co_await tween;
    node->removeSelf();
}

}  // namespace

Clouds::Clouds(Game& game, Vec2 mapSize, std::span<const Clearing> clearings, float light)
    : Scoped(game.scope),
      game_(game),
      columns_(cellsIn(mapSize.x)),
      rows_(cellsIn(mapSize.y)),
      field_(static_cast<std::size_t>(columns_) * rows_),
      shadows_(add<Group>()) {
    for (int i = 0; i < std::ssize(field_); ++i) {
        const auto column = static_cast<float>(i % columns_);
        const auto row = static_cast<float>(i / columns_);
        // Clouds sit in the middle of their cells: column 0 is at x = 75, column 1 at 225.
        const Vec2 position = Vec2{column + 0.5F, row + 0.5F} * CLOUD_RANGE;
        const auto isClear = [position](const Clearing& clearing) {
            return dist2(position, clearing.point) < clearing.range * clearing.range;
        };
        if (std::ranges::any_of(clearings, isClear)) continue;
        Cloud& cloud = field_[i];
        cloud.image = addAt<Image>(position, randomPicture(), CLOUD_SCALE);
        cloud.image->tint = Color::grey(light);
        cloud.turn = game.random.sign();
        cloud.speed = 0.8F * (0.6F + 0.2F * static_cast<float>(game.random.real()));
        cloud.turning = 1.1F + 0.2F * static_cast<float>(game.random.real());
    }
    updateRim();
    scope.every(frames(1), [this] { drift(); });
}

const Picture& Clouds::randomPicture() {
    return game_.pictures.get("map/cloud-" + std::to_string(game_.random.integer(1, 3)));
}

int Clouds::count() const {
    return static_cast<int>(
        std::ranges::count_if(field_, [](const Cloud& cloud) { return cloud.image != nullptr; }));
}

int Clouds::rimCount() const {
    return static_cast<int>(std::ranges::count(field_, true, &Cloud::isAtRim));
}

// Counts the cell itself too, so a cloud with no gap around it gets 9 inside the field, 6 at a
// border and 4 in a corner. Cells beyond the border are left out by the limits of the loops.
Clouds::Neighbours Clouds::neighboursOf(int column, int row) const {
    Neighbours near;
    for (int y = std::max(0, row - 1); y <= std::min(rows_ - 1, row + 1); ++y) {
        for (int x = std::max(0, column - 1); x <= std::min(columns_ - 1, column + 1); ++x) {
            if (!field_[y * columns_ + x].image) continue;
            ++near.all;
            if (y < row) ++near.above;
            if (y > row) ++near.below;
        }
    }
    return near;
}

// Only adds to the rim: a cloud that is in it stays there, and keeps the shadow it did or didn't
// get at that time.
void Clouds::updateRim() {
    for (int i = 0; i < std::ssize(field_); ++i) {
        Cloud& cloud = field_[i];
        if (!cloud.image || cloud.isAtRim) continue;
        const int column = i % columns_, row = i / columns_;
        const bool isAtBorder =
            column == 0 || row == 0 || column == columns_ - 1 || row == rows_ - 1;
        const Neighbours near = neighboursOf(column, row);
        // Inside the field one missing neighbour still leaves 8, so the cloud rests; two missing
        // leave 7 and put it at the rim. At the border 4 is enough, which is what a corner has
        // when it is complete.
        const int enoughInside = isAtBorder ? 4 : 8;
        if (near.all >= enoughInside) continue;
        cloud.isAtRim = true;
        // The shadow falls 100 units downwards, so it is given to clouds that have company above
        // and a gap below.
        const bool isAtLowerRim = near.above >= 2 && near.below <= 2;
        if (!isAtLowerRim) continue;
        cloud.shadow = shadows_->addAt<Image>(cloud.image->position() + SHADOW_SHIFT,
                                              randomPicture(), CLOUD_SCALE);
        cloud.shadow->tint = BLACK.withAlpha(0.3F);
    }
}

// Each step has the same length and a slightly turned direction, which closes to a circle. With a
// turning of 1.2 degrees and a speed of 0.56, that takes 300 frames and 168 units, so the radius
// is about 27. An image is certain here, because isAtRim is set only for cells that have one and
// is reset together with it.
void Clouds::drift() {
    ++frame_;
    for (const Cloud& cloud : field_) {
        if (!cloud.isAtRim) continue;
        const float angle = static_cast<float>(cloud.turn * frame_) * cloud.turning;
        cloud.image->setPosition(cloud.image->position() + direction(angle) * cloud.speed);
        if (cloud.shadow) cloud.shadow->setPosition(cloud.image->position() + SHADOW_SHIFT);
    }
}

void Clouds::removeCloudPos(const Clearing& hole, bool isAtOnce) {
    for (Cloud& cloud : field_) {
        if (!cloud.image) continue;
        // Measures from where the cloud has drifted to, not from the centre of its cell.
        const bool isInside = dist2(cloud.image->position(), hole.point) < hole.range * hole.range;
        if (!isInside) continue;
        if (isAtOnce) {
            cloud.image->removeSelf();
            if (cloud.shadow) cloud.shadow->removeSelf();
        } else {
            blowAway(cloud);
        }
        // Empties the cell at once, even if the cloud is still fading on the screen. Thus drift()
        // lets go of it, and updateRim() below counts it as a gap.
        cloud = {};
    }
    updateRim();
}

void Clouds::blowAway(const Cloud& cloud) {
    // Differs from cloud to cloud, so that they don't all vanish in step. A cloud and its shadow
    // share it.
    const int delay = game_.random.integer(1, 100);
    scope.tween(cloud.image, ms(500), {.alpha = 0}, {.delay = delay + 500});
    const Handle shrinking =
        scope.tween(cloud.image, ms(1000), {.scale = 0.1F}, {.ease = Ease::inBack, .delay = delay});
    scope.start(removeAfter(shrinking, cloud.image));
    if (!cloud.shadow) return;
    const Handle fading = scope.tween(cloud.shadow, ms(1000), {.alpha = 0}, {.delay = delay});
    scope.start(removeAfter(fading, cloud.shadow));
}

}  // namespace ravel
