// Archives as a server may send them, sound or not.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ravel {

/// CRC-32, as the format wants it.
inline std::uint32_t checksum(std::string_view content) {
    std::uint32_t sum = ~0U;
    for (const char byte : content) {
        sum ^= static_cast<std::uint8_t>(byte);
        for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    return ~sum;
}

inline std::string number(std::uint32_t value, int size) {
    std::string bytes;
    for (; size > 0; --size, value >>= 8) bytes += static_cast<char>(value & 0xFF);
    return bytes;
}

struct Packed {
    std::string name, content;
    std::uint32_t statedSize = 0;  ///< 0: the true one
    std::uint32_t mode = 0100644;
};

/// Of files that are stored as they are.
inline std::string archiveOf(const std::vector<Packed>& files) {
    std::string archive, list;
    for (const auto& [name, content, statedSize, mode] : files) {
        const auto length = static_cast<std::uint32_t>(content.size());
        const std::uint32_t sum = checksum(content);
        const std::string facts = number(0, 2) + number(0, 2) + number(0, 4) + number(sum, 4) +
                                  number(length, 4) + number(statedSize ? statedSize : length, 4) +
                                  number(static_cast<std::uint32_t>(name.size()), 2) + number(0, 2);
        list += number(0x02014b50, 4) + number(0x0314, 2) + number(20, 2) + facts + number(0, 2) +
                number(0, 2) + number(0, 2) + number(mode << 16, 4) +
                number(static_cast<std::uint32_t>(archive.size()), 4) + name;
        archive += number(0x04034b50, 4) + number(20, 2) + facts + name + content;
    }
    const auto count = static_cast<std::uint32_t>(files.size());
    const auto start = static_cast<std::uint32_t>(archive.size());
    return archive + list + number(0x06054b50, 4) + number(0, 4) + number(count, 2) +
           number(count, 2) + number(static_cast<std::uint32_t>(list.size()), 4) +
           number(start, 4) + number(0, 2);
}

}  // namespace ravel
