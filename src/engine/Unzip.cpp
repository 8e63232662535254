/*
 * Unpacks a zip archive with libzip in three stages: it checks the list of entries, extracts the
 * files to a draft folder, and then moves them into place. The helpers throw a Fault when
 * something is wrong, and `unzip` turns it into the returned message after deleting the draft. No
 * file is moved before all have been extracted.
 */
#include "engine/Unzip.h"

#include <zip.h>

#include <cstdint>
#include <filesystem>
#include <stdexcept>

#include "engine/Files.h"

namespace ravel {
namespace fs = std::filesystem;
namespace {

constexpr std::size_t MAX_ARCHIVE = 256 << 20;
constexpr std::uint64_t MAX_CONTENT = 512 << 20;

struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct Entry {
    std::string name;
    zip_uint64_t index, size;
};

/// True if the path can't leave its folder on any operating system.
bool isSafe(const std::string& name) {
    // Windows gives backslashes and colons a meaning in paths, so they are refused on every
    // system.
    if (name.empty() || name.front() == '/' || name.find_first_of("\\:") != std::string::npos)
        return false;
    const fs::path path(name);
    // Whole steps are compared: `a/../b` is refused, `a..b` is not.
    return std::ranges::none_of(path,
                                [](const fs::path& step) { return step == ".." || step == "."; });
}

bool isLink(zip_t& archive, zip_uint64_t index) {
    // Archives from Unix keep the file mode in the upper 16 bits; a link has mode 0120777, for
    // example. Later entries could be written through a link into another folder.
    constexpr zip_uint32_t KIND = 0170000, LINK = 0120000;
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(&archive, index, 0, &system, &attributes);
    return (attributes >> 16 & KIND) == LINK;
}

std::vector<Entry> listFiles(zip_t& archive) {
    std::vector<Entry> files;
    std::uint64_t total = 0;
    for (zip_uint64_t i = 0; i < zip_uint64_t(zip_get_num_entries(&archive, 0)); ++i) {
        zip_stat_t facts;
        if (zip_stat_index(&archive, i, ZIP_FL_ENC_RAW, &facts) != 0)
            throw Fault("its list is broken");
        const std::string name = facts.name;
        if (!isSafe(name) || isLink(archive, i)) throw Fault("it leads out of its folder: " + name);
        // `total` never exceeds the limit, so the subtraction can't wrap around, as a sum of huge
        // sizes could.
        if (facts.size > MAX_CONTENT - total) throw Fault("it is too large");
        total += facts.size;
        // Folder entries are checked but not listed, so an archive with nothing but folders counts
        // as empty.
        if (name.back() != '/') files.push_back({name, i, facts.size});
    }
    return files;
}

std::string contentOf(zip_t& archive, const Entry& entry) {
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(
        zip_fopen_index(&archive, entry.index, 0), zip_fclose);
    std::string content(entry.size, '\0');
    char beyond;  // the library only compares the checksum when it is asked for more than there is
    // The second read gives 1 if there is more content than listed, and -1 if the checksum is
    // wrong.
    if (!file || zip_fread(file.get(), content.data(), entry.size) != zip_int64_t(entry.size) ||
        zip_fread(file.get(), &beyond, 1) != 0) {
        throw Fault("its content is broken: " + entry.name);
    }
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
        const std::unique_ptr<zip_t, decltype(&zip_discard)> zip(
            zip_open(archive.c_str(), ZIP_RDONLY, nullptr), zip_discard);
        if (!zip) throw Fault("it is no archive");
        const std::vector<Entry> files = listFiles(*zip);
        if (files.empty()) throw Fault("it is empty");
        // Leftovers of an earlier run would look like names that occur twice.
        deleteFile(draft);
        for (const Entry& file : files) {
            const std::string place = draft + "/" + file.name;
            if (fileExists(place)) throw Fault("it names a file twice: " + file.name);
            write(place, contentOf(*zip, file));
        }
        for (const Entry& file : files) {
            const std::string place = folder + "/" + file.name;
            // An error here needs no check of its own, as the move then fails.
            fs::create_directories(fs::path(place).parent_path(), problem);
            if (!renameFile(draft + "/" + file.name, place)) throw Fault("it can't be written");
        }
        deleteFile(draft);
        return std::nullopt;
    } catch (const std::exception& problem) {
        deleteFile(draft);
        return archive + ": " + problem.what();
    }
}

}  // namespace ravel
