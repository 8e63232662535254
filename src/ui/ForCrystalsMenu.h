// Sells one thing for gems or for watching an ad, for example a recharged magic card or a skipped
// quest. It is granted, paid and saved immediately; the window only closes afterwards. It also
// closes if the purchase becomes unnecessary. Ads are offered only for low prices. If an ad ends
// after the player has already got the thing in another way, nothing happens.
#pragma once

#include "ui/Pay.h"
#include "ui/Window.h"

namespace ravel {

/// Returns the price, or nothing if the purchase is no longer necessary. It must be a Grant,
/// because it is also called if an ad ends after the window was closed.
using TollPrice = Grant<std::optional<Price>>;
inline TollPrice fixedToll(const Price& price) {
    return TollPrice([](Game&, const Price& price) { return std::optional(price); }, price);
}

struct Toll {
    std::string titleKey{}, textKey{};
    std::string picture{};  ///< shows what is sold
    TollPrice price;
    /// Names the ad in the analytics; by default made from the two text keys.
    std::string placement{};
    bool isGemsOnly = false;    ///< no ad is offered
    bool isShopAllowed = true;  ///< the player can open the gem shop from here
    float goodsHeight = 0;      ///< free space between text and buttons, for showing what is sold
    int backdrop = 500;         ///< see `Opening`
    bool isExitSilent = false;
    /// Names of the analytics events for a payment with gems and with an ad.
    std::string_view gemsReport{}, adReport{};
};

class ForCrystalsMenu final : public Window {
public:
    /// Use this one if the ad gives something else than the gems.
    ForCrystalsMenu(Game& game, Toll toll, const Deed& forGems, const Deed& forAd);
    ForCrystalsMenu(Game& game, const Toll& toll, const Deed& deed)
        : ForCrystalsMenu(game, toll, deed, deed) {}

    /// The gem counter in the upper right corner of the screen. It appears and leaves with the
    /// window.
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
