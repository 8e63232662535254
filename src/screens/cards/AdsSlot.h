// The slot machine: the player watches an ad for each reel, and then all paid reels spin at once.
// `SlotMachine.h` contains the rules. Each prize is granted when its reel begins to slow down.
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
        Seconds triedInPhase = 0;  ///< end of the phase in which its ad was last tried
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
    /// If there was no ad when the room opened, the reels stay locked until the next visit.
    const bool hadAd_;
    std::vector<ReelView> reels_;
    int spinningCount_ = 0;  ///< reels that haven't stopped yet
    Ref<BtnNew> spin_;
    Ref<Countdown> phase_;
    Ref<Sprite> bar_;
    Ref<Text> coins_;
    Ref<BtnNew> pack_;
};

}  // namespace ravel
