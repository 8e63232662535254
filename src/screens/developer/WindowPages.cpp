// Buttons that open windows, so that these can be looked at without playing up to them.
#include "screens/developer/Gallery.h"
#include "services/Localization.h"
#include "ui/Window.h"

namespace ravel::gallery {
namespace {

/// The least that a window is.
class Note final : public Window {
public:
    explicit Note(Game& game) : Window(game, {520, 320}, "A window") {
        body->add<Text>("Its body is a group like any other.", game.texts.brown(26).wrapped(400));
        addCloseButton();
        closeOnBackdropTap();
    }
};

}  // namespace

void windows(GalleryPage& page) {
    page.setGrid(4, 8);
    page.button("Window", [&page] { page.top->add<Note>(page.game); });
}

}  // namespace ravel::gallery
