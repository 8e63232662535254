#include "ui/SkipScene.h"

#include "services/Localization.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

struct Scene {
    Hold parts;
    Signal<> skipped;
    bool isSkipped = false;
    int lastFrame = 0;  ///< in which a part was told
};

/// Parts may outlive the game's objects, so each holds this.
std::shared_ptr<Scene> sceneOf(Game& game) {
    auto& scene = game.shared<std::shared_ptr<Scene>>();
    if (!scene) scene = std::make_shared<Scene>();
    return scene;
}

}  // namespace

Token tellScene(Game& game, bool isNew) {
    const auto scene = sceneOf(game);
    const Clock& clock = game.scope.clockOf(frames(0));
    if (isNew || (!scene->parts.isHeld() && scene->lastFrame != clock.now()))
        scene->isSkipped = false;
    return {scene.get(), [scene, &clock, part = scene->parts.take()](void*) mutable {
                scene->lastFrame = clock.now();
                part.reset();
            }};
}

void skipScene(Game& game) {
    const auto scene = sceneOf(game);
    if (!scene->parts.isHeld() || std::exchange(scene->isSkipped, true)) return;
    scene->skipped.emit();
}

bool isSceneSkipped(Game& game) {
    const auto scene = sceneOf(game);
    return scene->isSkipped && scene->parts.isHeld();
}

Wait sceneSkipped(Game& game) {
    return Wait([&game](Scope& waiting, const Callback& done) {
        if (isSceneSkipped(game)) return done();
        sceneOf(game)->skipped.connect(waiting, done);
    });
}

Wait skipButton(Game& game, Group& layer) {
    return Wait([&game, &layer](Scope& waiting, const Callback& done) {
        const Caption caption{"btn-blue", "", game.texts.getText("b_skip"), 190};
        const auto button = waiting.own(
            layer.addAt<BtnNew>({GW / 2, 46}, game, caption, [&game] { skipScene(game); }));
        button->name = "skip scene";
        sceneSkipped(game).begin(waiting, done);
    });
}

}  // namespace ravel
