// The chests that wait at the top of the map, one for each gem pass with days to collect. A
// tap pays those days. They go with the group that they are in.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class PassChests final : public Scoped<> {
public:
    /// Adds them to a group that neither pans nor zooms. Null if no pass has anything to collect.
    static Ref<PassChests> check(Game& game, Group& group);

    /// The same for these passes, whatever they have.
    static Ref<PassChests> showMenu(Game& game, Group& group,
                                    const std::map<std::string, int>& days);

    explicit PassChests(Game& game) : Scoped(game.scope), game_(game) {}

private:
    void showChest(const std::string& pass, Vec2 place);
    Task vanish(Ref<Node> chest);

    Game& game_;
};

}  // namespace ravel
