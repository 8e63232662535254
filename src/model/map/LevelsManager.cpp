#include "model/map/LevelsManager.h"

#include "services/LoadSave.h"
#include "services/SaveValue.h"

namespace ravel {

int starsFor(int livesLeft, int livesAtStart) {
    const int lost = livesAtStart - livesLeft;
    return lost <= 2 ? 3 : lost <= 5 ? 2 : lost < 120 ? 1 : 0;
}

LevelsManager::LevelsManager(LoadSave& saves) {
    const auto write = [this](Json& record) {
        Json nodes = Json::array();
        for (const NodeRecord& node : levels_) {
            nodes.push_back({{"name", node.name}, {"progress", node.progress}, {"mod", node.mod}});
        }
        record["levels"] = Json::array({Json{{"type", "main"}, {"levels", std::move(nodes)}}});
    };
    const auto read = [this](const Json& record) {
        levels_.clear();
        addLevel("level1");
        for (const Json& group : entries(record, "levels")) {
            for (const Json& stored : entries(group, "levels")) {
                NodeRecord& node = addLevel(valueOr<std::string>(stored, "name", ""));
                node.progress = std::clamp(valueOr(stored, "progress", 0), 0, 3);
                node.mod = valueOr(stored, "mod", 0);
            }
        }
    };
    saves.addSection({write, read, [read] { read({}); }});
}

const NodeRecord* LevelsManager::getLevel(const std::string& name) const {
    const auto found = std::ranges::find(levels_, name, &NodeRecord::name);
    return found == levels_.end() ? nullptr : &*found;
}

NodeRecord& LevelsManager::addLevel(const std::string& name) {
    const auto found = std::ranges::find(levels_, name, &NodeRecord::name);
    return found == levels_.end() ? levels_.emplace_back(NodeRecord{name}) : *found;
}

int LevelsManager::getProgress(const std::string& name) const {
    const NodeRecord* node = getLevel(name);
    return node ? node->progress : 0;
}

}  // namespace ravel
