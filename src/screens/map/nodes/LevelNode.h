// A battle of the road: an enemy's banner over crossed swords, or once it is won the player's over
// a shield, with the stars and the badge of the harder mode. The last one of the map is not
// playable: there the road stops.
#pragma once

#include <array>

#include "screens/map/MapNode.h"

namespace ravel {

class LevelNode final : public MapNode {
public:
    LevelNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;
    /// Adds the new stars and the badge, one by one.
    Task showStartAnimations() override;

private:
    /// As the map has shown it last.
    void showState(int stars, int mod);
    void addBanner(std::string_view owner, Vec2 place);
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
