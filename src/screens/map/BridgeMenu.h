// The window in which the player shortens the wait for a portal on the map: gems end the wait at
// once, and each ad takes some of it off. Nothing opens it yet.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct NodeData;

class BridgeMenu final : public Window {
public:
    /// Calls `answer` once: true if the wait is over, so that the caller can open the portal; false
    /// if the player has only closed the window.
    BridgeMenu(Game& game, const NodeData& portal, std::function<void(bool isReady)> answer = {});

private:
    void showWait();
    void payGems();
    void finish();
    void answerOnce(bool isReady);
    void onClose() override;

    const NodeData& portal_;
    std::function<void(bool)> answer_;
};

}  // namespace ravel
