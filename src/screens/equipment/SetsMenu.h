// Offers equipment sets for the selected hero, one at a time.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "model/heroes/SetsManager.h"
#include "ui/BtnNew.h"

namespace ravel {

class SetsMenu final : public Scoped<> {
public:
    /// `offers` must not be empty.
    SetsMenu(Game& game, const std::string& hero, std::vector<SetOffer> offers);

    Signal<const SetOffer&> bought;

private:
    void showSet();
    void turnBy(int steps);
    void tryOn();

    Game& game_;
    const std::string hero_;
    const std::vector<SetOffer> offers_;
    std::size_t current_ = 0;
    Ref<BtnNew> buy_;
    Ref<Group> set_;
};

}  // namespace ravel
