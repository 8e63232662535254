// The board at the foot of the screen on which cards lie, as wide as the screen ever gets.
#pragma once

#include "engine/Image.h"
#include "model/Game.h"
#include "ui/Edges.h"

namespace ravel {

/// The middle of the cards on it.
inline constexpr float SHELF_Y = 646;

inline Ref<Panel> addShelf(Game& game, Group& parent) {
    const Picture& picture = game.pictures.get("shelf");
    const auto shelf =
        parent.addAt<Panel>({GW / 2, 566 + picture.frame.height() / 2}, picture, Vec2{});
    followScreen(game, *shelf, [&game, shelf = shelf.get()] { shelf->size.x = game.screen.GWS; });
    return shelf;
}

}  // namespace ravel
