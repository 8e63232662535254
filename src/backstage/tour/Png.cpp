#include "backstage/tour/Png.h"

#include <png.h>
#include <zlib.h>

#include <fstream>

namespace ravel {

void writePng(const std::string& path, const Bitmap& bitmap) {
    std::string content;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const auto append = [](png_structp writer, png_bytep bytes, std::size_t size) {
        static_cast<std::string*>(png_get_io_ptr(writer))
            ->append(reinterpret_cast<const char*>(bytes), size);
    };
    png_set_write_fn(png, &content, append, nullptr);
    png_set_IHDR(png, info, bitmap.width, bitmap.height, 8, PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    // Each pixel is stored as its difference from the pixel to its left, and only runs of equal
    // bytes are compressed. This is fast, and still works well, because most repetitions in the
    // differences are such runs.
    png_set_filter(png, PNG_FILTER_TYPE_DEFAULT, PNG_FILTER_SUB);
    png_set_compression_level(png, Z_BEST_SPEED);
    png_set_compression_strategy(png, Z_RLE);
    png_write_info(png, info);
    png_set_filler(png, 0, PNG_FILLER_AFTER);  // leaves out the transparency
    for (int y = 0; y < bitmap.height; ++y)
        png_write_row(png, &bitmap.pixels[std::size_t{4} * bitmap.width * y]);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    std::ofstream file(path, std::ios::binary);
    if (!(file << content).flush()) throw std::runtime_error(path + " can't be written");
}

}  // namespace ravel
