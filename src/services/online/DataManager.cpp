/*
 * Keeps each loaded record under its path and hands out copies; a failed load throws before
 * anything is stored.
 */
#include "services/online/DataManager.h"

namespace ravel {

std::optional<Record> DataManager::getJson(const std::string& path) {
    if (const auto found = cash_.find(path); found != cash_.end()) return found->second;
    try {
        return cash_.emplace(path, Record::load(folder_ + "/" + path)).first->second;
    } catch (const DataError&) {
        return std::nullopt;
    }
}

}  // namespace ravel
