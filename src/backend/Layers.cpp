#include "backend/Layers.h"

#include <algorithm>
#include <set>
#include <utility>

#include "backend/Framebuffer.h"

namespace ravel {
namespace {

using Place = Textures::Place;

constexpr int SIZE = Textures::LAYER_SIZE;
constexpr int GAP = 2;
constexpr int MOST_LAYERS = 256;  // what every driver has, and what a vertex can name
/// For what nobody can preload: new glyphs, a blurred photograph.
constexpr int SPARE_LAYERS = 1;
/// With more than these unused, the array is made anew: a battle has ended.
constexpr int MOST_IDLE_LAYERS = 3;

bool overlaps(const Place& a, const Place& b) {
    return a.layer == b.layer && a.x < b.x + b.width + GAP && b.x < a.x + a.width + GAP &&
           a.y < b.y + b.height + GAP && b.y < a.y + a.height + GAP;
}

/// In the first layer that has room, as high up and as far left as it goes.
Place findRoom(const std::vector<Place>& taken, int width, int height) {
    for (int layer = 0; layer < MOST_LAYERS; ++layer) {
        std::set<int> lefts{0};
        std::set<int> tops{0};
        for (const Place& place : taken) {
            if (place.layer != layer) continue;
            lefts.insert(place.x + place.width + GAP);
            tops.insert(place.y + place.height + GAP);
        }
        for (const int y : tops) {
            for (const int x : lefts) {
                const Place room{layer, x, y, width, height};
                const auto isInTheWay = [&](const Place& other) { return overlaps(room, other); };
                if (x + width <= SIZE && y + height <= SIZE &&
                    std::ranges::none_of(taken, isInTheWay))
                    return room;
            }
        }
    }
    throw std::runtime_error("There is no room for more pictures.");
}

/// New places for the same pages. The large ones choose first, and the small ones fill the gaps.
std::vector<Place> packed(std::vector<Place> places) {
    std::vector<Place*> bySize;
    bySize.reserve(places.size());
    for (Place& place : places) bySize.push_back(&place);
    std::ranges::stable_sort(bySize, std::greater(),
                             [](const Place* place) { return place->width * place->height; });
    std::vector<Place> taken;
    for (Place* place : bySize) {
        *place = taken.emplace_back(findRoom(taken, place->width, place->height));
    }
    return places;
}

int layersOf(const std::vector<Place>& places) {
    return places.empty() ? 0 : std::ranges::max(places, {}, &Place::layer).layer + 1;
}

/// 0 if there is no memory for it.
GLuint makeTexture(int layers) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, SIZE, SIZE, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindTexture(GL_TEXTURE_2D_ARRAY, 0);  // or the second context would keep it alive
    if (glGetError() != GL_OUT_OF_MEMORY) return texture;
    glDeleteTextures(1, &texture);
    return 0;
}

/// A picture at the edge of its page is blended with what lies beside it, and former pages have
/// left their pixels there. `layer` counts in the bound texture.
void clearAround(const Place& page, int layer) {
    const int left = std::max(0, page.x - 1), right = std::min(SIZE, page.x + page.width + 1);
    const int top = std::max(0, page.y - 1), low = std::min(SIZE, page.y + page.height + 1);
    const std::vector<std::uint32_t> nothing(SIZE);
    const auto clear = [&](int x, int y, int width, int height) {
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, layer, width, height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, nothing.data());
    };
    for (const int y : {top, low - 1}) clear(left, y, right - left, 1);
    for (const int x : {left, right - 1}) clear(x, top, 1, low - top);
}

}  // namespace

unsigned Layers::Store::textureOf(int layer) const {
    return layer < inArray ? array : annexes[layer - inArray];
}

int Layers::Store::bind(int layer) {
    while (layer >= count()) annexes.push_back(makeTexture(1));
    glBindTexture(GL_TEXTURE_2D_ARRAY, textureOf(layer));
    return layer < inArray ? layer : 0;
}

void Layers::Store::free() {
    glDeleteTextures(1, &array);
    glDeleteTextures(static_cast<GLsizei>(annexes.size()), annexes.data());
}

Layers::~Layers() { store_.free(); }

std::vector<Place> Layers::places() {
    std::erase_if(slots_, [](const Slot& slot) { return slot.place.expired(); });
    std::vector<Place> all;
    all.reserve(slots_.size());
    for (const Slot& slot : slots_) all.push_back(*slot.place.lock());
    return all;
}

std::shared_ptr<const Place> Layers::reserve(int width, int height) {
    auto place = std::make_shared<Place>(findRoom(places(), width, height));
    slots_.push_back({place});
    return place;
}

void Layers::upload(const Place& place, const std::uint8_t* pixels) {
    const std::vector<Place> all = places();
    const int layer = store_.bind(place.layer);
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (overlaps(place, all[i]) && !std::exchange(slots_[i].hasPixels, true))
            clearAround(all[i], layer);
    }
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.x, place.y, layer, place.width, place.height, 1,
                    GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

bool Layers::prepare() {
    if (order_.texture.valid()) {
        if (order_.texture.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return false;
        GLuint texture = order_.texture.get();
        if (texture == 0) texture = makeTexture(order_.layers);
        // Where two arrays don't fit into memory, the old one stays and gets annexes.
        if (order_.isArray && texture != 0) moveInto(texture, order_.layers);
        if (!order_.isArray) store_.annexes.push_back(texture);
    }
    const std::vector<Place> all = places();
    if (std::exchange(isTidyingDue_, false) && !all.empty()) {
        const int needed = layersOf(packed(all)) + SPARE_LAYERS;
        const bool fits = std::max(needed, layersOf(all)) <= store_.inArray;
        if (!fits || store_.count() - needed > MOST_IDLE_LAYERS) {
            order(needed, true);
            return false;
        }
    }
    if (layersOf(all) <= store_.count()) return true;
    order(1, false);
    return false;
}

void Layers::order(int layers, bool isArray) {
    order_ = {second_.start([layers] { return makeTexture(layers); }), layers, isArray};
}

void Layers::moveInto(unsigned array, int layers) {
    Store former = std::exchange(store_, {.array = array, .inArray = layers, .annexes = {}});
    const std::vector<Place> goals = packed(places());
    const Framebuffer source;
    for (std::size_t i = 0; i < goals.size(); ++i) {
        const Place& to = goals[i];
        const Place from = std::exchange(*slots_[i].place.lock(), to);
        if (!slots_[i].hasPixels) continue;
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0,
                                  former.textureOf(from.layer), 0, former.bind(from.layer));
        const int layer = store_.bind(to.layer);
        clearAround(to, layer);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, to.x, to.y, layer, from.x, from.y, to.width,
                            to.height);
    }
    former.free();
}

std::size_t Layers::bytes() const { return std::size_t{4} * SIZE * SIZE * store_.count(); }

}  // namespace ravel
