// Draws whole pictures with the real renderer, off screen. "Time" is how long the player waits,
// "CPU" the sum over all threads.
#include <chrono>

#include "Bench.h"
#include "app/MenuManager.h"
#include "backend/Display.h"
#include "backend/Renderer.h"
#include "battle/BattleKinds.h"
#include "battle/GameEngine.h"
#include "engine/Blur.h"
#include "engine/Shape.h"
#include "model/cards/CardDefinitions.h"
#include "model/levels/LevelDefinitions.h"
#include "screens/map/MapMenu.h"
#include "screens/shop/BuyMenu.h"
#include "services/events/MapEvents.h"
#include "skills/Skills.h"

namespace ravel {
namespace {

constexpr int WIDTH = 1366;
constexpr int HEIGHT = 768;

template <class Work>
double millisecondsOf(Work work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
        .count();
}

Platform platformOn(const Display& display) {
    Platform platform = benchPlatform();
    platform.screen = display.geometry();
    platform.textures = &display.textures();
    return platform;
}

struct Scene {
    void begin() {
        for (int i = 0; i < 100; ++i) game.frame();
        // The game does this behind the curtain; it puts all pages into one texture.
        game.pictures.changeScene(game.stage, [] {});
        game.pictures.waitUntilReady();
        list.visible = game.screen.visible();
        draw();
    }

    void makeVertices() {
        list.clear();
        game.stage.render(list, {});
    }
    /// Draws the list. Reading a pixel waits until the picture is finished.
    void rasterise(int width, int height) {
        renderer.draw(list, width, height);
        Renderer::read(1, 1);
    }
    void draw() {
        makeVertices();
        rasterise(WIDTH, HEIGHT);
    }

    Display display{WIDTH, HEIGHT, true};
    Renderer& renderer = static_cast<Renderer&>(display.textures());
    Game game{platformOn(display)};
    DrawList list{display.textures()};
};

struct BattleScene : Scene {
    explicit BattleScene(int pairs) {
        addFighters(battle, pairs);
        begin();
    }

    BattleHost host;
    GameEngine battle{game, game.stage, game.levelDefinitions.planOf("level1"), host};
};

/// The map in rain, with every place open.
struct RainyMap : Scene {
    explicit RainyMap(float zoom) {
        openAllPlaces(game);
        map.emplace(game, game.stage);
        begin();
        map->ground.lookAt({2000, 900}, zoom);
        begin();
    }

