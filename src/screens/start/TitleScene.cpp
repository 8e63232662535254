#include "screens/start/TitleScene.h"

#include "engine/Image.h"

namespace ravel {

void addTitleScene(Game& game, Group& parent) {
    // Grown to fill a wide screen it would lose the title's top, so the land goes on at its sides.
    const Picture& scene = game.pictures.file("scenes/start.jpg");
    parent.addAt<Image>(SCREEN_CENTRE, scene);
    for (const auto& [name, side] : {std::pair{"left", -1.F}, {"right", 1.F}}) {
        const Picture& more = game.pictures.file("scenes/start-" + std::string(name) + ".jpg");
        const float aside = (scene.frame.width() + more.frame.width()) / 2;
        parent.addAt<Image>(SCREEN_CENTRE + Vec2{side * aside, 0}, more);
    }
}

}  // namespace ravel
