// The window of a mine that is not full yet. It shows how many gems are ready, and has a button to
// take them.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct NodeData;

class MineMenu final : public Window {
public:
    MineMenu(Game& game, const NodeData& mine);

private:
    void update();
    void onClose() override;

    const NodeData& mine_;
    Ref<Image> icon_;
    Ref<Text> count_;
    Ref<BtnNew> take_;
};

}  // namespace ravel
