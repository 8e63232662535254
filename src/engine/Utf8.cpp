/*
 * Lets HarfBuzz decode the text and pairs each code with the bytes it came from.
 */
#include "engine/Utf8.h"

#include <hb.h>

namespace ravel {

std::vector<Utf8Character> charactersOf(std::string_view utf8) {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_set_replacement_codepoint(buffer, REPLACEMENT);
    hb_buffer_add_utf8(buffer, utf8.data(), static_cast<int>(utf8.size()), 0, -1);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    std::vector<Utf8Character> characters(count);
    std::size_t end = utf8.size();
    // Only the start of each character is known, so it ends where the next one begins: in `aé` the
    // last one gets bytes 1 and 2.
    for (unsigned i = count; i-- > 0;) {
        const std::size_t start = infos[i].cluster;
        characters[i] = {infos[i].codepoint, utf8.substr(start, end - start)};
        end = start;
    }
    hb_buffer_destroy(buffer);
    return characters;
}

}  // namespace ravel
