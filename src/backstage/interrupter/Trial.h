// One flow from its beginning to the map and a new start, with or without something in between, and
// what is wrong with it.
#pragma once

#include "backstage/interrupter/Flow.h"
#include "backstage/interrupter/Interruption.h"

namespace ravel {

class Trial {
public:
    /// Undisturbed.
    explicit Trial(const Flow& flow) : Trial(flow, nullptr, nullptr, 0) {}
    /// Compared with that.
    Trial(const Flow& flow, const Trial* plain, const Interruption* interruption, int step);

    const std::vector<Notes::Touch>& touches() const { return notes_.touches; }
    const std::vector<std::string>& deeds() const { return notes_.books.deeds(); }
    const std::set<std::string>& faults() const { return notes_.faults; }
    /// Whether films or purchases had to be answered for.
    bool hasAsked() const { return strangers_.questions() > 0; }

private:
    void prepare();
    void start();
    void kill();
    void play();
    void playTwice();
    /// Answers why it has not come to its end.
    std::string playOnce();
    std::string nameOfTop() const;
    void goToMap();
    void comeBack();
    void compare(const Trial& plain);
    /// What is booked and has to be, whatever came in between.
    std::multiset<std::string> deedsToCompare(const Trial& trial) const;
    Interruption::Cost cost() const {
        return interruption_ ? interruption_->cost : Interruption::Cost::Nothing;
    }
    bool hasPaid() const;
    bool hasAll(bool isAtEnd) const;
    void complain(const std::string& fault) { notes_.faults.insert(fault); }

    const Flow& flow_;
    const Trial* plain_;
    const Interruption* interruption_;
    int step_;
    const Suitcase luggage_;  ///< as he has set out
    std::optional<Calendar> departure_;
    const Suitcase suitcase_;
    Strangers strangers_;
    Notes notes_;
    std::set<std::string> marks_;  ///< what the save remembers of the way
    std::optional<Walk> walk_;
    bool isDone_ = false;
};

}  // namespace ravel
