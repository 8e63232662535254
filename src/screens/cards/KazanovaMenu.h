// The prize ladder: a film takes the player one step up. It shows what `PrizeLadder.h` has already
// granted or set aside.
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
    StepPrizes won_;  ///< on the step that is being climbed
    Scope choosing_;  ///< while the player picks one of them
    Ref<Group> shelf_;
    Ref<Group> title_;
    const bool hadAd_;  ///< as it was opened; else its button stays grey until the next visit
    Ref<BtnNew> climbButton_;
    Ref<Group> delivery_;
};

}  // namespace ravel
