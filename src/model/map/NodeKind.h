// The kinds of place on the map, spelt as data and saves spell them. Functions and comments use the
// English words beside them.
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
    timeEvent,      ///< event, behind a gate that opens for a few hours
    tournament,
    // locks
    bridge,      ///< portal: opens after a wait
    starBridge,  ///< opens for stars
    cardBridge,  ///< opens for certain cards
    heroBridge,  ///< opens for a certain hero
    // a tower, and the places of its own map
    tower,
    towerBridge,  ///< tower ladder
    towerLevel,   ///< floor
    // buildings and sights
    story,
    mine,
    adsChest,  ///< a chest that opens for a film
    forge,
    kazanova,       ///< prize ladder
    heroTasks,      ///< quest board
    cardsShop,      ///< card shop
    changer,        ///< swap stall
    heroItemsShop,  ///< where heroes are dressed
    unitItemsShop,  ///< workshop: where towers are trained
    adsSlot,        ///< slot machine

    COUNT  ///< of all these
};

std::string_view nameOf(NodeKind kind);
std::optional<NodeKind> nodeKindByName(std::string_view name);

}  // namespace ravel
