// Makes archives as a server may send them.
#pragma once

#include <string>
#include <vector>

namespace ravel {

struct Packed {
    std::string name, content;
    unsigned mode = 0100644;
};

/// Returns an archive whose files aren't compressed.
std::string archiveOf(const std::vector<Packed>& files);

}  // namespace ravel
