/*
 * Assembles a full-screen window from a wall, a title ribbon and a corner with the close button,
 * and closes it when another save replaces the current one.
 */
#include "ui/Room.h"

#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"

namespace ravel {

Ref<Image> addWall(Game& game, Group& parent, const std::string& wall, Vec2 middle) {
    constexpr float BEYOND = 20;
    const auto view = parent.addAt<Image>(middle, game.pictures.file("rooms/" + wall + ".jpg"));
    followScreen(game, *view, [&game, view = view.get()] {
        // The wall extends 20 units beyond either side: on a screen 1160 wide, a picture 1000 wide
        // gets the factor 1.2. Its height isn't changed here.
        view->xScale = (game.screen.GWS + 2 * BEYOND) / view->picture().frame.width();
    });
    return view;
}

Room::Room(Game& game, const std::string& wall, const std::string& title,
           const WindowSounds& sounds)
    : Window(game, {}, {},
             {.way = Opening::Way::Fades, .backdrop = 33, .body = 300, .sounds = sounds}) {
    if (!wall.empty()) addWall(game, *body, wall);
    title_ = body->addAt<Ribbon>({0, 43 - GH / 2}, game, title, 590);
    // After another save was loaded, the room would show outdated content.
    game.saves.replaced.connect(scope, [this] { removeSelf(); });
    corner_ = addCorner(game, *body);
    wayOut_ = addCloseButton(*corner_);
    wayOut_->sound.clear();
}

Ref<Group> Room::showGems(Callback openShop) {
    return corner_->addAt<GemCounter>(Counter::GEMS_PLACE, game, std::move(openShop));
}

}  // namespace ravel
