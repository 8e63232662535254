// Plays one flow, a task of the player, with one interruption at most. Then it restarts the program
// and checks that nothing was lost; `faults` tells what went wrong.
#pragma once

#include "backstage/interrupter/Flow.h"
#include "backstage/interrupter/Interruption.h"

namespace ravel::interrupter {

class FlowRun {
public:
    /// Without an interruption.
    explicit FlowRun(const Flow& flow) : FlowRun(flow, nullptr, nullptr, 0) {}
    /// With an interruption at the touch or transaction number `step`. It starts with the same save
    /// as `undisturbed`, a run of the same flow, and must lead to the same transactions and texts.
    FlowRun(const Flow& flow, const FlowRun* undisturbed, const Interruption* interruption,
            int step);

    const std::vector<Notes::Touch>& touches() const { return notes_.touches; }
    const std::vector<std::string>& transactions() const { return notes_.books.transactions(); }
    const std::set<std::string>& faults() const { return notes_.faults; }
    /// True if the flow has requested ads or purchases.
    bool hasUsedServices() const { return services_.requests() > 0; }

private:
    void prepare();
    void start();
    void killProgram();
    void play();
    void playAgainWithoutAnswer();
    /// Returns why the flow couldn't be finished; empty if it was.
    std::string attemptFlow();
    /// Waits until all services have answered. Then closes all windows on the map, unless the flow
    /// is a journey.
    void waitForAnswers();
    /// `before` is `Books::otherDataAtTouch` at the start of the flow.
    bool canTryAgain(const std::string& before) const;
    std::string nameOfTop() const;
    void closeAll();
    void goToMap();
    void checkNextStart();
    void compareWithUndisturbed(const FlowRun& undisturbed);
    /// The transactions that must be the same in every run.
    std::multiset<std::string> transactionsToCompare(const FlowRun& run) const;
    Interruption::Cost cost() const {
        return interruption_ ? interruption_->cost : Interruption::Cost::Nothing;
    }
    bool hasPaid() const;
    bool hasEverything(bool isAtEnd) const;
    void addFault(const std::string& fault) { notes_.faults.insert(fault); }

    const Flow& flow_;
    const FlowRun* undisturbed_;
    const Interruption* interruption_;
    int step_;
    const SaveFolder savesAtStart_;
    std::optional<Calendar> calendarAtStart_;
    const SaveFolder saves_;
    FakeServices services_;
    Notes notes_;
    std::set<std::string> progressAtEnd_;  ///< places and small values in the save
    std::optional<Walk> walk_;
    bool isComplete_ = false;
};

}  // namespace ravel::interrupter
