#include <fstream>

#include "backend/Display.h"
#include "backend/Renderer.h"
#include "backstage/tour/Tour.h"
#include "engine/DrawList.h"
#include "services/events/ScreenEvents.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

constexpr int MAX_MEGABYTES = 450;
/// Memory isn't checked under the address sanitizer, since its own memory would count, too.
constexpr bool IS_MEASURED = !__has_feature(address_sanitizer);

/// Returns a value of /proc/self/status in megabytes.
int memory(std::string_view key) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
        if (line.starts_with(key)) return std::stoi(line.substr(key.size())) / 1024;
    }
    return 0;
}

// The memory of the process includes the graphics driver and, with a software renderer, the
// textures.
TEST(BattleMemory, StaysBelowItsLimitAndDoesNotGrowFromBattleToBattle) {
    Display display(1366, 768, true);
    Platform platform = testPlatform();
    platform.textures = &display.textures();
    Tour tour(platform, {});
    const auto waitForScreen = [&](bool isBattle) {
        tour.waitFor("the screen has changed", [&] {
            return (tour.app().battle() != nullptr) == isBattle && !tour.app().menus.isSwitching();
        });
        display.show(tour.game().stage);
    };
    tour.start("level5");
    waitForScreen(true);
    int memoryInRound3 = 0;
    std::size_t texturesInRound3 = 0;
    for (int round = 1; round <= 8; ++round) {
        tour.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
        waitForScreen(false);
        tour.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
        waitForScreen(true);
        if (round == 3) {
            memoryInRound3 = memory("VmRSS:");
            texturesInRound3 = tour.game().pictures.textureBytes();
        }
    }
    EXPECT_EQ(tour.game().pictures.textureBytes(), texturesInRound3);
    if (IS_MEASURED) {
        EXPECT_LE(memory("VmRSS:"), memoryInRound3 + 10);
        EXPECT_LE(memory("VmHWM:"), MAX_MEGABYTES);
    }
}

// If a battle doesn't preload a texture page, that page delays a frame when it is needed, and may
// need more draw calls from then on.
TEST(BattleMemory, HoldsAllPicturesOfTheFirstChapterInOneTexture) {
    Display display(320, 240, true);
    Platform platform = testPlatform();
    platform.textures = &display.textures();
    int battles = 0;
    Tour tour(platform, [&](const Stage& stage, const std::string& name) {
        const std::size_t preloaded = display.textures().bytes();
        display.show(stage);
        EXPECT_EQ(display.textures().bytes(), preloaded) << name;
        EXPECT_LE(static_cast<Renderer&>(display.textures()).callCount(), DrawList::MOST_BATCHES)
            << name;
        ++battles;
    });
    TourChapter::all().at("first-chapter")->play(tour);
    EXPECT_EQ(battles, 10);
}

}  // namespace
}  // namespace ravel
