// The screens of each kind of place: its object on the map, its window, and the windows after a win
// or a defeat. To add a kind, write its class in a new file and add a line to NodeKinds.cpp.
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

/// The state in which the map shows a place: open before this visit, opening right now, or locked.
enum class Standing { Open, New, Preview };

struct NodeScreens {
    /// Makes the object that stands on the map at the place's position.
    using Maker = std::function<Ref<MapNode>(MapMenu&, const NodeData&, Standing)>;
    /// Opens the window of the place, where the player starts a battle or, for example, takes gems.
    /// The window removes itself.
    using StartDialog = std::function<Ref<Window>(Game&, const NodeData&)>;
    /// Called when a battle at the place has ended: stores everything that it brings, and returns a
    /// function that opens the result's window in `battle.mcMenuContainer`. `battle.setup.node` is
    /// the place's name.
    using Result = std::function<Callback(Game&, GameEngine& battle, const BattleResult&)>;

    Maker node{};
    StartDialog startDialog{};
    Result win{}, lose{};
};

/// Returns the screens of the places of this kind. Screens that the kind doesn't have are empty.
const NodeScreens& screensOf(NodeKind kind);

/// Calls the `win` or `lose` of the battle's place. If there is no place, or its kind has no such
/// function, the battle counts as a level.
Callback settleResult(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
