/*
 * Packs pages of pictures into the layers of GL textures. Reserving a page only chooses its place;
 * the texture may be created later, by `upload` or `prepare`. The slots hold weak pointers, so a
 * place becomes free when the owners drop the page. `prepare` must be called until it returns
 * true: it takes a finished texture from the other thread, requests missing ones one at a time,
 * and moves pages out of annexes when this is due.
 */
#include "backend/Layers.h"

#include <algorithm>
#include <set>

#include "backend/Framebuffer.h"

namespace ravel {
namespace {

using Area = Textures::Area;

constexpr int SIZE = Textures::LAYER_SIZE;
// Leaves one cleared pixel for each neighbour. If a page covers columns 0 to 99, the next one
// begins at 102: column 100 belongs to the first, 101 to the second.
constexpr int GAP = 2;
constexpr int MOST_LAYERS = 256;  // every driver supports so many, and a vertex can't refer to more

bool overlaps(const Area& a, const Area& b) {
    return a.layer == b.layer && a.x < b.x + b.width + GAP && b.x < a.x + a.width + GAP &&
           a.y < b.y + b.height + GAP && b.y < a.y + a.height + GAP;
}

/// Returns a free area in the first layer that has room, beginning with `layer`. It is as near to
/// the top as possible, and then as far left as possible.
Area findRoomFrom(int layer, const std::vector<Area>& taken, int width, int height) {
    for (; layer < MOST_LAYERS; ++layer) {
        // Only 0 and the positions just after existing pages are tried. The sets are sorted, so
        // the first hit is the highest and then the leftmost. In an empty layer, that is the
        // corner.
        std::set<int> lefts{0};
        std::set<int> tops{0};
        for (const Area& area : taken) {
            if (area.layer != layer) continue;
            lefts.insert(area.x + area.width + GAP);
            tops.insert(area.y + area.height + GAP);
        }
        for (const int y : tops) {
            for (const int x : lefts) {
                const Area room{layer, x, y, width, height};
                const auto isInTheWay = [&](const Area& other) { return overlaps(room, other); };
                const bool isInLayer = x + width <= SIZE && y + height <= SIZE;
                if (isInLayer && std::ranges::none_of(taken, isInTheWay)) return room;
            }
        }
    }
    throw std::runtime_error("There is no room for more pictures.");
}

/// Returns 0 if there isn't enough memory.
GLuint makeTexture(int layers) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, SIZE, SIZE, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindTexture(GL_TEXTURE_2D_ARRAY, 0);  // otherwise the second context would keep it alive
    if (glGetError() != GL_OUT_OF_MEMORY) return texture;
    glDeleteTextures(1, &texture);
    return 0;
}

/// Clears the pixels around a page, where older pages may have left some. These would be blended
/// with a picture at the edge of the new page. `layer` is the layer's number in the bound texture.
void clearAround(const Area& page, int layer) {
    // For a page at x = 102 with a width of 50, columns 101 and 152 are cleared. At the edge of
    // the layer, the cleared line lies within the page itself, so this must run before the page's
    // pixels are written.
    const int left = std::max(0, page.x - 1);
    const int right = std::min(SIZE, page.x + page.width + 1);
    const int top = std::max(0, page.y - 1);
    const int bottom = std::min(SIZE, page.y + page.height + 1);
    const std::vector<std::uint32_t> transparentPixels(SIZE);
    const auto clear = [&](int x, int y, int width, int height) {
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, layer, width, height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, transparentPixels.data());
    };
    for (const int y : {top, bottom - 1}) clear(left, y, right - left, 1);
    for (const int x : {left, right - 1}) clear(x, top, 1, bottom - top);
}

}  // namespace

unsigned Layers::textureOf(int layer) const {
    return layer < ARRAY_LAYERS ? array_ : annexes_[layer - ARRAY_LAYERS];
}

Layers::~Layers() {
    glDeleteTextures(1, &array_);
    glDeleteTextures(static_cast<GLsizei>(annexes_.size()), annexes_.data());
}

std::vector<Area> Layers::areas() {
    // After this, `slots_` contains only living pages, which `emptyAnnexes` relies on too.
    std::erase_if(slots_, [](const Slot& slot) { return slot.area.expired(); });
    std::vector<Area> all;
    all.reserve(slots_.size());
    for (const Slot& slot : slots_) all.push_back(*slot.area.lock());
    return all;
}

Area Layers::findRoom(int width, int height) {
    return findRoomFrom(array_ ? 0 : ARRAY_LAYERS, areas(), width, height);
}

