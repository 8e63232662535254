/*
 * Translates kinds of places to their names in the data and back, using one table indexed by the
 * enum's value.
 */
#include "model/map/NodeKind.h"

#include <array>

#include "engine/EnumNames.h"

namespace ravel {
namespace {

// The assertion below compares only the count, so a new kind's name must be put at the same
// position as in the enum.
constexpr auto NAMES = std::to_array<std::string_view>({
    "level",      "avanpost",   "pudgeIslend", "survivalLevel", "timeEvent",     "tournament",
    "bridge",     "starBridge", "cardBridge",  "heroBridge",    "tower",         "towerBridge",
    "towerLevel", "story",      "mine",        "adsChest",      "forge",         "kazanova",
    "heroTasks",  "cardsShop",  "changer",     "heroItemsShop", "unitItemsShop", "adsSlot",
});
static_assert(NAMES.size() == static_cast<std::size_t>(NodeKind::COUNT),
              "each kind has its name here, in the order of the enum");

}  // namespace

// `at` throws for `COUNT`, which has no name.
std::string_view nameOf(NodeKind kind) { return NAMES.at(static_cast<std::size_t>(kind)); }

std::optional<NodeKind> nodeKindByName(std::string_view name) {
    return enumByName<NodeKind>(NAMES, name);
}

}  // namespace ravel
