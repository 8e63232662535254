#include "model/map/NodeKind.h"

#include <algorithm>
#include <array>

namespace ravel {
namespace {

constexpr auto NAMES = std::to_array<std::string_view>({
    "level",      "avanpost",   "pudgeIslend", "survivalLevel", "timeEvent",     "tournament",
    "bridge",     "starBridge", "cardBridge",  "heroBridge",    "tower",         "towerBridge",
    "towerLevel", "story",      "mine",        "adsChest",      "forge",         "kazanova",
    "heroTasks",  "cardsShop",  "changer",     "heroItemsShop", "unitItemsShop", "adsSlot",
});
static_assert(NAMES.size() == static_cast<std::size_t>(NodeKind::adsSlot) + 1);

}  // namespace

std::string_view nameOf(NodeKind kind) { return NAMES.at(static_cast<std::size_t>(kind)); }

std::optional<NodeKind> nodeKindByName(std::string_view name) {
    const auto found = std::ranges::find(NAMES, name);
    if (found == NAMES.end()) return std::nullopt;
    return static_cast<NodeKind>(found - NAMES.begin());
}

}  // namespace ravel
