// The prize ladder: each ad takes the player one step up. `PrizeLadder.h` has already granted or
// reserved the prizes that are shown as won.
#pragma once

#include "model/map/PrizeLadder.h"
#include "ui/Room.h"

namespace ravel {

struct NodeRecord;

class KazanovaMenu final : public Room {
public:
    KazanovaMenu(Game& game, const NodeData& ladder);

private:
    struct StepView {
        Ref<Group> view;
        Ref<Group> cards;
        Ref<Group> decoration;
    };

    const NodeRecord& record() const;
    void showLadder();
    void layOut();
    void addTitle();
    void addStep(int number);
    void showCards(int number, const StepPrizes& won);
    Ref<Node> addCheck(int number);
    void highlightNextStep();
    void showDelivery();
    void showClimb(const std::vector<CardRecord>& drawn);
    void offerPrize();
    void finishStep();
    void onClose() override;

    const NodeData& ladder_;
    std::vector<LadderStep> steps_;
    std::vector<StepView> stepViews_;
    int stepsDone_ = 0;
    StepPrizes won_;  ///< prizes of the current step
    Scope choosing_;  ///< for the choice of a card; cleared when the ladder is built again
    Ref<Group> shelf_;
    Ref<Group> title_;
    /// If there was no ad when the room opened, the climb button stays grey until the next visit.
    const bool hadAd_;
    Ref<BtnNew> climbButton_;
    Ref<Group> delivery_;
};

}  // namespace ravel
