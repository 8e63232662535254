// Chests at the top of the map, one for each gem pass with days to collect. A tap on a chest pays
// the gems of those days. The chests are removed with their group.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class PassChests final : public Scoped<> {
public:
    /// Adds the chests to `group`, which must neither pan nor zoom. Returns null if no pass has
    /// days to collect.
    static Ref<PassChests> check(Game& game, Group& group);

    /// Adds a chest for each pass in `days`, even if it has nothing to collect.
    static Ref<PassChests> showMenu(Game& game, Group& group,
                                    const std::map<std::string, int>& days);

    explicit PassChests(Game& game) : Scoped(game.scope), game_(game) {}

private:
    void showChest(const std::string& pass, Vec2 position);
    Task vanish(Ref<Node> chest);

    Game& game_;
};

}  // namespace ravel
