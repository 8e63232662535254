// What a desktop can do to a battle: turn the wheel, change the window's size, take its focus, use
// the keyboard.
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "ui/SoundMenu.h"
#include "ui/TextEntry.h"
#include "ui/Window.h"

namespace ravel::chapters {
namespace {

// Treats a running battle as a desktop would and checks that it copes. One battle serves all
// steps, and each leaves it ready for the next: the wheel is turned back, the old shape is
// restored, and the lost focus ends in a pause over which the text window opens.
void zoomWithWheel(Tour& tour) {
    const Group& field = *tour.battle().subBackModel;
    const Vec2 pointer{300, 500};
    // Notes which point of the field lies under the pointer before the zoom. Afterwards the same
    // point must be drawn less than one unit from the pointer.
    const Vec2 under = field.contentToLocal(pointer);
    const float scale = field.xScale;
    tour.game().stage.wheel({pointer, 2});
    tour.expect(field.xScale > scale, "the wheel zooms in");
    tour.expect(dist2(field.localToContent(under), pointer) < 1,
                "the point under the pointer stays there");
    tour.picture("zoomed");
    tour.game().stage.wheel({pointer, -20});
}

void resizeWindow(Tour& tour) {
    Game& game = tour.game();
    // This is a copy, because resize() changes the game's own geometry and the last line needs the
    // old one.
    const ScreenGeometry presentShape = game.screen;
    for (const int width : {1690, 1024}) {
        game.resize(ScreenGeometry::of(width, 768));
        // The button is looked up after every resize, so its bounds belong to the new shape. With
        // a right edge at 1357, a margin of 40 and a button ending at 1310, the gap is 7 and
        // passes.
        const Rect pause = tour.waitFor("timeContriller/Pause")->contentBounds();
        const float gap = game.screen.right() - game.screen.SAFE_X - pause.right;
        tour.expect(std::abs(gap) < 20, "the pause button stays in its corner");
        tour.expect(
            tour.battle().subBackModel->contentBounds().grown(1).contains(game.screen.visible()),
            "the field covers the screen");
    }
    game.resize(presentShape);
}

void loseFocus(Tour& tour) {
    Game& game = tour.game();
    // Focus is lost twice in a row, to show that the second loss doesn't stack another pause: one
    // press of the back key must be enough.
    for (int time = 0; time < 2; ++time) {
        game.suspend();
        game.resume();
    }
    tour.expect(tour.battle().isPause(), "the battle is paused when the focus is lost");
    tour.picture("after-focus-loss");
    const float scale = tour.battle().subBackModel->xScale;
    game.stage.wheel({SCREEN_CENTRE, 2});
    // Exact equality is right here, since a scale that nobody touched keeps the same bits.
    tour.expect(tour.battle().subBackModel->xScale == scale,
                "the wheel doesn't zoom behind a window");
    tour.pressBack();
    tour.wait(ms(600));
    tour.expect(!tour.battle().isPause(), "the back key ends the pause, since there is only one");
    tour.pressBack();
    tour.expect(tour.battle().isPause(), "the back key pauses");
}

void typeText(Tour& tour) {
    Game& game = tour.game();
    const auto window = game.stage.add<Window>(game, Vec2{620, 380});
    window->body->addAt<SoundMenu>({0, 80}, game);
    window->body->addAt<TextEntry>({0, -50}, game, TextEntry::Setup{.placeholder = "Your code"});
    tour.tap("music");
    tour.picture("empty-entry");
    // The keys go to the stage without a tap on the entry, so it must accept them unasked. The
    // text mixes Latin and Cyrillic letters.
    game.stage.key({.name = Key::Name::Characters, .characters = "Sir Жора"});
    tour.picture("typed", ms(100));
}

void windowLife(Tour& tour) {
    tour.start("level1");
    tour.waitFor("wave 1");
    zoomWithWheel(tour);
    resizeWindow(tour);
    loseFocus(tour);
    typeText(tour);
}

const TourChapter CHAPTER{"window-life", windowLife};

}  // namespace
}  // namespace ravel::chapters
