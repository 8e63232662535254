// Ads that the player watches for a reward: the function that shows one, and a button for it.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/Deed.h"

namespace ravel {

/// Shows an ad and blocks all touches until it ends. If the player has watched it, the reward is
/// granted and saved at once, even if the ad ends late. If the player closes it early, there is no
/// reward; if no ad is available, a message says so. `placement` names the offer in the analytics,
/// for example "Rew_BuyGems".
void watchAd(Game& game, const std::string& placement, const Deed& reward);

/// Grey while no ad is available. If a screen has no room for a button that may stay grey, check
/// `game.ads.isReady()` before adding it.
class AdButton final : public BtnNew {
public:
    AdButton(Game& game, const Caption& caption, std::string placement, Deed reward);
    /// The same with one picture instead of a caption.
    AdButton(Game& game, const std::string& picture, std::string placement, Deed reward);

    /// If false, the button is grey even if an ad is available, for example until the next reward
    /// is due.
    void allow(bool isAllowed = true);
    /// For optional bonuses: the button pulses while an ad is available, and is hidden otherwise.
    void beckonPlayer();

private:
    void listen(std::string placement, Deed reward);
    void update();
    void onRemove() override;

    Game& game_;
    Scope scope_;
    bool isAllowed_ = true;
    bool isBeckoning_ = false;
};

}  // namespace ravel
