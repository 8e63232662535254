// The forge: two equal cards are laid into its slots, and the finished one is taken out. It shows
// what `Forge.h` has already done and saved.
#pragma once

#include "ui/CardTray.h"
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
    void addFilmButton();
    void updateSlots();
    void forge();
    void collect();
    void onClose() override;

    NodeRecord& forge_;
    Ref<Group> top_;
    Ref<Group> stand_;  ///< what stands between the slots, below them and in the hints' place
    Ref<Group> shelf_;
    Ref<CardTray> cards_;
    Ref<BtnNew> start_;
    Ref<Group> time_;
};

}  // namespace ravel
