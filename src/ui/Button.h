// A tab: a button that can stay chosen. Whoever has a row of them makes one active and the others
// not. Being locked and being disabled are remembered apart; either keeps it from clicking.
#pragma once

#include "ui/BtnNew.h"

namespace ravel {

class Button final : public Group {
public:
    struct Look {
        std::string icon{};
        std::string text{};
        float width = 200;
    };

    Button(Game& game, const Look& look, Callback onClick);

    bool isActiv() const { return chosen_->isVisible; }
    void setActiv(bool isActiv = true);
    void disable(bool isDisabled = true);
    void lock(bool isLocked = true);

private:
    void showState();

    Ref<BtnNew> button_;
    Ref<Group> resting_;
    Ref<Group> chosen_;
    bool isDisabled_ = false;
    bool isLocked_ = false;
};

}  // namespace ravel
