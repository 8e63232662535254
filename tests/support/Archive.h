// Makes archives as a server may send them, valid or broken.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ravel {

/// Returns the CRC-32 that the archive format requires.
inline std::uint32_t checksum(std::string_view content) {
    constexpr std::uint32_t POLYNOMIAL = 0xEDB88320;
    std::uint32_t sum = ~0U;
    for (const char byte : content) {
        sum ^= static_cast<std::uint8_t>(byte);
        for (int bit = 0; bit < 8; ++bit) {
            const bool isLowestBitSet = (sum & 1) != 0;
            sum >>= 1;
            if (isLowestBitSet) sum ^= POLYNOMIAL;
        }
    }
    return ~sum;
}

inline std::string littleEndian(std::uint32_t value, int size) {
    std::string bytes;
    for (int i = 0; i < size; ++i) {
        bytes += static_cast<char>(value & 0xFF);
        value >>= 8;
    }
    return bytes;
}

inline constexpr std::uint32_t FILE_SIGN = 0x04034b50;
inline constexpr std::uint32_t LIST_SIGN = 0x02014b50;
inline constexpr std::uint32_t END_SIGN = 0x06054b50;

struct Packed {
    std::string name, content;
    std::uint32_t statedSize = 0;  ///< 0 for the real size
    std::uint32_t mode = 0100644;
};

/// Returns an archive whose files aren't compressed.
inline std::string archiveOf(const std::vector<Packed>& files) {
    std::string archive, list;
    for (const auto& [name, content, statedSize, mode] : files) {
        const auto length = static_cast<std::uint32_t>(content.size());
        const std::uint32_t sum = checksum(content);
        const std::uint32_t unpackedSize = statedSize ? statedSize : length;
        const auto nameLength = static_cast<std::uint32_t>(name.size());
        const auto offset = static_cast<std::uint32_t>(archive.size());
        const std::string noFlags(2, '\0'), stored(2, '\0'), noTime(4, '\0'), noExtra(2, '\0');
        const std::string facts = noFlags + stored + noTime + littleEndian(sum, 4) +
                                  littleEndian(length, 4) + littleEndian(unpackedSize, 4) +
                                  littleEndian(nameLength, 2) + noExtra;
        const std::string version = littleEndian(20, 2), unixVersion = littleEndian(0x0314, 2);
        const std::string noComment(2, '\0'), firstDisk(2, '\0'), noAttributes(2, '\0');
        list += littleEndian(LIST_SIGN, 4) + unixVersion + version + facts + noComment + firstDisk +
                noAttributes + littleEndian(mode << 16, 4) + littleEndian(offset, 4) + name;
        archive += littleEndian(FILE_SIGN, 4) + version + facts + name + content;
    }
    const auto count = static_cast<std::uint32_t>(files.size());
    const auto listStart = static_cast<std::uint32_t>(archive.size());
    const auto listSize = static_cast<std::uint32_t>(list.size());
    const std::string onOneDisk(4, '\0'), noComment(2, '\0');
    return archive + list + littleEndian(END_SIGN, 4) + onOneDisk + littleEndian(count, 2) +
           littleEndian(count, 2) + littleEndian(listSize, 4) + littleEndian(listStart, 4) +
           noComment;
}

}  // namespace ravel
