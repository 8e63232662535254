// The slot machine: a film for each reel, then all that are paid for spin at once. The rules are in
// `SlotMachine.h`; each prize is granted when its reel begins to slow down.
#pragma once

#include "screens/cards/Reel.h"
#include "ui/Countdown.h"
#include "ui/Room.h"

namespace ravel {

struct NodeRecord;

class AdsSlot final : public Room {
public:
    AdsSlot(Game& game, NodeRecord& machine);

private:
    struct ReelView {
        Ref<Reel> reel;
        Ref<Group> cover;
        Ref<Image> sign;
        std::optional<CardRecord> prize{};
        Seconds triedInPhase =
            0;  ///< the end of the phase in which the player has asked for its film
    };

    void addReel(int number);
    void showPhase();
    bool canWatchAd() const;
    const Picture& signPicture() const;
    void updateReels();
    void payWithAd(int number);
    void spin();
    void showPrize(int number);
    void clearPrizes();
    void addBar();
    void updateBar();
    void openPack();

    NodeRecord& machine_;
    const bool hadAd_;  ///< as it was opened; else its reels stay locked until the next visit
    std::vector<ReelView> reels_;
    int spinningCount_ = 0;  ///< reels that have not come to rest yet
    Ref<BtnNew> spin_;
    Ref<Countdown> phase_;
    Ref<Sprite> bar_;
    Ref<Text> coins_;
    Ref<BtnNew> pack_;
};

}  // namespace ravel
