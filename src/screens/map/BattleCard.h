// One battle of the list: its field, its name, the stars won in it, and the button that starts it,
// which is called as the level is. One that is not open yet is grey and locked.
#pragma once

#include "model/Game.h"

namespace ravel {

struct NodeData;

class BattleCard final : public Group {
public:
    static constexpr Vec2 SIZE{232, 250};

    BattleCard(Game& game, const NodeData& level, int number, Callback onStart);

private:
    void addField(Game& game, const NodeData& level, bool isOpen);
    void addStars(Game& game, int won);
};

}  // namespace ravel
