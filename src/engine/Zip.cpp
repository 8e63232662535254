/*
 * Reads a whole zip archive into memory, walks through the directory at its end and unpacks the
 * files with zlib. They are written only when all of them have been unpacked and checked, so a
 * damaged archive changes nothing in the folder. Reads out of range and wrong checksums throw, and
 * `unzip` turns both into a message.
 */
#include "engine/Zip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/Files.h"

namespace ravel {
namespace {

/// All is unpacked in memory first, and a few bytes of archive can claim any size.
constexpr std::size_t MAX_UNPACKED = 256 << 20;
constexpr std::size_t STORED = 0;

// Reading beyond the end throws, like everything else that is wrong with an archive.
std::size_t numberAt(std::string_view bytes, std::size_t place, int length) {
    // The lowest byte comes first: the bytes 34 12 (hexadecimal) give 0x1234.
    std::size_t number = 0;
    while (length-- > 0) number = number << 8 | static_cast<std::uint8_t>(bytes.at(place + length));
    return number;
}

std::string inflated(std::string_view packed, std::size_t size) {
    std::string content(size, '\0');
    z_stream stream{};
    stream.next_in = reinterpret_cast<const Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(content.data());
    // The output can't grow beyond `size`, and data that ends early leaves zeros at the end. The
    // negative window size below tells zlib to expect raw data without a header.
    stream.avail_out = static_cast<uInt>(size);
    // Whatever goes wrong here shows in the checksum.
    if (inflateInit2(&stream, -MAX_WBITS) == Z_OK) inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    return content;
}

bool staysInside(const std::string& name) {
    const std::filesystem::path path(name);
    return !name.empty() && path.is_relative() && name.find('\0') == std::string::npos &&
           std::ranges::none_of(path, [](const auto& step) { return step == ".."; });
}

/// The file that an entry of the archive's directory describes.
std::string contentOf(std::string_view zip, std::string_view entry) {
    const std::string_view header = zip.substr(numberAt(entry, 42, 4));
    // The content follows 30 fixed bytes, a name and an extra field, whose lengths can differ from
    // those in the directory. A name of 5 bytes and no extra field put it at 35.
    const std::string_view packed = header.substr(
        30 + numberAt(header, 26, 2) + numberAt(header, 28, 2), numberAt(entry, 20, 4));
    const std::size_t size = numberAt(entry, 24, 4);
    std::string content = numberAt(entry, 10, 2) == STORED ? std::string(packed.substr(0, size))
                                                           : inflated(packed, size);
    const auto* bytes = reinterpret_cast<const Bytef*>(content.data());
    if (crc32_z(0, bytes, content.size()) != numberAt(entry, 16, 4))
        throw std::out_of_range("checksum");
    return content;
}

std::map<std::string, std::string> filesIn(std::string_view zip) {
    // Searched from the back, as the directory's end record is near the end of the archive. If it
    // is missing, `substr` throws for npos.
    const std::string_view end = zip.substr(zip.rfind("PK\5\6"));
    std::string_view entry = zip.substr(numberAt(end, 16, 4));
    std::map<std::string, std::string> files;
    std::size_t unpacked = 0;
    for (std::size_t left = numberAt(end, 10, 2); left > 0; --left) {
        const std::string name(entry.substr(46, numberAt(entry, 28, 2)));
        if (!staysInside(name)) throw std::runtime_error("has a file outside its folder");
        // Counts the claimed size before any memory is taken for it.
        unpacked += numberAt(entry, 24, 4);
        if (unpacked > MAX_UNPACKED) throw std::runtime_error("is too large");
        if (!name.ends_with('/')) files[name] = contentOf(zip, entry);
        // An entry has 46 fixed bytes, then name, extra field and comment: with only a name of 5
        // bytes, the next one begins 51 bytes later.
        entry = entry.substr(46 + name.size() + numberAt(entry, 30, 2) + numberAt(entry, 32, 2));
    }
    return files;
}

}  // namespace

std::optional<std::string> unzip(const std::string& archive, const std::string& folder) {
    const std::optional<std::string> zip = readFile(archive);
    if (!zip) return archive + " can't be read";
    try {
        for (const auto& [name, content] : filesIn(*zip)) {
            const std::string path = std::filesystem::path(folder) / name;
            if (const auto reason = writeFile(path, content)) return path + ": " + *reason;
        }
        return std::nullopt;
    } catch (const std::out_of_range&) {
        // Comes from `at` and `substr` as well as from the checksum. It is no runtime_error, so it
        // needs its own catch.
        return archive + " is damaged";
    } catch (const std::runtime_error& problem) {
        return archive + " " + problem.what();
    }
}

}  // namespace ravel
