/*
 * Times how a stage full of moving nodes is turned into vertices, with no display involved. A fill
 * function populates the stage, then each iteration moves the nodes, advances the game by a frame
 * and renders into the same list, which has to be cleared first or it would keep growing.
 */
#include "Bench.h"
#include "engine/DrawList.h"

namespace ravel {
namespace {

template <class Fill>
void moveAndDraw(benchmark::State& state, Fill fill) {
    Textures textures;
    Game game(benchPlatform());
    DrawList list(textures);
    fill(game);
    // The first picture is made untimed, so that work needed only once doesn't count.
    game.stage.render(list, {});
    for ([[maybe_unused]] auto run : state) {
        // Every node moves a little, so no picture is a mere repetition of the last.
        for (const Ref<Node>& node : game.stage.children()) node->x += 0.01F;
        game.frame();
        list.clear();
        game.stage.render(list, {});
    }
    // A quad has four vertices, so 8000 vertices count as 2000 quads.
    state.counters["quads"] = static_cast<double>(list.vertices().size()) / 4;
}

Vec2 randomPlace(Game& game) { return {game.random.offset(0, 1024), game.random.offset(0, 768)}; }

/// Budget: 0.5 ms, without the rasteriser.
void pictureOf2000Sprites(benchmark::State& state) {
    moveAndDraw(state, [](Game& game) {
        for (int i = 0; i < 2000; ++i)
            game.effects.createAnimation(game.stage, "anim/Fire", randomPlace(game));
    });
}
BENCHMARK(pictureOf2000Sprites)->Unit(benchmark::kMillisecond);

/// Budget: 0.5 ms, without the rasteriser.
void pictureOf300Figures(benchmark::State& state) {
    moveAndDraw(state, [](Game& game) {
        for (int i = 0; i < 300; ++i)
            game.effects.createAnim(game.stage, i % 2 ? "Knight" : "OrkSmall", randomPlace(game),
                                    "run");
    });
}
BENCHMARK(pictureOf300Figures)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ravel
