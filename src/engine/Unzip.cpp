#include "engine/Unzip.h"

#include <zlib.h>

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "engine/Files.h"

namespace ravel {
namespace fs = std::filesystem;
namespace {

constexpr std::size_t MAX_ARCHIVE = 256 << 20;
constexpr std::uint64_t MAX_CONTENT = 512 << 20;
constexpr int MAX_COMMENT = 0xFFFF;

constexpr std::uint32_t FILE_MARK = 0x04034b50, ENTRY_MARK = 0x02014b50, END_MARK = 0x06054b50;
constexpr std::size_t FILE_SIZE = 30, ENTRY_SIZE = 46, END_SIZE = 22;

struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Reads little-endian numbers.
class Bytes {
public:
    explicit Bytes(std::string_view bytes) : bytes_(bytes) {}

    std::string_view part(std::size_t from, std::size_t size) const {
        if (from > bytes_.size() || size > bytes_.size() - from) throw Fault("it is cut off");
        return bytes_.substr(from, size);
    }
    std::uint32_t number(std::size_t at, int size) const {
        std::uint32_t number = 0;
        for (const char byte : part(at, size))
            number = number >> 8 | std::uint32_t{std::uint8_t(byte)} << 24;
        return number >> (8 * (4 - size));
    }
    std::uint32_t word(std::size_t at) const { return number(at, 4); }
    std::uint32_t half(std::size_t at) const { return number(at, 2); }
    std::size_t size() const { return bytes_.size(); }

private:
    std::string_view bytes_;
};

struct Entry {
    std::string name;
    std::uint32_t method, sum, packed, size, offset;
};

/// True if the path can't leave its folder on any operating system.
bool isSafe(const std::string& name) {
    if (name.empty() || name.front() == '/' || name.find_first_of("\\:") != std::string::npos ||
        name.find('\0') != std::string::npos) {
        return false;
    }
    const fs::path path(name);
    return std::ranges::none_of(path,
                                [](const fs::path& step) { return step == ".." || step == "."; });
}

/// The directory of a zip file is at its end, followed by a comment of any length.
std::size_t findEnd(const Bytes& archive) {
    if (archive.size() < END_SIZE) throw Fault("it is no archive");
    const std::size_t last = archive.size() - END_SIZE;
    for (std::size_t back = 0; back <= std::min<std::size_t>(last, MAX_COMMENT); ++back) {
        if (archive.word(last - back) == END_MARK) return last - back;
    }
    throw Fault("it is no archive");
}

std::vector<Entry> readEntries(const Bytes& archive) {
    const std::size_t end = findEnd(archive);
    const std::uint32_t count = archive.half(end + 10);
    std::size_t at = archive.word(end + 16);
    std::vector<Entry> entries;
    std::uint64_t total = 0;
    for (std::uint32_t i = 0; i < count; ++i) {
        if (archive.word(at) != ENTRY_MARK) throw Fault("its list is broken");
        const std::uint32_t nameSize = archive.half(at + 28);
        const std::uint32_t extraSize = archive.half(at + 30);
        const std::uint32_t commentSize = archive.half(at + 32);
        Entry entry{std::string(archive.part(at + ENTRY_SIZE, nameSize)),
                    archive.half(at + 10),
                    archive.word(at + 16),
                    archive.word(at + 20),
                    archive.word(at + 24),
                    archive.word(at + 42)};
        constexpr std::uint32_t KIND = 0170000, LINK = 0120000;
        const bool isLink = (archive.word(at + 38) >> 16 & KIND) == LINK;
        const bool isCiphered = (archive.half(at + 8) & 1) != 0;
        if (!isSafe(entry.name) || isLink) throw Fault("it leads out of its folder: " + entry.name);
        if (isCiphered || (entry.method != 0 && entry.method != Z_DEFLATED))
            throw Fault("it is packed in a way that we don't know");
        total += entry.size;
        if (total > MAX_CONTENT) throw Fault("it is too large");
        at += ENTRY_SIZE + nameSize + extraSize + commentSize;
        if (entry.name.back() != '/') entries.push_back(std::move(entry));
    }
    return entries;
}

std::string inflated(std::string_view packed, std::size_t size) {
    std::string content(size, '\0');
    z_stream stream{};
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) throw Fault("there is no memory for it");
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(content.data());
    stream.avail_out = static_cast<uInt>(size);
    const int result = inflate(&stream, Z_FINISH);
    const bool isWhole = result == Z_STREAM_END && stream.total_out == size;
    inflateEnd(&stream);
    if (!isWhole) throw Fault("its content is broken");
    return content;
}

std::string contentOf(const Bytes& archive, const Entry& entry) {
    if (archive.word(entry.offset) != FILE_MARK) throw Fault("its list is broken");
    const std::uint32_t nameSize = archive.half(entry.offset + 26);
    const std::uint32_t extraSize = archive.half(entry.offset + 28);
    const std::size_t start = entry.offset + FILE_SIZE + nameSize + extraSize;
    const std::string_view packed = archive.part(start, entry.packed);
    std::string content = entry.method == 0 ? std::string(packed) : inflated(packed, entry.size);
    const auto sum =
        crc32(0, reinterpret_cast<const Bytef*>(content.data()), static_cast<uInt>(content.size()));
    if (content.size() != entry.size || sum != entry.sum) throw Fault("its content is broken");
    return content;
}

void write(const std::string& path, std::string_view content) {
    if (const Failure failure = writeFile(path, content)) throw Fault(path + ": " + *failure);
}

}  // namespace

Failure unzip(const std::string& archive, const std::string& folder) {
    // Files are extracted to a second folder first, so that a broken archive leaves no partial
    // content.
    const std::string draft = folder + std::string(DRAFT);
    try {
        std::error_code problem;
        if (fs::file_size(archive, problem) > MAX_ARCHIVE || problem)
            throw Fault("it is not there, or too large");
        const std::optional<std::string> bytes = readFile(archive);
        if (!bytes) throw Fault("it can't be read");
        const Bytes packed(*bytes);
        const std::vector<Entry> entries = readEntries(packed);
        deleteFile(draft);
        for (const Entry& entry : entries) {
            const std::string place = draft + "/" + entry.name;
            if (fileExists(place)) throw Fault("it names a file twice: " + entry.name);
            write(place, contentOf(packed, entry));
        }
        for (const Entry& entry : entries) {
            const std::string place = folder + "/" + entry.name;
            fs::create_directories(fs::path(place).parent_path(), problem);
            if (!renameFile(draft + "/" + entry.name, place)) throw Fault("it can't be written");
        }
        deleteFile(draft);
        return std::nullopt;
    } catch (const std::exception& problem) {
        deleteFile(draft);
        return archive + ": " + problem.what();
    }
}

}  // namespace ravel