std::shared_ptr<const Area> Layers::reserve(int width, int height) {
    // The caller can't change the area, but `emptyAnnexes` can, through the slot. So its position
    // must be read again after `prepare`.
    auto area = std::make_shared<Area>(findRoom(width, height));
    slots_.push_back({area});
    return area;
}

int Layers::bind(int layer) {
    while (layer - ARRAY_LAYERS >= std::ssize(annexes_)) annexes_.push_back(makeTexture(1));
    glBindTexture(GL_TEXTURE_2D_ARRAY, textureOf(layer));
    return layer < ARRAY_LAYERS ? layer : 0;
}

void Layers::upload(const Area& area, const std::uint8_t* pixels) {
    const int layer = bind(area.layer);
    // `area` may be only a part of its page.
    for (Slot& slot : slots_) {
        const std::shared_ptr<Area> page = slot.area.lock();
        // Pages keep a gap, so an area within one page can't match another.
        if (!page || !overlaps(area, *page)) continue;
        // Only before the first upload, since later this could erase pixels of a page at the
        // layer's edge.
        if (!slot.hasPixels) clearAround(*page, layer);
        slot.hasPixels = true;
        break;
    }
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, area.x, area.y, layer, area.width, area.height, 1,
                    GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

bool Layers::prepare() {
    if (requested_.valid()) {
        const bool isMade =
            requested_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        if (!isMade) return false;
        takeRequested();
    }
    if (isArrayDue_) {
        isArrayDue_ = false;
        requestTexture(ARRAY_LAYERS);
        return false;
    }
    if (isTidyingDue_) {
        isTidyingDue_ = false;
        emptyAnnexes();
    }
    const std::vector<Area> all = areas();
    // If the highest layer in use is 15, 16 layers are needed, 3 of them annexes. If all pages are
    // in the array, the difference below is at most 0.
    const int neededLayers = all.empty() ? 0 : std::ranges::max(all, {}, &Area::layer).layer + 1;
    const bool hasAllLayers = neededLayers - ARRAY_LAYERS <= std::ssize(annexes_);
    if (hasAllLayers) return true;
    requestTexture(1);
    return false;
}

void Layers::requestTexture(int layers) {
    requested_ = second_.start([layers] { return makeTexture(layers); });
    requestedLayers_ = layers;
}

void Layers::takeRequested() {
    GLuint texture = requested_.get();
    // The other thread got no memory, so this one tries once more and waits for the result.
    if (texture == 0) texture = makeTexture(requestedLayers_);
    if (requestedLayers_ == 1) {
        annexes_.push_back(texture);
    } else {
        array_ = texture;  // if there was no memory for it, all pages go to annexes
    }
}

void Layers::emptyAnnexes() {
    const Framebuffer source;
    const std::size_t count = areas().size();
    // Large pages are moved first, and small ones fill the gaps.
    std::ranges::stable_sort(slots_, std::greater(), [](const Slot& slot) {
        const std::shared_ptr<Area> area = slot.area.lock();
        return area->width * area->height;
    });
    int neededAnnexes = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<Area> area = slots_[i].area.lock();
        if (area->layer < ARRAY_LAYERS) continue;
        const Area from = *area;
        const Area to = findRoom(from.width, from.height);
        // A move within the same layer would free no texture. An earlier layer is also in another
        // texture, so GL doesn't read from the one that it writes to.
        if (to.layer < from.layer) {
            *area = to;
            if (slots_[i].hasPixels) copyFromAnnex(from, to);
        }
        neededAnnexes = std::max(neededAnnexes, area->layer + 1 - ARRAY_LAYERS);
    }
    // A layer's number follows from its position in the vector, so annexes can only be removed
    // from the end. If the last page is in layer 14, two remain.
    while (std::ssize(annexes_) > neededAnnexes) {
        glDeleteTextures(1, &annexes_.back());
        annexes_.pop_back();
    }
}

void Layers::copyFromAnnex(const Area& from, const Area& to) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, textureOf(from.layer), 0,
                              0);
    const int layer = bind(to.layer);
    // As in `upload`, this comes first, because it may touch the page's own pixels.
    clearAround(to, layer);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, to.x, to.y, layer, from.x, from.y, to.width,
                        to.height);
}

std::size_t Layers::bytes() const {
    // At 16 MB per layer, the array takes 208 MB, and two annexes raise this to 240 MB.
    const std::size_t bytesPerLayer = std::size_t{4} * SIZE * SIZE;
    return bytesPerLayer * (annexes_.size() + (array_ ? ARRAY_LAYERS : 0));
}

}  // namespace ravel
