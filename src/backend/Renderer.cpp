#include "backend/Renderer.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>

#include <set>
#include <stdexcept>
#include <utility>

namespace ravel {
namespace {

constexpr int GAP = 2;
constexpr int MOST_LAYERS = 256;  // what every driver has, and what a vertex can name
/// With more than these unused, the texture is made anew: a battle has ended.
constexpr int MOST_IDLE_LAYERS = 3;

constexpr const char* VERTEX_SHADER = R"(#version 300 es
uniform vec4 view;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 ink;
layout(location = 3) in vec4 more;
out vec2 uv;
out vec4 color;
flat out vec3 look;
void main() {
    gl_Position = vec4(place * view.xy + view.zw, 0.0, 1.0);
    uv = texel / 65536.0;
    color = vec4(ink.rgb * (more.w / 32.0), ink.a);
    look = vec3(more.x, more.y / 64.0, (more.z - 128.0) / 127.0);
})";

constexpr const char* FRAGMENT_HEAD = R"(#version 300 es
precision highp float;
uniform lowp sampler2DArray pages;
in vec2 uv;
in vec4 color;
flat in vec3 look;
out vec4 pixel;
)";

constexpr const char* FLAT = "void main() { pixel = vec4(color.rgb + look.z, color.a); }";
constexpr const char* PLAIN = "void main() { pixel = texture(pages, vec3(uv, look.x)) * color; }";
constexpr const char* WITH_EFFECTS = R"(
void main() {
    vec4 own = texture(pages, vec3(uv, look.x));
    vec3 grey = vec3(dot(own.rgb, vec3(0.299, 0.587, 0.114)));
    pixel = vec4(mix(grey, own.rgb, look.y) * color.rgb + look.z * own.a, own.a * color.a);
})";

void attachShader(GLuint program, GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);
}

bool overlaps(const Textures::Place& a, const Textures::Place& b) {
    return a.layer == b.layer && a.x < b.x + b.width + GAP && b.x < a.x + a.width + GAP &&
           a.y < b.y + b.height + GAP && b.y < a.y + a.height + GAP;
}

/// It is left bound.
GLuint makeTexture(int layers) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Textures::LAYER_SIZE, Textures::LAYER_SIZE,
                   layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

const void* inBuffer(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);  // NOLINT(performance-no-int-to-ptr)
}

/// Is drawn into and read from in place of the window for as long as it lives.
class Framebuffer {
public:
    Framebuffer() {
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former_);
        glGenFramebuffers(1, &id_);
        glBindFramebuffer(GL_FRAMEBUFFER, id_);
    }
    Framebuffer(const Framebuffer&) = delete;
    Framebuffer& operator=(const Framebuffer&) = delete;
    ~Framebuffer() {
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(former_));
        glDeleteFramebuffers(1, &id_);
    }

private:
    GLuint id_ = 0;
    GLint former_ = 0;
};

void describe(GLuint attribute, int count, GLenum type, bool isShare, std::size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, type, isShare, sizeof(Vertex), inBuffer(offset));
}

}  // namespace

Renderer::Program Renderer::link(const char* body) {
    const GLuint program = glCreateProgram();
    attachShader(program, GL_VERTEX_SHADER, VERTEX_SHADER);
    attachShader(program, GL_FRAGMENT_SHADER, (std::string(FRAGMENT_HEAD) + body).c_str());
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (!isLinked)
        throw std::runtime_error("The graphics driver does not accept the game's shaders.");
    return {program, glGetUniformLocation(program, "view")};
}

Renderer::Renderer() : flat_(link(FLAT)), plain_(link(PLAIN)), withEffects_(link(WITH_EFFECTS)) {
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    describe(0, 2, GL_FLOAT, false, offsetof(Vertex, place));
    describe(1, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, u));
    describe(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, ink.color));
    describe(3, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, ink.layer));
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

Renderer::~Renderer() {
    glDeleteTextures(1, &texture_);
    glDeleteTextures(static_cast<GLsizei>(annexes_.size()), annexes_.data());
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
    for (const Program& program : {flat_, plain_, withEffects_}) glDeleteProgram(program.id);
}

// As high up and as far left as it goes, against an edge of the layer or of another page.
std::optional<Textures::Place> Renderer::findRoom(int layer, int width, int height) const {
    std::vector<Place> others;
    std::set<int> lefts{0};
    std::set<int> tops{0};
    for (const Place& place : taken_) {
        if (place.layer != layer) continue;
        others.push_back(place);
        lefts.insert(place.x + place.width + GAP);
        tops.insert(place.y + place.height + GAP);
    }
    for (const int y : tops) {
        for (const int x : lefts) {
            const Place room{layer, x, y, width, height};
            if (x + width <= LAYER_SIZE && y + height <= LAYER_SIZE &&
                std::ranges::none_of(others,
                                     [&](const Place& other) { return overlaps(room, other); })) {
                return room;
            }
        }
    }
    return std::nullopt;
}

Textures::Place Renderer::reserve(int width, int height) {
    for (int layer = 0; layer < MOST_LAYERS; ++layer) {
        if (const auto room = findRoom(layer, width, height)) return taken_.emplace_back(*room);
    }
    throw std::runtime_error("There is no room for more pictures.");
}

void Renderer::release(const Place& place) {
    std::erase_if(taken_, [&](const Place& other) { return overlaps(place, other); });
}

unsigned Renderer::textureOf(int layer) const {
    return layer < layerCount_ ? texture_ : annexes_[layer - layerCount_];
}

