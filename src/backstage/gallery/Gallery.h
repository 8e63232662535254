// For developers: `--screen gallery` shows what the engine and the controls can do, a page at a
// time. The pages are written to be read; begin with EnginePages.cpp.
//
// To add a page, write a function that fills a GalleryPage and list it in Gallery.cpp. A page of
// buttons that open windows, like the one in WindowPages.cpp, is the quickest way to look at them.
#pragma once

#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

inline constexpr ScreenId MENU_GALLERY{"gallery"};

/// What is put on a page or started in its scope goes when another page is shown.
class GalleryPage {
public:
    explicit GalleryPage(Screen& gallery);

    Game& game;
    Scope scope;
    /// Above all else, in screen units: for windows.
    const Ref<Group> top;

    /// Five columns and three rows, unless this is called before the first stand.
    void setGrid(int columns, int rows);
    /// The next cell of the grid, with a caption. Its origin is the middle of the free room.
    Group& stand(const std::string& caption);
    /// A button in the next cell; the tour finds it by its text.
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

    /// The tab of a page is called "page " and its name.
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
