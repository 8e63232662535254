#include "backend/Renderer.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>

#include <stdexcept>

namespace ravel {
namespace {

constexpr int GAP = 2;
constexpr int MORE_LAYERS = 6;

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

constexpr const char* FRAGMENT_SHADER = R"(#version 300 es
precision highp float;
uniform lowp sampler2DArray pages;
in vec2 uv;
in vec4 color;
flat in vec3 look;
out vec4 pixel;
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

void describe(GLuint attribute, int count, GLenum type, bool isShare, std::size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(
        attribute, count, type, isShare, sizeof(Vertex),
        reinterpret_cast<const void*>(offset));  // NOLINT(performance-no-int-to-ptr)
}

}  // namespace

Renderer::Renderer() : program_(glCreateProgram()) {
    attachShader(program_, GL_VERTEX_SHADER, VERTEX_SHADER);
    attachShader(program_, GL_FRAGMENT_SHADER, FRAGMENT_SHADER);
    glLinkProgram(program_);
    GLint isLinked = 0;
    glGetProgramiv(program_, GL_LINK_STATUS, &isLinked);
    if (!isLinked)
        throw std::runtime_error("The graphics driver does not accept the game's shaders.");
    glUseProgram(program_);

    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    describe(0, 2, GL_FLOAT, false, offsetof(Vertex, place));
    describe(1, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, u));
    describe(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, ink.color));
    describe(3, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, ink.layer));
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

Renderer::~Renderer() {
    glDeleteTextures(1, &texture_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
    glDeleteProgram(program_);
}

// Pages are at most a layer wide or half of one, so they stack in one or two columns.
std::optional<Textures::Place> Renderer::findRoom(int width, int height) const {
    std::vector<int> tops{0};
    for (const Place& place : taken_) tops.push_back(place.y + place.height + GAP);
    std::ranges::sort(tops);
    for (int layer = 0; layer < layerCount_; ++layer) {
        for (const int y : tops) {
            for (const int x : {0, LAYER_SIZE / 2}) {
                const Place room{layer, x, y, width, height};
                if (x + width <= LAYER_SIZE && y + height <= LAYER_SIZE &&
                    std::ranges::none_of(
                        taken_, [&](const Place& other) { return overlaps(room, other); })) {
                    return room;
                }
            }
        }
    }
    return std::nullopt;
}

Textures::Place Renderer::reserve(int width, int height) {
    if (!findRoom(width, height)) addLayers();
    return taken_.emplace_back(findRoom(width, height).value());
}

void Renderer::release(const Place& place) {
    std::erase_if(taken_, [&](const Place& other) { return overlaps(place, other); });
}

void Renderer::addLayers() {
    GLuint larger = 0;
    glGenTextures(1, &larger);
    glBindTexture(GL_TEXTURE_2D_ARRAY, larger);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, LAYER_SIZE, LAYER_SIZE,
                   layerCount_ + MORE_LAYERS);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    GLuint source = 0;
    glGenFramebuffers(1, &source);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    for (const Place& p : taken_) {
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture_, 0, p.layer);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, p.x, p.y, p.layer, p.x, p.y, p.width, p.height);
    }
    glDeleteFramebuffers(1, &source);
    glDeleteTextures(1, &texture_);
    texture_ = larger;
    layerCount_ += MORE_LAYERS;
}

void Renderer::upload(const Place& place, const std::uint8_t* pixels) {
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.x, place.y, place.layer, place.width,
                    place.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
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

void Renderer::draw(const DrawList& list, const Rect& visible, int width, int height) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    const int shown = std::min(height, roundHalfUp(visible.height() * list.pixelScale));
    glViewport(0, (height - shown) / 2, width, shown);
    const Vec2 scale{2 / visible.width(), -2 / visible.height()};
    glUniform4f(glGetUniformLocation(program_, "view"), scale.x, scale.y,
                -visible.centre().x * scale.x, -visible.centre().y * scale.y);

    const std::vector<Vertex>& vertices = list.vertices();
    provideIndices(vertices.size() / 4);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                 vertices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(vertices.size() / 4 * 6), GL_UNSIGNED_INT,
                   nullptr);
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
