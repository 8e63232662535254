// A battle along the road. Before the first win it shows an enemy's banner over crossed swords;
// then the player's banner over a shield, with the stars and the badge of the hardest mode won. The
// last level can't be played: it marks the end of the road.
#pragma once

#include <array>

#include "screens/map/MapNode.h"

namespace ravel {

class LevelNode final : public MapNode {
public:
    LevelNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;
    /// Adds the new stars one by one, then the badge.
    Task showStartAnimations() override;

private:
    /// Shows these wins, which the player has seen on the map before.
    void showState(int stars, int mod);
    void addBanner(std::string_view owner, Vec2 position);
    Ref<Image> addStar(int star);
    Ref<Image> addBadge(int mod);
    void addEndOfRoad();
    Task sayGoodbye();
    void popUp(const Ref<Node>& sign, const std::string& sound);
    bool isLastLevel() const;

    Ref<Group> model_;
    Ref<Node> badge_;
    Handle goodbye_;
};

}  // namespace ravel
