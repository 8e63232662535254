// The room of a forge, which turns two equal cards into one of the next level. `Forge.h` contains
// the rules and saves the result; the room only shows it. A lesson guides the player through the
// first card.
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
    Ref<Group> stand_;  ///< everything except the shelf; built again for each state of the forge
    Ref<Group> shelf_;
    Ref<CardTray> cards_;
    Ref<BtnNew> button_;  ///< forges the cards, ends the wait or takes the card
    Ref<Group> timeSign_;
    Ref<Text> hint_;  ///< what becomes of the two cards; null in the lesson
    HelpElements teacher_;
    Scope waiting_;  ///< cleared when the forge's state changes
    int cost_ = 0;   ///< gems for ending the wait, as shown on the button
    /// Whether there was an ad when the wait was first shown, or when the pause after the last ad
    /// ended. If not, the player can't shorten the wait with ads.
    bool hadAd_;
    /// In the lesson the wait is free, and after forging the room can't be closed until the player
    /// has taken the card. A player who leaves before forging gets the lesson again; one who quits
    /// the game later finds a normal wait.
    bool isLesson_;
    bool isRefused_ = false;  ///< the player has tapped to forge cards that don't match
};

}  // namespace ravel
