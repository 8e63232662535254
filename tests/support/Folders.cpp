#include "support/Folders.h"

#include <cstdlib>
#include <filesystem>

namespace ravel {
namespace {

std::string makeFolder() {
    std::string path = std::filesystem::temp_directory_path() / "ravelmoor-XXXXXX";
    if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder");
    return path;
}

}  // namespace

Folders shippedFolders() { return {RAVEL_ASSETS, RAVEL_DATA, {}}; }

TempFolder::TempFolder() : path(makeFolder()) {}

TempFolder::~TempFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

}  // namespace ravel
