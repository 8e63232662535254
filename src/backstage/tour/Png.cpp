#include "backstage/tour/Png.h"

#include <zlib.h>

#include <fstream>

namespace ravel {
namespace {

const Bytef* bytesOf(const std::string& text) {
    return reinterpret_cast<const Bytef*>(text.data());
}

std::string bigEndian(std::size_t value) {
    std::string bytes;
    for (const int shift : {24, 16, 8, 0}) bytes += static_cast<char>(value >> shift);
    return bytes;
}

std::string chunk(const std::string& type, const std::string& content) {
    const std::string body = type + content;
    return bigEndian(content.size()) + body + bigEndian(crc32(0, bytesOf(body), body.size()));
}

/// Replaces each pixel by its difference from the one to its left, which compresses better.
std::string differencesOfPixels(const Bitmap& bitmap) {
    constexpr char DIFFERENCES = 1;
    std::string rows;
    rows.reserve((std::size_t{3} * bitmap.width + 1) * bitmap.height);
    const std::uint8_t* pixel = bitmap.pixels.data();
    for (int y = 0; y < bitmap.height; ++y) {
        rows += DIFFERENCES;
        std::array<std::uint8_t, 3> before{};
        for (int x = 0; x < bitmap.width; ++x, pixel += 4) {
            for (std::size_t i = 0; i < before.size(); ++i) {
                rows += static_cast<char>(pixel[i] - before[i]);
                before[i] = pixel[i];
            }
        }
    }
    return rows;
}

/// Finds only runs of equal bytes. That is fast, and finds most repetitions in these differences.
std::string compress(const std::string& content) {
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, MAX_WBITS, MAX_MEM_LEVEL, Z_RLE);
    std::string result(deflateBound(&stream, content.size()), '\0');
    stream.next_in = const_cast<Bytef*>(bytesOf(content));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

}  // namespace

void writePng(const std::string& path, const Bitmap& bitmap) {
    const std::string eightBitsOfColour{8, 2, 0, 0, 0};
    std::ofstream file(path, std::ios::binary);
    file << "\x89PNG\r\n\x1a\n"
         << chunk("IHDR", bigEndian(bitmap.width) + bigEndian(bitmap.height) + eightBitsOfColour)
         << chunk("IDAT", compress(differencesOfPixels(bitmap))) << chunk("IEND", "");
    if (!file.flush()) throw std::runtime_error(path + " can't be written");
}

}  // namespace ravel
