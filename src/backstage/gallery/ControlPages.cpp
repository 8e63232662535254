// Controls, and ways to listen to touches. A touch is offered to everything under the finger, from
// top to bottom, until a listener returns true.
#include "backstage/gallery/Gallery.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/Counter.h"

namespace ravel::gallery {
namespace {

void buttons(GalleryPage& page) {
    Game& game = page.game;
    const auto counter = page.stand("Counter").add<Counter>(game, "star");
    counter->name = "clicks";
    counter->setText("0");
    // All three buttons get a copy of this function. The number is shared through the pointer and
    // starts at 0, so the copies count together; a plain int would give each button its own count.
    const auto count = [counter, clicks = std::make_shared<int>()] {
        ++*clicks;
        counter->setText(std::to_string(*clicks));
    };
    const Caption caption{.icon = "duel", .text = "Count", .width = 200};
    page.stand("BtnNew").add<BtnNew>(game, caption, count)->name = "count";
    page.stand("BtnNew, locked").add<BtnNew>(game, caption, count)->lock();
    page.stand("BtnNew of a picture").add<BtnNew>(game, "buttons/info", count);
}

void flash(GalleryPage& page, const Ref<Node>& node) {
    // The jump to 0.6 is immediate and only the way back is animated, so each new tap is visible
    // at once.
    node->brightness = 0.6F;
    page.scope.tween(node, ms(300), {.brightness = 0});
}

void touches(GalleryPage& page) {
    const auto star = page.stand("onTap").add<Image>(page.game.pictures.get("star"), 1.5F);
    star->onTap([&page, star] { flash(page, star); });

    Group& pile = page.stand("a touch falls through");
    // The plates are 44 apart in both directions and overlap in an area of 66 by 56.
    for (const float offset : {-22.F, 22.F}) {
        const auto plate =
            pile.addAt<Shape>({offset, offset}, Vec2{110, 100}, Color::hex(0x3f7fc4), 8.F);
        plate->strokeWidth = 2;
        // Returning false passes the touch on, so touching the overlap flashes both plates. Only
        // the beginning of a touch counts; otherwise each movement would restart the flash.
        plate->onTouch([&page, plate](const Touch& touch) {
            if (touch.isBegan()) flash(page, plate);
            return false;
        });
    }

    // With the finger's focus, the knob still gets the touch when the finger leaves it.
    Group& tray = page.stand("drag, with the focus");
    const auto knob = tray.add<Shape>(34.F, Color::hex(0xe4372e));
    knob->name = "knob";
    knob->onTouch([&page, &tray, knob](const Touch& touch) {
        if (touch.isBegan()) page.game.stage.setFocus(touch.id, knob);
        // Stops a return that is still running, which would pull the knob away from the finger. It
        // has to come before the new tween below.
        knob->stopTweens();
        // The touch is given in the coordinates of the content, the knob's position in those of
        // its tray.
        knob->setPosition(tray.contentToLocal(touch.point));
        // On release, the knob springs back to the middle of its tray.
        if (touch.isOver())
            page.scope.tween(knob, ms(700), {.x = 0, .y = 0}, {.ease = Ease::outElastic});
        return true;
    });
}

}  // namespace

void controls(GalleryPage& page) {
    page.setGrid(4, 3);
    buttons(page);
    touches(page);
}

}  // namespace ravel::gallery
