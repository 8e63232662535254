/*
 * Uploads all vertices of a DrawList at once and draws its batches in order, each with one of
 * three programs that share a vertex shader. `draw` puts the picture on the screen and first waits
 * for the frame before; `photograph` draws into a renderbuffer and reads it back. Colours are
 * multiplied by their alpha beforehand: `decode` prepares pictures that way, and the blend
 * function expects it. The constructor leaves both buffers bound, and the later uploads and draw
 * calls depend on that.
 */
#include "backend/Renderer.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>

#include <stdexcept>

#include "backend/Framebuffer.h"

namespace ravel {
namespace {

// `more` contains the layer, saturation, brightness and gain of an Ink. `look` contains the first
// three, converted for the fragment shaders.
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

// `link` puts this in front of each of the three bodies below, since the version must be the first
// thing in a shader.
constexpr const char* FRAGMENT_HEAD = R"(#version 300 es
precision highp float;
uniform lowp sampler2DArray pages;
in vec2 uv;
in vec4 color;
flat in vec3 look;
out vec4 pixel;
)";

// Needs no texture, so brightness is added without regard to any alpha of a picture.
constexpr const char* FLAT = "void main() { pixel = vec4(color.rgb + look.z, color.a); }";
// Ignores look.y and look.z, so it is right only for quads with saturation 64 and brightness 128,
// which change nothing.
constexpr const char* PLAIN = "void main() { pixel = texture(pages, vec3(uv, look.x)) * color; }";
// Saturation 64 makes look.y 1 and keeps the picture's colours, while 0 makes them grey.
// Brightness 128 makes look.z 0. Brightness is multiplied by the picture's alpha, because
// otherwise its transparent parts would light up.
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
    // This only marks the shader; GL keeps it as long as it is attached to the program.
    glDeleteShader(shader);
}

// While a buffer is bound, GL takes its pointer arguments as byte offsets into that buffer.
const void* inBuffer(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);  // NOLINT(performance-no-int-to-ptr)
}

// GL notes the buffer that is bound to GL_ARRAY_BUFFER at this moment, so vertices_ must be bound
// before. A normalized byte arrives in the shader as 0 to 1, any other number as it is.
void describe(GLuint attribute, int count, GLenum type, bool isNormalized, std::size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, type, isNormalized, sizeof(Vertex), inBuffer(offset));
}

/// Waits for a second at most, since the driver may have failed.
void waitFor(GLsync work) {
    // There is no fence before the first frame.
    if (!work) return;
    // The flag sends the fence to the GPU; without it, the wait might be for work that was never
    // handed over. The time is in nanoseconds.
    glClientWaitSync(work, GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
    glDeleteSync(work);
}

}  // namespace

Renderer::Program Renderer::link(const char* body) {
    const GLuint program = glCreateProgram();
    attachShader(program, GL_VERTEX_SHADER, VERTEX_SHADER);
    attachShader(program, GL_FRAGMENT_SHADER, (std::string(FRAGMENT_HEAD) + body).c_str());
    glLinkProgram(program);
    GLint isLinked = 0;
    // Linking also fails if a shader didn't compile, so this one check covers both steps.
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
    describe(0, 2, GL_FLOAT, false, offsetof(Vertex, position));
    // Not normalized, because the shader divides by 65536 itself: 32768 becomes exactly 0.5, which
    // a division by 65535 would miss.
    describe(1, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, u));
    describe(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, ink.color));
    // Reads four bytes in a row, so layer, saturation, brightness and gain must stay next to each
    // other in this order.
    describe(3, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, ink.layer));
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

Renderer::~Renderer() {
    // GL ignores a null fence, so this also works if nothing was ever drawn.
    glDeleteSync(static_cast<GLsync>(lastFrameFence_));
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
    for (const Program& program : {flat_, plain_, withEffects_}) glDeleteProgram(program.id);
}

Bitmap Renderer::decode(const std::string& path) const {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface file(IMG_Load(path.c_str()), SDL_FreeSurface);
    // Gives the bytes in the order red, green, blue, alpha for any file format. If loading failed,
    // the result is null as well, so one check below is enough for both steps.
    const Surface image(
        file ? SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
        SDL_FreeSurface);
    file.reset();
    if (!image) throw std::runtime_error(SDL_GetError());
    const auto* first = static_cast<const std::uint8_t*>(image->pixels);
    // Copies all rows in one piece. That works because SDL2 pads rows to multiples of four bytes,
    // and four bytes a pixel never need padding.
    Bitmap bitmap{image->w, image->h, {first, first + std::ptrdiff_t{4} * image->w * image->h}};
    // JPEG has no alpha, so the multiplication would change nothing.
    if (path.ends_with(".jpg")) return bitmap;
    for (std::size_t pixel = 0; pixel < bitmap.pixels.size(); pixel += 4) {
        // For example, a red of 200 with alpha 128 becomes 200 * 128 / 255 = 100.
        const int alpha = bitmap.pixels[pixel + 3];
        for (std::size_t i = pixel; i < pixel + 3; ++i)
            bitmap.pixels[i] = static_cast<std::uint8_t>(bitmap.pixels[i] * alpha / 255);
    }
    return bitmap;
}

