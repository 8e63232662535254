// The chest that the keys of quests open: tapped until it bursts. Its prizes are granted then, and
// fly out of it afterwards. Closed before that, it takes no key.
#pragma once

#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

class PriceWindow final : public Window {
public:
    explicit PriceWindow(Game& game);

    /// The keys are spent and the prizes granted.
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
    int swelling_ = 0;  // grows by 2 with each tap, and shrinks by itself
    bool isOpen_ = false;
};

}  // namespace ravel
