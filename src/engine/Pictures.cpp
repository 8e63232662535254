/*
 * Finds pictures by name or path, and loads and frees their pixels. A search by name reads one
 * sheet after the other until the name turns up in `byName_`, while a picture file gets a page of
 * its own. `pages_` owns the pages, and pictures just point to them. Preloading makes pages
 * awaited and clears `isReady_`; from then on, each `update` reserves areas, uploads what has been
 * read and starts further reads until no page is awaited. `changeScene` first marks the pages as
 * unused and finally unloads those that nothing has requested since.
 */
#include "engine/Pictures.h"

#include <ranges>
#include <thread>

#include "engine/DrawList.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Record.h"

namespace ravel {
namespace {

/// After this time, `update` uploads no further page in this frame, because more would delay the
/// frame.
constexpr std::chrono::milliseconds UPLOAD_TIME{12};
/// Maximum number of pages that are being read or wait for their upload. Loading all pages of a
/// battle at once would need as much additional memory as its textures.
constexpr int MOST_LOADING = 4;

// The numbers are the page, then pairs for corner, size, trim, full size and, optionally, anchor,
// all in pixels. With density 2, size 40 x 20, trim (10, 5) and full size 100 x 60, the anchor is
// (50, 30), so `shown` starts at (-20, -12.5) and measures 20 x 10, and `frame` starts at (-25,
// -15) and measures 50 x 30.
Picture readFrame(const Record& record, std::span<Page* const> pages, float density) {
    const auto numbers = record.as<std::vector<float>>();
    if (numbers.size() != 9 && numbers.size() != 11) record.fail("9 or 11 numbers are expected");
    // Raised to 0 before the conversion, because converting a negative float such as -1 to an
    // unsigned type is undefined.
    const auto page = static_cast<std::size_t>(std::max(0.F, numbers[0]));
    if (page >= pages.size()) record.fail("there is no such page");

    const Vec2 corner{numbers[1], numbers[2]};
    const Vec2 size{numbers[3], numbers[4]};
    const Vec2 trim{numbers[5], numbers[6]};
    const Vec2 full{numbers[7], numbers[8]};
    const Vec2 anchor = numbers.size() == 11 ? Vec2{numbers[9], numbers[10]} : full / 2;
    const auto box = [](Vec2 from, Vec2 by) {
        return Rect{from.x, from.y, from.x + by.x, from.y + by.y};
    };
    return {.page = pages[page],
            .source = box(corner, size),
            .shown = box((trim - anchor) / density, size / density),
            .frame = box(anchor / -density, full / density),
            .density = density};
}

/// The size from the header of a PNG or JPEG file.
std::optional<Vec2> sizeOfImage(std::string_view file) {
    // Both formats store the high byte first: 0x07 0x80 is 7 * 256 + 128 = 1920.
    const auto number = [&](std::size_t at) {
        return static_cast<std::uint8_t>(file[at]) << 8 | static_cast<std::uint8_t>(file[at + 1]);
    };
    const auto size = [&](std::size_t width, std::size_t height) {
        return Vec2{static_cast<float>(number(width)), static_cast<float>(number(height))};
    };
    // PNG has four bytes each for width and height, at 16 and 20. The upper two must be 0, so the
    // lower two at 18 and 22 are the whole value.
    if (file.size() > 24 && file.substr(1, 3) == "PNG") {
        return number(16) == 0 && number(20) == 0 ? std::optional(size(18, 22)) : std::nullopt;
    }
    if (!file.starts_with("\xff\xd8")) return std::nullopt;
    // Walks from marker to marker. The length after a marker counts its own two bytes but not the
    // marker's, hence the 2: from 2, a length of 16 leads to 20. Even a length of 0 moves on, so
    // the loop ends.
    for (std::size_t at = 2; at + 9 < file.size(); at += 2 + number(at + 2)) {
        // These segments hold the height before the width, at 5 and 7 bytes from the marker.
        if (number(at) >= 0xffc0 && number(at) <= 0xffc2) return size(at + 7, at + 5);
    }
    return std::nullopt;
}

bool fitsLayer(Vec2 size) {
    return std::min(size.x, size.y) >= 1 && std::max(size.x, size.y) <= Textures::LAYER_SIZE;
}

// Decodes the whole file, because a valid header doesn't prove that the rest can be read.
bool decodes(const Textures& textures, const std::string& path, int width, int height) {
    try {
        const Bitmap bitmap = textures.decode(path);
        return bitmap.width == width && bitmap.height == height;
    } catch (const std::runtime_error&) {
        return false;
    }
}

/// The picture's name without the optional prefix "images/" and suffix ".png".
std::string_view bareName(std::string_view name) {
    if (name.starts_with("images/")) name.remove_prefix(7);
    if (name.ends_with(".png")) name.remove_suffix(4);
    return name;
}

}  // namespace

// `source` is half a pixel smaller than the page on each side, because the edges would otherwise be
// blended with neighbouring pictures.
Picture Picture::whole(Page& page, const Rect& box) {
    const Rect all{0, 0, static_cast<float>(page.width()), static_cast<float>(page.height())};
    return {.page = &page, .source = all.grown(-0.5F), .shown = box, .frame = box};
}

// Scales the position within `shown` to `source`. A point a quarter of the way across `shown` gets
// the pixel a quarter of the way across `source`; points outside are clamped to the edge.
Vec2 Picture::pixelAt(Vec2 point) const {
    return {
        source.left + source.width() * std::clamp((point.x - shown.left) / shown.width(), 0.F, 1.F),
        source.top +
            source.height() * std::clamp((point.y - shown.top) / shown.height(), 0.F, 1.F)};
}

// `byName_` points to the vectors in `frames`. They keep their addresses when entries are added,
// because a map never moves its elements.
struct Pictures::Sheet {
    std::vector<Page*> pages;
    std::map<std::string, std::vector<Picture>, std::less<>> frames;
};

Pictures::Pictures(Log& log, std::string assetsFolder)
    : log_(log),
      folder_(std::move(assetsFolder)),
      unread_(listFiles(folder_ + "/sheets", ".json")) {
    // Sorts the sheets, because a picture that is requested without its sheet is most often on one
    // of these. They are searched first.
    for (const std::string_view likely :
         {"effects-", "effects-enemies", "effects-player", "effects-battle", "effects-common",
          "icons", "interface"}) {
        // Moves the matching names to the end, where `search` starts. Each pass puts its names
        // behind those of earlier passes, so "interface" is read first, then "icons".
        std::stable_partition(unread_.begin(), unread_.end(),
                              [&](const std::string& name) { return !name.starts_with(likely); });
    }
    Page& page = *pages_.emplace_back(std::make_unique<Page>(Bitmap::filled(4, 4, 96)));
    placeholder_ = Picture::whole(page, Rect::around({}, {32, 32}));
}

Pictures::~Pictures() = default;

Pictures::Sheet& Pictures::sheet(const std::string& name) {
    std::unique_ptr<Sheet>& sheet = sheets_[name];
    if (sheet) return *sheet;
    // Stored before reading, so a sheet that fails isn't read again and its error is logged once.
    // What was read before the failure stays usable.
    sheet = std::make_unique<Sheet>();
    try {
        read(*sheet, name);
    } catch (const DataError& problem) {
        log_.error(problem.what());
    }
    return *sheet;
}

void Pictures::read(Sheet& sheet, const std::string& name) {
    const std::string folder = folder_ + "/sheets/";
    const Record file = Record::load(folder + name + ".json");
    for (const Record& page : file["pages"].items()) {
        const std::vector<Record> entry = page.items();
        if (entry.size() != 3) page.fail("[file, width, height] is expected");
        if (!fitsLayer({entry[1].as<float>(), entry[2].as<float>()}))
            page.fail("no page has that size");
        // The pages come before the frames, which refer to them by their index in `sheet.pages`.
        pages_.push_back(std::make_unique<Page>(log_, folder + entry[0].as<std::string>(),
                                                entry[1].as<int>(), entry[2].as<int>()));
        sheet.pages.push_back(pages_.back().get());
    }
    const auto density = file.get<float>("density");
    const auto densities = file.get<Record>("densities", {});
    const auto slices = file.get<Record>("slices", {});
    for (const auto& [picture, frames] : file["frames"].members()) {
        const float own = densities.get(picture, density);
        std::vector<Picture> sequence;
        for (const Record& frame : frames.items()) {
            sequence.push_back(readFrame(frame, sheet.pages, own));
        }
        if (sequence.empty()) frames.fail("it has no frame");
        if (const auto edges = slices.get<std::vector<float>>(picture, {}); edges.size() == 4) {
            // Only the first frame gets the slices.
            sequence[0].slices = {edges[0], edges[1], edges[2], edges[3]};
        }
        const std::string name(bareName(picture));
        // `emplace` keeps an existing entry, so if two sheets share a name, the one read first
        // wins in searches without a sheet. The frames are stored in this sheet either way.
        byName_.emplace(name, &(sheet.frames[name] = std::move(sequence)));
    }
    file.expectNoMoreKeys();
}

// The name is looked up before each further sheet is read. A sheet leaves `unread_` only after
// `sheet` has used its name; if it was read earlier, that call returns at once. A name that
// doesn't exist causes all remaining sheets to be read, but later searches need just the lookup.
const std::vector<Picture>* Pictures::search(std::string_view name) {
    for (;; unread_.pop_back()) {
        const auto found = byName_.find(bareName(name));
        if (found != byName_.end()) return found->second;
        if (unread_.empty()) return nullptr;
        sheet(unread_.back());
    }
}

Sequence Pictures::placeholder(std::string_view name) {
    if (missing_.emplace(name).second) log_.error("There is no picture " + std::string(name));
    return {&placeholder_, 1};
}

Sequence Pictures::sequence(std::string_view name) {
    const std::vector<Picture>* found = search(name);
    return found ? Sequence(*found) : placeholder(name);
}

Sequence Pictures::sequence(const std::string& sheet, std::string_view name) {
    const auto& frames = this->sheet(sheet).frames;
    const auto found = frames.find(bareName(name));
    return found != frames.end() ? Sequence(found->second) : sequence(name);
}

std::string Pictures::wholePath(const std::string& path) const {
    return path.starts_with('/') ? path : folder_ + "/" + path;
}

const Picture* Pictures::readHead(const std::string& path, float density, bool isTrusted) {
    // The density of the first call stays in force, because a known path returns the stored
    // picture. Failures aren't stored, so such a file is tried again at the next call.
    if (const auto known = files_.find(path); known != files_.end()) return &known->second;
    const std::string whole = wholePath(path);
    const std::optional<Vec2> size = sizeOfImage(readFile(whole).value_or(""));
    if (!size || !fitsLayer(*size)) return nullptr;
    const auto width = static_cast<int>(size->x);
    const auto height = static_cast<int>(size->y);
    if (!isTrusted && textures_ && !decodes(*textures_, whole, width, height)) return nullptr;

    Page& page = *pages_.emplace_back(std::make_unique<Page>(log_, whole, width, height));
    // At density 1.5, a file of 1920 x 1080 pixels measures 1280 x 720 units.
    Picture& picture = files_[path] = Picture::whole(page, Rect::around({}, *size / density));
    picture.density = density;
    return &picture;
}

const Picture& Pictures::file(const std::string& path, float density) {
    const Picture* picture = readHead(path, density, true);
    return picture ? *picture : placeholder(wholePath(path)).front();
}

const Picture* Pictures::tryFile(const std::string& path, float density) {
    return readHead(path, density, false);
}

void Pictures::preload(const std::string& sheet) {
    if (!textures_) return;
    for (Page* page : this->sheet(sheet).pages) prefetch(*page);
}

void Pictures::preload(const Picture& picture) {
    if (textures_) prefetch(*picture.page);
}

void Pictures::prefetch(Page& page) {
    page.prefetch();
    // Can only clear the flag; `update` alone sets it again. A page that is already loaded isn't
    // awaited and changes nothing.
    isReady_ = isReady_ && !page.isAwaited();
}

void Pictures::keep(const std::string& sheet) {
    kept_.insert(sheet);
    preload(sheet);
}

void Pictures::changeScene(const Node& stage, const std::function<void()>& change) {
    // Must come before the preloading and `change`, whose requests mark pages as used again.
    // Otherwise their marks would be lost and the pages unloaded below.
    for (const auto& page : pages_) page->markUnused();
    for (const std::string& sheet : kept_) preload(sheet);
    change();
    if (!textures_) return;
    DrawList rehearsal(*textures_);
    rehearsal.isRehearsal = true;
    stage.render(rehearsal, {});
    for (const auto& page : pages_) page->unloadIfUnused();
    textures_->tidy();
    // Makes `update` run at least once, even if no page is awaited, so that `prepare` is called
    // after `tidy`.
    isReady_ = false;
}

void Pictures::update() {
    // The flag is cleared only where textures are set, so they must stay set until loading has
    // ended.
    if (isReady_) return;
    std::vector<Page*> loading;
    for (const auto& page : pages_) {
        if (page->isAwaited()) loading.push_back(page.get());
    }
    // Space is reserved for the large pages first; the small ones then fill the gaps.
    std::ranges::stable_sort(loading, std::greater(),
                             [](const Page* page) { return page->width() * page->height(); });
    if (textures_->prepare()) {
        for (Page* page : loading) page->reserve(*textures_);
    }
    // Asks again, because the pages that were just reserved may need more memory. Then they are
    // loaded in a later frame.
    if (textures_->prepare()) {
        const auto end = std::chrono::steady_clock::now() + UPLOAD_TIME;
        for (Page* page : loading) {
            if (page->hasArrived()) page->loadInto(*textures_);
            // Checked after the upload, so a single slow page can exceed the limit, but the pages
            // at the front still get their turn in each frame.
            if (std::chrono::steady_clock::now() >= end) break;
        }
        std::erase_if(loading, [](const Page* page) { return !page->isAwaited(); });
    }
    // Pages already being read are still in the list and take up places; `beginReading` ignores
    // them. Uploaded pages were removed above, which makes room for the next ones.
    for (Page* page : loading | std::views::take(MOST_LOADING)) page->beginReading(*textures_);
    isReady_ = loading.empty();
}

void Pictures::waitUntilReady() {
    for (update(); !isReady_; update()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace ravel
