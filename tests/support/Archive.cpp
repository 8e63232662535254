/*
 * Builds a zip archive in memory with libzip and returns its bytes, so that no file is written.
 */
#include "support/Archive.h"

#include <zip.h>

#include <stdexcept>

namespace ravel {

std::string archiveOf(const std::vector<Packed>& files) {
    zip_source_t* archive = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(archive);  // closing the archive would free it
    zip_t* zip = zip_open_from_source(archive, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content, mode] : files) {
        // The 0 leaves the content with the caller; libzip reads it when the archive is closed.
        zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
        const zip_int64_t index = zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_set_file_compression(zip, index, ZIP_CM_STORE, 0);
        // Unix modes belong in the upper 16 bits: 0100644 becomes 0x81A40000.
        zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, mode << 16);
    }
    if (zip_close(zip) != 0) throw std::runtime_error(zip_strerror(zip));
    zip_stat_t facts;
    zip_source_stat(archive, &facts);
    std::string bytes(facts.size, '\0');
    zip_source_open(archive);
    zip_source_read(archive, bytes.data(), bytes.size());
    zip_source_close(archive);
    zip_source_free(archive);
    return bytes;
}

}  // namespace ravel
