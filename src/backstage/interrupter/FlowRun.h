// Plays one flow (a task of the player, such as buying a card) and interrupts it once at most. Then
// restarts the game and checks that nothing was lost. `faults` tells what went wrong.
#pragma once

#include "backstage/interrupter/Flow.h"
#include "backstage/interrupter/Interruption.h"

namespace ravel::interrupter {

class FlowRun {
public:
    /// Plays the flow without an interruption.
    explicit FlowRun(const Flow& flow) : FlowRun(flow, nullptr, nullptr, 0) {}
    /// Plays the flow and interrupts it at touch number `step`, or at transaction number `step`.
    /// `undisturbed` is a run of this flow without an interruption. The new run starts with the
    /// save of `undisturbed`, and must lead to the same transactions and texts.
    FlowRun(const Flow& flow, const FlowRun* undisturbed, const Interruption* interruption,
            int step);

    const std::vector<Notes::Touch>& touches() const { return notes_.touches; }
    const std::vector<std::string>& transactions() const { return notes_.books.transactions(); }
    const std::set<std::string>& faults() const { return notes_.faults; }
    /// True if the flow has requested an ad or a purchase.
    bool hasUsedServices() const { return services_.requests() > 0; }

private:
    void prepare();
    void start();
    void killProgram();
    void play();
    void playAgainWithoutAnswer();
    /// Plays the flow once. Returns the reason if it couldn't be finished; otherwise returns an
    /// empty string.
    std::string attemptFlow();
    /// Waits until all requested ads and purchases have been answered. Then closes all windows on
    /// the map, unless the flow `isJourney`.
    void waitForAnswers();
    /// True if the player can repeat the flow after a failure. `before` is the saved data from the
    /// start of the flow: if it has changed since, the player may already have received something.
    bool canTryAgain(const std::string& before) const;
    std::string nameOfTop() const;
    void closeAll();
    void goToMap();
    void checkNextStart();
    void compareWithUndisturbed(const FlowRun& undisturbed);
    /// The transactions of `run`, without fees that the player pays again after an interruption.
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
    std::set<std::string> progressAtEnd_;  ///< open places and small saved values
    std::optional<Walk> walk_;
    bool isComplete_ = false;
};

}  // namespace ravel::interrupter