    std::optional<MapMenu> map;
};

/// The counters show the shortest times, since other programs hardly affect those.
void measure(benchmark::State& state, Scene& scene) {
    double shortestVertices = 1e9, shortestUpload = 1e9, shortestPicture = 1e9;
    // When a list is drawn into a single pixel, nearly all of the time is its upload to the
    // rasteriser.
    for (int i = 0; i < 30; ++i)
        shortestUpload = std::min(shortestUpload, millisecondsOf([&] { scene.rasterise(1, 1); }));
    for ([[maybe_unused]] auto run : state) {
        scene.game.frame();
        shortestVertices =
            std::min(shortestVertices, millisecondsOf([&] { scene.makeVertices(); }));
        shortestPicture =
            std::min(shortestPicture, millisecondsOf([&] { scene.rasterise(WIDTH, HEIGHT); }));
    }
    state.counters["verticesMs"] = shortestVertices;
    state.counters["uploadMs"] = shortestUpload;
    state.counters["rasteriserMs"] = shortestPicture - shortestUpload;
    state.counters["quads"] = static_cast<double>(scene.list.vertices().size()) / 4;
    state.counters["calls"] = scene.renderer.callCount();
    state.counters["textureMB"] = static_cast<double>(scene.game.pictures.textureBytes() >> 20);
}

void onAllThreads(benchmark::internal::Benchmark* bench) {
    bench->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}

/// Budget: 33 ms and 12 calls.
void pictureOfBattle(benchmark::State& state) {
    BattleScene scene(static_cast<int>(state.range(0)) / 2);
    measure(state, scene);
}
BENCHMARK(pictureOfBattle)->Arg(0)->Arg(300)->Apply(onAllThreads)->Iterations(100);

/// Returns the time of the slowest picture while the magic card is at work among 100 enemies.
double slowestOf(const std::string& card) {
    BattleScene scene(0);
    skills::registerAll(scene.game);
    const MagicDefinition& data = scene.game.cardDefinitions.magic(card);
    const Path way = scene.battle.way.getWay(1);
    for (int i = 0; i < 100; ++i)
        scene.battle.createMan({.type = 41, .position = way.point(20 + i % 30), .way = way});
    scene.begin();
    const auto& castMagic = *scene.game.shared<BattleKinds>().magic.find(card);
    const Vec2 target = data.isOneTap ? Vec2{} : way.point(35);
    castMagic(scene.battle, data.numbers(data.maxLevel), target);
    double slowest = 0;
    for (int frame = 0; frame < 300; ++frame) {
        scene.game.frame();
        if (frame % 6 != 0) continue;
        // The shortest of many times, since other programs hardly affect it.
        double picture = 1e9;
        for (int i = 0; i < 20 && picture > slowest; ++i)
            picture = std::min(picture, millisecondsOf([&] { scene.draw(); }));
        slowest = std::max(slowest, picture);
    }
    return slowest;
}

/// Budget: 33 ms for each card. A card's counter has its name.
void picturesOfMagic(benchmark::State& state) {
    const Game game(benchPlatform());
    for ([[maybe_unused]] auto run : state) {
        for (const auto& [name, card] : game.cardDefinitions.all()) {
            if (card->cardType == CardKind::Magic) state.counters[name] = slowestOf(name);
        }
    }
}
BENCHMARK(picturesOfMagic)->Apply(onAllThreads)->Iterations(1);

/// Budget: 33 ms; 100 ms for the first picture, which also makes the blurred image.
void pictureOfBlurredBattle(benchmark::State& state) {
    BattleScene scene(150);
    scene.game.stage.add<Blur>(scene.battle.subBackModel);
    state.counters["firstMs"] = millisecondsOf([&] { scene.draw(); });
    scene.game.stage.addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
    measure(state, scene);
}
BENCHMARK(pictureOfBlurredBattle)->Apply(onAllThreads)->Iterations(100);

/// Budget: 20 ms, both zoomed in and with the whole map in view.
void pictureOfRainyMap(benchmark::State& state) {
    RainyMap scene(static_cast<float>(state.range(0)) / 100);
    measure(state, scene);
}
BENCHMARK(pictureOfRainyMap)->Arg(100)->Arg(0)->Apply(onAllThreads)->Iterations(100);

/// Budget: 50 ms from the tap to the shop's first picture, even when it opens for the first time.
void shopOpens(benchmark::State& state) {
    RainyMap scene(1);
    Game& game = scene.game;
    BuyMenu::registerShop(game);
    // After the curtain has opened, the pictures of all screens are loaded, and those that the map
    // preloads.
    MenuManager::keepSheets(game);
    game.pictures.changeScene(game.stage, [&game] { game.observer.dispatchEvent(MAP_SHOWED); });
    game.pictures.waitUntilReady();
    const auto open = [&scene] {
        const auto shop = scene.game.stage.add<BuyMenu>(scene.game, CATEGORY_PACKS);
        scene.game.frame();
        scene.draw();
        return shop;
    };
    Ref<Node> shop;
    state.counters["firstMs"] = millisecondsOf([&] { shop = open(); });
    for ([[maybe_unused]] auto run : state) {
        shop->removeSelf();
        shop = open();
    }
}
BENCHMARK(shopOpens)->Apply(onAllThreads)->Iterations(20);

/// Budget: 100 ms for a frame that draws a page which wasn't preloaded and needs a new layer.
void textureGrows(benchmark::State& state) {
    const Bitmap pixels = Bitmap::filled(2046, 2046, 255);
    const Display display(WIDTH, HEIGHT, true);
    Textures& textures = display.textures();
    std::vector<std::shared_ptr<const Textures::Area>> taken;
    for ([[maybe_unused]] auto run : state) {
        taken.push_back(textures.reserve(pixels.width, pixels.height));
        textures.upload(*taken.back(), pixels.pixels.data());
        Renderer::read(1, 1);
    }
}
BENCHMARK(textureGrows)->Apply(onAllThreads)->Iterations(12);

}  // namespace
}  // namespace ravel
