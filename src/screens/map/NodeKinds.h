// The screens of each kind of place: what stands on the map, the window from which its battle
// starts, and those that end it. A new kind is a file of its own and a line in NodeKinds.cpp.
#pragma once

#include "model/Game.h"
#include "model/map/NodeKind.h"

namespace ravel {

class GameEngine;
class MapMenu;
class MapNode;
class Window;
struct BattleResult;
struct NodeData;

/// How a place stands on the map: it was open before, opens right now, or is shown locked.
enum class Standing { Open, New, Preview };

struct NodeScreens {
    /// Stands at the place's point, in the map's layer.
    using Maker = std::function<Ref<MapNode>(MapMenu&, const NodeData&, Standing)>;
    /// Opens the window that starts a battle there. The window settles and removes itself.
    using StartDialog = std::function<Ref<Window>(Game&, const NodeData&)>;
    /// For a battle that has ended there: stores all that it brings, and answers what opens the
    /// window that shows it, in `battle.mcMenuContainer`. `battle.setup.node` names the place.
    using Result = std::function<Callback(Game&, GameEngine& battle, const BattleResult&)>;

    Maker node{};
    StartDialog startDialog{};
    Result win{}, lose{};
};

/// Of that kind. What a kind leaves out is empty.
const NodeScreens& screensOf(NodeKind kind);

/// The result of a battle that has ended: that of its place's kind, or of a level if it was fought
/// at no place, or at one that has none of its own.
Callback settleResult(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
