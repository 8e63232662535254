// The kinds of places on the map. The names are those used in data and saves; functions and
// comments use the English words behind them.
#pragma once

#include <optional>
#include <string_view>

#include "services/constants/UnitType.h"

namespace ravel {

enum class NodeKind {
    // battles
    level,
    avanpost,       ///< outpost
    pudgeIslend,    ///< island
    survivalLevel,  ///< arena
    timeEvent,      ///< event: its gate opens for a few hours
    tournament,
    // locks
    bridge,      ///< portal: opens after a wait
    starBridge,  ///< opens when the player has enough stars
    cardBridge,  ///< opens when the player has certain cards
    heroBridge,  ///< opens when the player has a certain hero
    // a tower, and the places on its own map
    tower,
    towerBridge,  ///< tower ladder
    towerLevel,   ///< floor
    // buildings and sights
    story,
    mine,
    adsChest,  ///< a chest that opens after an ad
    forge,
    kazanova,       ///< prize ladder
    heroTasks,      ///< quest board
    cardsShop,      ///< card shop
    changer,        ///< swap stall
    heroItemsShop,  ///< where heroes get their equipment
    unitItemsShop,  ///< workshop, where towers are trained
    adsSlot,        ///< slot machine

    COUNT  ///< the number of kinds
};

std::string_view nameOf(NodeKind kind);
std::optional<NodeKind> nodeKindByName(std::string_view name);

}  // namespace ravel
