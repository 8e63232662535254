// The window of a mine that is not full yet: how much is ready, and a button to take it.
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
