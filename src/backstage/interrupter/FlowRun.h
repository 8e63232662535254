// One flow from its beginning to the map and a new start, with or without something in between, and
// what is wrong with it.
#pragma once

#include "backstage/interrupter/Flow.h"
#include "backstage/interrupter/Interruption.h"

namespace ravel::interrupter {

class FlowRun {
public:
    /// Undisturbed.
    explicit FlowRun(const Flow& flow) : FlowRun(flow, nullptr, nullptr, 0) {}
    /// With an interruption at the touch or deed of that number. It begins with the saves of
    /// `plain`, an undisturbed run of the same flow, and has to come to the same deeds and texts.
    FlowRun(const Flow& flow, const FlowRun* undisturbed, const Interruption* interruption,
            int step);

    const std::vector<Notes::Touch>& touches() const { return notes_.touches; }
    const std::vector<std::string>& transactions() const { return notes_.books.transactions(); }
    const std::set<std::string>& faults() const { return notes_.faults; }
    /// Whether films or purchases had to be answered for.
    bool hasUsedServices() const { return services_.requests() > 0; }

private:
    void prepare();
    void start();
    void killProgram();
    void play();
    void playAgainWithoutAnswer();
    /// Answers why the flow has not come to its end; empty if it has.
    std::string attemptFlow();
    /// Waits for all answers, and on the map.
    void waitForAnswers();
    /// `before`: what the books had as the `rest` of the save.
    bool canTryAgain(const std::string& before) const;
    std::string nameOfTop() const;
    void closeAll();
    void goToMap();
    void checkNextStart();
    void compareWithUndisturbed(const FlowRun& undisturbed);
    /// What is booked and has to be, whatever came in between.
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
    std::set<std::string> progressAtEnd_;  ///< places and small marks in the save
    std::optional<Walk> walk_;
    bool isComplete_ = false;
};

}  // namespace ravel::interrupter