void Renderer::tidyIfAllowed() {
    if (!std::exchange(mayTidy_, false) || taken_.empty()) return;
    const int needed = std::ranges::max(taken_, {}, &Place::layer).layer + 1;
    if (needed > layerCount_ || layerCount_ - needed > MOST_IDLE_LAYERS) {
        const GLuint larger = makeTexture(needed);
        const Framebuffer source;
        for (const Place& p : taken_) {
            if (p.layer >= layerCount_ + std::ssize(annexes_)) continue;
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, textureOf(p.layer),
                                      0, p.layer < layerCount_ ? p.layer : 0);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, p.x, p.y, p.layer, p.x, p.y, p.width,
                                p.height);
        }
        glDeleteTextures(1, &texture_);
        texture_ = larger;
        layerCount_ = needed;
    }
    glDeleteTextures(static_cast<GLsizei>(annexes_.size()), annexes_.data());
    annexes_.clear();
}

void Renderer::upload(const Place& place, const std::uint8_t* pixels) {
    tidyIfAllowed();
    while (place.layer >= layerCount_ + std::ssize(annexes_)) annexes_.push_back(makeTexture(1));
    glBindTexture(GL_TEXTURE_2D_ARRAY, textureOf(place.layer));
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.x, place.y,
                    place.layer < layerCount_ ? place.layer : 0, place.width, place.height, 1,
                    GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

Bitmap Renderer::decode(const std::string& path) const {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    const Surface file(IMG_Load(path.c_str()), SDL_FreeSurface);
    const Surface image(
        file ? SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
        SDL_FreeSurface);
    if (!image) throw std::runtime_error(SDL_GetError());
    const auto* first = static_cast<const std::uint8_t*>(image->pixels);
    Bitmap bitmap{image->w, image->h, {first, first + std::ptrdiff_t{4} * image->w * image->h}};
    if (path.ends_with(".jpg")) return bitmap;
    for (std::size_t i = 0; i < bitmap.pixels.size(); ++i) {
        if (i % 4 != 3)
            bitmap.pixels[i] =
                static_cast<std::uint8_t>(bitmap.pixels[i] * bitmap.pixels[i | 3] / 255);
    }
    return bitmap;
}

void Renderer::provideIndices(std::size_t quads) {
    if (quads <= indexedQuads_) return;
    indexedQuads_ = 2 * quads;
    std::vector<GLuint> indices;
    for (GLuint first = 0; first < 4 * indexedQuads_; first += 4) {
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ssize(indices) * 4, indices.data(), GL_STATIC_DRAW);
}

// In an annex any number of a layer means its only one, so the vertices can stay as they are.
void Renderer::drawQuads(const DrawList& list, std::size_t first, std::size_t end) {
    const auto textureAt = [&](std::size_t quad) {
        return textureOf(list.vertices()[4 * quad].ink.layer);
    };
    while (first < end) {
        std::size_t next = annexes_.empty() ? end : first + 1;
        while (next < end && textureAt(next) == textureAt(first)) ++next;
        glBindTexture(GL_TEXTURE_2D_ARRAY, textureAt(first));
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(6 * (next - first)), GL_UNSIGNED_INT,
                       inBuffer(6 * first * sizeof(GLuint)));
        ++callCount_;
        first = next;
    }
}

void Renderer::drawBatches(const DrawList& list) {
    tidyIfAllowed();
    callCount_ = 0;
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    const std::vector<Vertex>& vertices = list.vertices();
    provideIndices(vertices.size() / 4);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                 vertices.data(), GL_STREAM_DRAW);

    const Vec2 scale{2 / list.visible.width(), -2 / list.visible.height()};
    const Vec2 centre = list.visible.centre();
    std::size_t done = 0;
    for (const DrawList::Batch& batch : list.batches()) {
        const Program& program = batch.isFlat ? flat_ : batch.hasEffects ? withEffects_ : plain_;
        glUseProgram(program.id);
        glUniform4f(program.view, scale.x, scale.y, -centre.x * scale.x, -centre.y * scale.y);
        batch.isOpaque ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
        drawQuads(list, done, done + batch.quads);
        done += batch.quads;
    }
}

void Renderer::draw(const DrawList& list, int width, int height) {
    const int wide = std::min(width, roundHalfUp(list.visible.width() * list.pixelScale));
    const int high = std::min(height, roundHalfUp(list.visible.height() * list.pixelScale));
    glViewport((width - wide) / 2, (height - high) / 2, wide, high);
    drawBatches(list);
}

Bitmap Renderer::photograph(const DrawList& list, int width, int height) {
    GLuint film = 0;
    glGenRenderbuffers(1, &film);
    glBindRenderbuffer(GL_RENDERBUFFER, film);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    const Framebuffer target;
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, film);
    glViewport(0, 0, width, height);
    drawBatches(list);
    Bitmap photo = read(width, height);
    glDeleteRenderbuffers(1, &film);
    return photo;
}

std::size_t Renderer::bytes() const {
    return std::size_t{4} * LAYER_SIZE * LAYER_SIZE * (layerCount_ + annexes_.size());
}

Bitmap Renderer::read(int width, int height) {
    const std::ptrdiff_t row = std::ptrdiff_t{4} * width;
    Bitmap bitmap{width, height, std::vector<std::uint8_t>(row * height)};
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    const auto first = bitmap.pixels.begin();
    for (int y = 0; y < height / 2; ++y) {  // GL counts rows from below
        std::swap_ranges(first + y * row, first + (y + 1) * row, first + (height - 1 - y) * row);
    }
    return bitmap;
}

}  // namespace ravel
