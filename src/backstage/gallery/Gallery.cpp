/*
 * Builds a gallery screen from a constant table that pairs each page's name with the function that
 * fills it. A tap on a tab calls `show`, which replaces the current GalleryPage with a fresh one
 * and hands it to the function of that entry. The page gives out the cells of its grid row by row,
 * and `stand` and `button` each take the next one. One index serves for the table entry, for its
 * tab and for that tab's place among the children of `tabs_`, so tabs must be added in table order
 * and nothing else may go into `tabs_`.
 */
#include "backstage/gallery/Gallery.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

struct Entry {
    const char* name;
    void (*fill)(GalleryPage& page);
};

// clang-format off
constexpr Entry PAGES[]{
    {"Objects", gallery::objects},
    {"Effects", gallery::effects},
    {"Texts", gallery::texts},
    {"Easings", gallery::easings},
    {"Motion", gallery::motion},
    {"Controls", gallery::controls},
    {"Widgets", gallery::widgets},
    {"Windows", gallery::windows},
    {"Lessons", gallery::lessons},
    {"Services", gallery::services},
    {"Online", gallery::online},
    {"Cards", gallery::cards},
    {"Tray", gallery::tray},
    {"Offers", gallery::offers},
    {"Games", gallery::games},
    {"Shows", gallery::shows},
};
// clang-format on

constexpr Rect ROOM{8, 84, GW - 8, GH - 8};

}  // namespace

// Members are initialised in the order of the class, so `scope` exists before it takes over `top`
// and `view_`. `top` is added before `view_` and would lie below it without `toFront`.
GalleryPage::GalleryPage(Screen& gallery)
    : game(gallery.game),
      scope(gallery.scope),
      top(scope.own(gallery.view->add<Group>())),
      view_(scope.own(gallery.view->add<Group>())) {
    top->toFront();
    setGrid(5, 3);
}

void GalleryPage::setGrid(int columns, int rows) {
    columns_ = columns;
    cell_ = {ROOM.width() / static_cast<float>(columns), ROOM.height() / static_cast<float>(rows)};
}

// With 5 columns, the eighth call finds `count_` at 7, so row 1 and column 2: a centre 2.5 cells
// from the left edge of ROOM and 1.5 from its top.
Vec2 GalleryPage::nextCell() {
    const auto [row, column] = std::div(count_, columns_);
    ++count_;
    return {ROOM.left + cell_.x * (static_cast<float>(column) + 0.5F),
            ROOM.top + cell_.y * (static_cast<float>(row) + 0.5F)};
}

Group& GalleryPage::stand(const std::string& caption) {
    const auto cell = view_->addAt<Group>(nextCell());
    cell->add<Shape>(cell_ - Vec2{8, 8}, Color::hex(0x56704f), 10.F);
    cell->addAt<Text>({0, cell_.y / 2 - 20}, caption, game.texts.light(17).fitted(cell_.x - 20));
    return *cell->addAt<Group>({0, -13});
}

void GalleryPage::button(const std::string& text, Callback action) {
    const Caption caption{.back = "btn-blue", .text = text, .width = std::floor(cell_.x) - 10};
    view_->addAt<BtnNew>(nextCell(), game, caption, std::move(action))->name = text;
}

Gallery::Gallery(Game& game, Group& parent) : Screen(game, parent) {
    view->addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, Color::hex(0x26322b));
    tabs_ = view->add<Group>();
    const float width = ROOM.width() / std::size(PAGES);
    for (std::size_t i = 0; i < std::size(PAGES); ++i) {
        const Vec2 place{ROOM.left + width * (static_cast<float>(i) + 0.5F), 44};
        const auto tab = tabs_->addAt<BtnNew>(place, game, [this, i] { show(i); });
        tab->name = std::string("page ") + PAGES[i].name;
        tab->getModel().add<Shape>(Vec2{width - 8, 60}, Color::hex(0xb9772e), 10.F);
        tab->getModel().add<Text>(PAGES[i].name, game.texts.light(22).fitted(width - 20));
    }
    // Needs the finished tabs, since `show` changes their saturation.
    show(0);
}

std::vector<std::string> Gallery::pageNames() {
    std::vector<std::string> names;
    for (const Entry& entry : PAGES) names.emplace_back(entry.name);
    return names;
}

void Gallery::show(std::size_t index) {
    for (const Ref<Node>& tab : tabs_->children()) tab->saturation = 0.2F;
    tabs_->children()[index]->saturation = 1;
    // `emplace` destroys the old page before it builds the new one, so the old scope has ended
    // when the new page is filled.
    PAGES[index].fill(page_.emplace(*this));
}

}  // namespace ravel
