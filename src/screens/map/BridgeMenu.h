// For players who can't wait for a slow portal: gems open it at once, films shorten the wait.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct NodeData;

class BridgeMenu final : public Window {
public:
    /// Calls back once: true if the wait is over, so that the caller can open the portal, in the
    /// same save as the price; false if the player has only closed the window.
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
