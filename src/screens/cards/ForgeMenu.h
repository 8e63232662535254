// The forge: two equal cards are laid into its slots, and the finished one is taken out. It shows
// what `Forge.h` has already done and saved. The first card is made under guidance: its wait is
// free, and until the player has taken it there is no way out. Whoever leaves before that begins
// the lesson anew; once that card is in the forge, a later visit finds an ordinary wait.
#pragma once

#include "engine/Text.h"
#include "ui/CardTray.h"
#include "ui/HelpElements.h"
#include "ui/Room.h"

namespace ravel {

struct NodeRecord;

class ForgeMenu final : public Room {
public:
    ForgeMenu(Game& game, NodeRecord& forge);

private:
    void showState();
    void showIdle();
    void showWork();
    void showReady();
    void addAdButton();
    void skipWait();
    void showShortened();
    void lockUnforgeable();
    void showHint();
    void updateSlots();
    bool areSlotsFull() const;
    bool isPairReady() const;
    bool matchesOtherSlot(const TrayItem& item, const TraySlot& slot) const;
    void forge();
    void showMerging(const Card& given);
    void collect();
    Task teach();
    Task showSecondCard();
    Task pointAtButton(const char* words, const char* progress, std::function<bool()> isDone);
    void onClose() override;

    NodeRecord& forge_;
    Ref<Group> overlay_;
    Ref<Group> stand_;  ///< what stands between the slots, below them and in the hints' place
    Ref<Group> shelf_;
    Ref<CardTray> cards_;
    Ref<BtnNew> button_;  ///< to forge, to end the wait or to take the card
    Ref<Group> timeSign_;
    Ref<Text> hint_;  ///< what will become of the pair; none in the lesson
    HelpElements teacher_;
    Scope waiting_;  ///< while the card that is shown isn't ready
    int cost_ = 0;   ///< in gems, to end the wait: as it was when the button came
    /// As the wait came into view, or the pause between two films was over; else none shortens it.
    bool hadAd_;
    bool isLesson_;
    bool isRefused_ = false;  ///< in the lesson he has tapped to forge what doesn't match
};

}  // namespace ravel
