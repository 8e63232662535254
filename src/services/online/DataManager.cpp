#include "services/online/DataManager.h"

#include "engine/Files.h"

namespace ravel {

bool DataManager::isFileExist(const std::string& path) const {
    return fileExists(folder_ + "/" + path);
}

std::optional<Record> DataManager::getJson(const std::string& path) {
    if (const auto found = cash_.find(path); found != cash_.end()) return found->second;
    try {
        return cash_.emplace(path, Record::load(folder_ + "/" + path)).first->second;
    } catch (const DataError&) {
        return std::nullopt;
    }
}

}  // namespace ravel
