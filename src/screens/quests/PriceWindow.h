// The chest that is opened with keys from quests. The player taps it until it bursts; then the
// prizes are granted and fly out. If he closes the window before that, he keeps his keys.
#pragma once

#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

class PriceWindow final : public Window {
public:
    explicit PriceWindow(Game& game);

    /// Emitted after the keys were taken and the prizes granted.
    Signal<> opened;

private:
    void eventTap();
    void burst();
    Task showHints();
    Task showHint();
    Task showPrizes(std::vector<CardRecord> prizes);
    Task flyOut(Ref<Group> layer, CardRecord prize, Vec2 place);

    Ref<Image> chest_;
    Ref<BtnNew> closeButton_;
    const int burstsAbove_;
    // Each tap adds 2. Whenever the chest has shrunk back to its size, 1 is taken away.
    int swelling_ = 0;
    bool isOpen_ = false;
};

}  // namespace ravel
