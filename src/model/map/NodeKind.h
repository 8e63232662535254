// The kinds of place on the map, spelt as data and saves spell them.
#pragma once

#include <optional>
#include <string_view>

#include "services/constants/UnitType.h"

namespace ravel {

enum class NodeKind {
    // battles
    level,
    avanpost,
    pudgeIslend,
    survivalLevel,
    timeEvent,
    tournament,
    // locks
    bridge,
    starBridge,
    cardBridge,
    heroBridge,
    // a tower, and the places of its own map
    tower,
    towerBridge,
    towerLevel,
    // buildings and sights
    story,
    mine,
    adsChest,
    forge,
    kazanova,
    heroTasks,
    cardsShop,
    changer,
    heroItemsShop,
    unitItemsShop,
    adsSlot,
};

std::string_view nameOf(NodeKind kind);
std::optional<NodeKind> nodeKindByName(std::string_view name);

}  // namespace ravel
