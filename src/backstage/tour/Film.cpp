/*
 * Fills a grid of equal cells with pictures of the game's stage. The constructor settles the
 * columns and the scale; each call to `shoot` then renders the stage, keeps the result and puts it
 * in the next cell.
 */
#include "backstage/tour/Film.h"

#include "engine/DrawList.h"
#include "engine/Image.h"
#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {
namespace {

/// Pixels per unit on the sheet. The game's large pictures have the same resolution.
constexpr float DENSITY = 1.5F;

}  // namespace

Film::Film(Game& game, Textures& textures, Take take)
    : game_(game), textures_(textures), take_(std::move(take)), still_(game.log), sheet_(still_) {
    const Vec2 room = game.screen.visible().size();
    // Tries each number of columns and keeps the one with the largest scale. For 24 shots of 200
    // by 170 in a room of 960 by 640, 6 columns give 0.8, but 5 only 0.75.
    for (int columns = 1; columns <= take_.shots; ++columns) {
        const int rows = (take_.shots + columns - 1) / columns;
        const float scale = std::min(room.x / (static_cast<float>(columns) * take_.size.x),
                                     room.y / (static_cast<float>(rows) * take_.size.y));
        if (scale > scale_) {
            scale_ = scale;
            columns_ = columns;
        }
    }
}

void Film::shoot() {
    DrawList list(textures_);
    list.visible = Rect::around(take_.centre(), take_.size);
    list.pixelScale =
        std::min(scale_ * DENSITY, Textures::LAYER_SIZE / std::max(take_.size.x, take_.size.y));
    game_.stage.render(list, {});
    const Vec2 pixels = take_.size * list.pixelScale;
    // Growing a deque at its end moves no element, so references to earlier pages and shots stay
    // valid.
    Page& page = pages_.emplace_back(
        textures_.photograph(list, roundHalfUp(pixels.x), roundHalfUp(pixels.y)), true);

    const auto number = static_cast<int>(shots_.size());
    const auto row = static_cast<float>(number / columns_);
    const auto column = static_cast<float>(number % columns_);
    const Vec2 cell = take_.size * scale_;
    const Vec2 corner{game_.screen.visible().left + cell.x * column, cell.y * row};
    shots_.push_back(Picture::whole(page, Rect::around(corner + cell / 2, cell).grown(-1)));
    sheet_.add<Image>(shots_.back());
    sheet_.addAt<Text>(corner + Vec2{18, 14}, std::to_string(number * take_.framesApart),
                       game_.texts.light(15));
}

}  // namespace ravel
