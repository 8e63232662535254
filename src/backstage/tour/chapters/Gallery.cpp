// Opens each page of the gallery and tries its controls.
#include "backstage/gallery/Gallery.h"

#include "backstage/tour/Tour.h"
#include "ui/Counter.h"

namespace ravel::chapters {
namespace {

// Starts the program in its gallery, pictures every page by the names the gallery itself gives,
// and then goes back to single pages to use what is on them. A page added to the gallery is
// therefore pictured without a change here.
void gallery(Tour& tour) {
    tour.start({}, "gallery");
    for (const std::string& page : Gallery::pageNames()) {
        tour.tap("page " + page);
        tour.picture(page);
    }

    tour.tap("page Controls");
    tour.tap("count");
    const auto clicks = std::static_pointer_cast<Counter>(tour.waitFor("clicks"));
    tour.expect(clicks->text().text() == "1", "the button counts");
    const Ref<Node> knob = tour.waitFor("knob");
    tour.drag(knob->localToContent({}), {1000, 740});
    // The drag ends away from the knob, and the node fetched before it shows the new height.
    tour.expect(knob->y > 100, "the knob follows a finger that has slipped off");

    tour.tap("page Windows");
    tour.tap("Window");
    tour.picture("window");
    tour.tap("buttons/close");
    for (const auto& [dialog, out] :
         {std::pair{"YesNoMenu", "no"}, {"TextMenu", "buttons/close"}}) {
        // Gives the window closed just before time to go.
        tour.wait(ms(900));
        tour.tap(dialog);
        tour.picture(dialog);
        tour.tap(out);
    }
    tour.wait(ms(900));
    // All three are opened before the picture, so that one picture shows them together.
    for (const char* overlay : {"Quest banner", "No connection", "Waiting veil"}) tour.tap(overlay);
    tour.picture("overlays");
    tour.wait(ms(3000));
    tour.tap("A download");
    tour.picture("download", ms(1450));
    tour.tap("page Widgets");
    tour.tap("language");
    tour.picture("languages");
}

const TourChapter CHAPTER{"gallery", gallery, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
