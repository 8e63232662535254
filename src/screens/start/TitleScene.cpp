#include "screens/start/TitleScene.h"

#include "engine/Image.h"

namespace ravel {

void addTitleScene(Game& game, Group& parent) {
    // Grown to fill a wide screen it would lose the title's top, so mirrored copies fill the sides.
    const Picture& scene = game.pictures.file("scenes/start.jpg");
    for (const float side : {-1.F, 1.F}) {
        const Vec2 aside{side * (scene.frame.width() - 2), 0};
        parent.addAt<Image>(SCREEN_CENTRE + aside, scene)->xScale = -1;
    }
    parent.addAt<Image>(SCREEN_CENTRE, scene);
}

}  // namespace ravel
