// Asks for gems, or for a film in their place: to fill a magic card again, to skip a quest. What is
// paid for is given, charged and saved at the click; the window then only leaves, as it does when
// there is nothing left to pay for. Films are offered for small prices only. One that ends late
// changes nothing if the player has got the thing in another way meanwhile.
#pragma once

#include "ui/Pay.h"
#include "ui/Window.h"

namespace ravel {

/// Nothing, once it has become needless. A late film asks it when no window is left, so it is a
/// plain function, and names exactly what is paid for.
using TollPrice = Grant<std::optional<Price>>;
inline TollPrice fixedToll(const Price& price) {
    return TollPrice([](Game&, const Price& price) { return std::optional(price); }, price);
}

struct Toll {
    std::string titleKey{}, textKey{};
    std::string picture{};  ///< of what is paid for
    TollPrice price;
    std::string placement{};    ///< of the film; else named after the two texts
    bool isGemsOnly = false;    ///< no film instead
    bool isShopAllowed = true;  ///< who is short of gems can buy some here
    float goodsHeight = 0;      ///< left free between words and buttons, to show what is sold
    int backdrop = 500;         ///< see `Opening`
    bool isExitSilent = false;
    /// What the analytics hear once it is paid for in that way.
    std::string_view gemsReport{}, adReport{};
};

class ForCrystalsMenu final : public Window {
public:
    /// A film may bring something else than gems do.
    ForCrystalsMenu(Game& game, Toll toll, const Deed& forGems, const Deed& forAd);
    ForCrystalsMenu(Game& game, const Toll& toll, const Deed& deed)
        : ForCrystalsMenu(game, toll, deed, deed) {}

    /// In the upper right corner of the screen; it comes and goes with the window.
    const Ref<Group> counters;

private:
    Deed closing(const Deed& deed, std::string_view report);
    void addGemButton(float x);
    void addAdButton(float x);
    void update();
    void payGems();
    void onClose() override;

    Toll toll_;
    Deed forGems_, forAd_;
    Ref<BtnNew> gems_;
};

}  // namespace ravel
