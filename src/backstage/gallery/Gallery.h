// A screen for developers: `--screen gallery` shows what the engine and the controls can do. Its
// source serves as an example; begin with EnginePages.cpp.
//
// To add a page, write a function that fills a GalleryPage, and list it in Gallery.cpp. For a quick
// look at a window, add a button to WindowPages.cpp.
#pragma once

#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

inline constexpr ScreenId MENU_GALLERY{"gallery"};

/// A page of the gallery. Everything on it or in its scope is removed when another page is shown.
class GalleryPage {
public:
    explicit GalleryPage(Screen& gallery);

    Game& game;
    Scope scope;
    /// For windows: lies above everything else, in screen units.
    const Ref<Group> top;

    /// Sets the size of the grid; the default is 5 x 3. Call this before the first `stand` or
    /// `button`.
    void setGrid(int columns, int rows);
    /// Adds a group with a caption in the next cell of the grid. The group's origin is the middle
    /// of the area above the caption.
    Group& stand(const std::string& caption);
    /// Adds a button in the next cell. Its text is also its name, by which the tour finds it.
    void button(const std::string& text, Callback action);

private:
    Vec2 nextCell();

    Ref<Group> view_;
    int columns_ = 0;
    int count_ = 0;
    Vec2 cell_;
};

class Gallery final : public Screen {
public:
    Gallery(Game& game, Group& parent);

    /// The names of all pages. The tab of a page is called "page " and that name.
    static std::vector<std::string> pageNames();

private:
    void show(std::size_t index);

    Ref<Group> tabs_;
    std::optional<GalleryPage> page_;
};

namespace gallery {

void objects(GalleryPage& page);
void effects(GalleryPage& page);
void texts(GalleryPage& page);
void easings(GalleryPage& page);
void motion(GalleryPage& page);
void controls(GalleryPage& page);
void widgets(GalleryPage& page);
void windows(GalleryPage& page);
void lessons(GalleryPage& page);
void services(GalleryPage& page);
void online(GalleryPage& page);
void cards(GalleryPage& page);
void tray(GalleryPage& page);
void offers(GalleryPage& page);
void games(GalleryPage& page);
void shows(GalleryPage& page);

}  // namespace gallery
}  // namespace ravel
