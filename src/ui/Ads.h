// Watching a film for a reward: how every screen asks for one, and the button for it.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/Deed.h"

namespace ravel {

/// Shows a film and takes every touch until it is over. A player who has watched it gets the
/// reward, saved at once, however late the film ends; if he leaves it early he gets none, and if
/// there is no film he is told so. `placement` names the offer for the analytics: "Rew_BuyGems".
void watchAd(Game& game, const std::string& placement, const Deed& reward);

/// Grey while there is none to watch. A screen that has no room for a button which may never wake
/// up asks `game.ads.isReady()` before it adds one.
class AdButton final : public BtnNew {
public:
    AdButton(Game& game, const Caption& caption, std::string placement, Deed reward);
    /// The same with a single picture for its look.
    AdButton(Game& game, const std::string& picture, std::string placement, Deed reward);

    /// If not, it is grey even while there is a film: for an offer that rests between two.
    void allow(bool isAllowed = true);
    /// For a bonus that may be missed: it beats, and is gone while there is none to watch.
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