// The indices follow the same pattern for every list, so they are uploaded again only when a list
// is longer than any before. Room for twice as many makes that rare: 100 quads provide for 200.
void Renderer::provideIndices(std::size_t quads) {
    if (quads <= indexedQuads_) return;
    indexedQuads_ = 2 * quads;
    std::vector<GLuint> indices;
    for (GLuint first = 0; first < 4 * indexedQuads_; first += 4) {
        // Two triangles for each quad; the second quad gets 4, 5, 6 and 4, 6, 7.
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ssize(indices) * 4, indices.data(), GL_STATIC_DRAW);
}

// Splits the range wherever the texture changes, since a draw call can use only one. The layer of
// a quad's first vertex counts for the whole quad.
void Renderer::drawQuads(const DrawList& list, std::size_t first, std::size_t end) {
    constexpr std::size_t INDICES_A_QUAD = 6;
    const auto textureAt = [&](std::size_t quad) {
        return layers_.textureOf(list.vertices()[4 * quad].ink.layer);
    };
    while (first < end) {
        const unsigned texture = textureAt(first);
        // Without annexes the whole range goes into one call, and no further quad is looked up.
        std::size_t endOfTexture = layers_.hasAnnexes() ? first + 1 : end;
        while (endOfTexture < end && textureAt(endOfTexture) == texture) ++endOfTexture;
        glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
        const std::size_t indexCount = INDICES_A_QUAD * (endOfTexture - first);
        // The offset is in bytes: quad 10 begins at index 60, which is byte 240.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT,
                       inBuffer(INDICES_A_QUAD * first * sizeof(GLuint)));
        ++callCount_;
        first = endOfTexture;
    }
}

const Renderer::Program& Renderer::programFor(const DrawList::Batch& batch) const {
    // Must be asked first: a flat batch has no picture, and its shader adds the brightness by
    // itself.
    if (batch.isFlat) return flat_;
    return batch.hasEffects ? withEffects_ : plain_;
}

void Renderer::drawBatches(const DrawList& list) {
    callCount_ = 0;
    // Clearing isn't limited to the viewport, so the borders that `draw` leaves become black too.
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    const std::vector<Vertex>& vertices = list.vertices();
    provideIndices(vertices.size() / 4);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                 vertices.data(), GL_STREAM_DRAW);

    // Maps the visible area to GL's -1 to 1. If it reaches from 0 to 800, scale.x is 0.0025 and
    // the shift is -400 * 0.0025 = -1, so 0 becomes -1 and 800 becomes 1. The height is negative
    // because y grows downwards in the list but upwards in GL.
    const Vec2 scale{2 / list.visible.width(), -2 / list.visible.height()};
    const Vec2 centre = list.visible.centre();
    std::size_t quadsDone = 0;
    for (const DrawList::Batch& batch : list.batches()) {
        const Program& program = programFor(batch);
        glUseProgram(program.id);
        glUniform4f(program.view, scale.x, scale.y, -centre.x * scale.x, -centre.y * scale.y);
        if (batch.isOpaque) {
            glDisable(GL_BLEND);
        } else {
            glEnable(GL_BLEND);
        }
        drawQuads(list, quadsDone, quadsDone + batch.quads);
        // Batches store only their length, so each one begins where the one before ended.
        quadsDone += batch.quads;
    }
}

void Renderer::draw(const DrawList& list, int width, int height) {
    const int usedWidth = std::min(width, roundHalfUp(list.visible.width() * list.pixelScale));
    const int usedHeight = std::min(height, roundHalfUp(list.visible.height() * list.pixelScale));
    glViewport((width - usedWidth) / 2, (height - usedHeight) / 2, usedWidth, usedHeight);
    // If the driver is slower than the game, frames would pile up and use more and more memory.
    waitFor(static_cast<GLsync>(lastFrameFence_));
    drawBatches(list);
    lastFrameFence_ = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

Bitmap Renderer::photograph(const DrawList& list, int width, int height) {
    GLuint renderbuffer = 0;
    glGenRenderbuffers(1, &renderbuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, renderbuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    const Framebuffer target;
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, renderbuffer);
    // Unlike `draw`, this ignores `pixelScale`: the visible area is stretched over the whole
    // photo.
    glViewport(0, 0, width, height);
    drawBatches(list);
    Bitmap photo = read(width, height);
    glDeleteRenderbuffers(1, &renderbuffer);
    return photo;
}

Bitmap Renderer::read(int width, int height) {
    const std::ptrdiff_t row = std::ptrdiff_t{4} * width;
    Bitmap bitmap{width, height, std::vector<std::uint8_t>(row * height)};
    // Rows of four-byte pixels suit GL's usual alignment of four, so no gaps appear between them.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    const auto top = bitmap.pixels.begin();
    // With an odd height the middle row stays: of 5 rows, 0 and 4 change places, then 1 and 3.
    for (int y = 0; y < height / 2; ++y) {  // GL begins with the bottom row
        const int mirroredY = height - 1 - y;
        std::swap_ranges(top + y * row, top + (y + 1) * row, top + mirroredY * row);
    }
    return bitmap;
}

}  // namespace ravel
