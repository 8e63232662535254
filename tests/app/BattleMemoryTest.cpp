/*
 * Checks how much texture memory battles take, with a real `Display` whose textures the platform
 * hands to the game. One test compares the bytes held in a battle with those held after leaving
 * it. The other plays the first chapter and looks at the bytes before and after each battle is
 * drawn.
 */
#include "app/tour/Chapters.h"
#include "backend/Display.h"
#include "backend/Renderer.h"
#include "engine/DrawList.h"
#include "services/events/ScreenEvents.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(BattleMemory, TexturesAreGivenBackWhenTheBattleIsLeft) {
    Display display(320, 240, true);
    Platform platform = testPlatform();
    platform.textures = &display.textures();
    DrawList list(display.textures());
    Tour tour(platform, {});
    // Draws on every check while it waits, until the battle is there or gone as asked and the
    // curtain is at rest, and then returns the bytes in use.
    const auto drawUntil = [&](bool isBattle) {
        tour.waitFor("the screen has changed", [&] {
            list.clear();
            tour.game().stage.render(list, {});
            return (tour.app().battle() != nullptr) == isBattle && !tour.app().menus.isSwitching();
        });
        return tour.game().pictures.textureBytes();
    };
    tour.start("level2");
    // An empty screen to leave for, so that the second count isn't raised by pictures of a new
    // screen.
    tour.game().shared<Screens>().add<Screen>(ScreenId{"nothing"});
    const std::size_t inBattle = drawUntil(true);
    tour.game().observer.dispatchEvent(SHOW_MENU, ScreenId{"nothing"});
    EXPECT_LT(drawUntil(false), inBattle * 2 / 3);
}

// A page that the battle forgets to preload holds up a frame, and may split every call after it.
TEST(BattleMemory, HoldsAllThatTheFirstChapterShowsInOneTexture) {
    Display display(320, 240, true);
    Platform platform = testPlatform();
    platform.textures = &display.textures();
    int battles = 0;
    Tour tour(platform, [&](const Stage& stage, const std::string& name) {
        // Taken before the stage is drawn: a page loaded only by drawing makes the two counts
        // differ.
        const std::size_t prepared = display.textures().bytes();
        display.show(stage);
        EXPECT_EQ(display.textures().bytes(), prepared) << name;
        EXPECT_LE(static_cast<Renderer&>(display.textures()).callCount(), DrawList::MOST_BATCHES)
            << name;
        ++battles;
    });
    chapters::firstChapter(tour);
    // Without this the test would also pass if the callback were not called.
    EXPECT_EQ(battles, 10);
}

}  // namespace
}  // namespace ravel
