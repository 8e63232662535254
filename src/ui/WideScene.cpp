#include "ui/WideScene.h"

#include "engine/Image.h"

namespace ravel {

void addWideScene(Game& game, Group& parent, Vec2 middle, const std::string& file) {
    // The scene consists of three pictures, because it doesn't fit into one texture. Scaling a
    // smaller picture up for wide screens would cut off its top.
    const Picture& scene = game.pictures.file(file);
    parent.addAt<Image>(middle, scene);
    const std::string name = file.substr(0, file.rfind('.'));
    for (const auto& [end, side] : {std::pair{"-left.jpg", -1.F}, {"-right.jpg", 1.F}}) {
        const Picture& more = game.pictures.file(name + end);
        const float aside = (scene.frame.width() + more.frame.width()) / 2;
        parent.addAt<Image>(middle + Vec2{side * aside, 0}, more);
    }
}

}  // namespace ravel
