// Small widgets that screens are made of.
#include "backstage/gallery/Gallery.h"
#include "services/Localization.h"
#include "ui/AnimTextField.h"
#include "ui/Btn.h"
#include "ui/Button.h"
#include "ui/GemUp.h"
#include "ui/LanguageMenu.h"
#include "ui/Rotator.h"
#include "ui/Scroller.h"

namespace ravel::gallery {
namespace {

// Three icon buttons of which one is active at a time, and a separate one with words that stays
// active.
void tabs(GalleryPage& page) {
    Group& row = page.stand("Button: tabs");
    for (const std::string icon : {"orc", "minotaur", "sea-beast"}) {
        // The count before the new tab is added is that tab's index. The indices 0, 1 and 2 give x
        // = -100, 0 and 100.
        const std::size_t index = row.children().size();
        const auto selectTab = [&row, index] {
            // The cast relies on `row` holding nothing but Buttons, so don't add other nodes to
            // it.
            for (const Ref<Node>& tab : row.children())
                static_cast<Button&>(*tab).setActiv(tab == row.children()[index]);
        };
        row.addAt<Button>({100 * static_cast<float>(index) - 100, 0}, page.game,
                          Button::Look{.icon = icon, .width = 96}, selectTab)
            ->setActiv(index == 0);
    }
    const auto worded = page.stand("Button with words")
                            .add<Button>(page.game, Button::Look{"cards", "Cards"}, Callback{});
    worded->setActiv();
}

// `start` has the type of `animTextField`, so another function fits only if its signature is the
// same. Both stands count the same amount in the same number of ticks, which makes the two
// functions easy to compare.
void countUp(GalleryPage& page, const std::string& caption, decltype(&animTextField) start) {
    Group& stand = page.stand(caption);
    const auto number =
        stand.addAt<NumberText>({0, -44}, 0, page.game.texts.light(36, Face::Counter));
    stand.addAt<Btn>({0, 26}, page.game, "train", "15", [&page, number, start] {
        start(page.scope, number, {.amount = 15, .ticks = 15});
    });
}

// Lays out six icons along the chosen axis, 80 units apart, in the middle of a view 120 units
// across.
void scroller(GalleryPage& page, const std::string& caption, Axis axis) {
    const bool isColumn = axis == Axis::Y;
    const Vec2 size = isColumn ? Vec2{120, 160} : Vec2{300, 120};
    const auto view = page.stand(caption).add<Scroller>(page.game, size, axis);
    float place = 40;
    for (const char* icon : {"crow", "dog", "hamster", "sheep", "bee", "panda"}) {
        view->content->addAt<Image>(isColumn ? Vec2{60, place} : Vec2{place, 60},
                                    page.game.pictures.get(icon));
        place += 80;
    }
    // The icons lie at 40, 120 and so on to 440, and the loop leaves `place` at 520. Less the
    // first margin, that gives 480, or six steps of 80. This exceeds both the strip's 300 and the
    // column's 160, so both can scroll.
    view->setLength(place - 40);
}

/// Each tap tells the game that the phone was turned upside down.
void flip(GalleryPage& page) {
    Group& stand = page.stand("Rotator");
    stand.addAt<Rotator>({0, -44}, page.game)->add<Image>(page.game.pictures.get("crow"));
    // The lambda keeps `isLeft` between taps, so the first tap reports Left, the second Right, and
    // so on.
    stand.addAt<Btn>({0, 36}, page.game, "train", "Flip",
                     [&device = page.game.device, isLeft = false]() mutable {
                         isLeft = !isLeft;
                         device.turned.emit(isLeft ? Landscape::Left : Landscape::Right);
                     });
}

}  // namespace

void widgets(GalleryPage& page) {
    Game& game = page.game;
    // Nine cells, all used: `tabs` takes two of them, and each other call below that adds a stand
    // takes one.
    page.setGrid(3, 3);
    tabs(page);
    page.stand("LanguageMenu").add<LanguageMenu>(game, nullptr);
    countUp(page, "animTextField", animTextField);
    countUp(page, "animTextFieldNew", animTextFieldNew);
    Group& find = page.stand("GemUp");
    // Each tap adds another GemUp to the same stand. `find` may be captured by reference because
    // the stand belongs to the page, as the button does.
    find.addAt<Btn>({0, 36}, game, "crystal", "Find",
                    [&game, &find] { find.addAt<GemUp>({0, -10}, game, 1); });
    flip(page);
    scroller(page, "Scroller: a strip", Axis::X);
    scroller(page, "Scroller: a column", Axis::Y);
}

}  // namespace ravel::gallery
