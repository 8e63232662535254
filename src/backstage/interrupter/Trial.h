// One flow from its beginning to the map and a new start, with or without something in between, and
// what is wrong with it.
#pragma once

#include "backstage/interrupter/Flow.h"

namespace ravel {

struct Interruption;

class Trial {
public:
    /// Undisturbed.
    explicit Trial(const Flow& flow) : Trial(flow, nullptr, nullptr, 0) {}
    /// Compared with that.
    Trial(const Flow& flow, const Trial* plain, const Interruption* interruption, int step);

    const std::vector<Notes::Touch>& touches() const { return notes_.touches; }
    const std::vector<std::string>& deeds() const { return notes_.books.deeds(); }
    const std::set<std::string>& faults() const { return notes_.faults; }

private:
    void prepare();
    void start();
    void play();
    /// Answers why it has not come to its end.
    std::string playOnce();
    std::string nameOfTop() const;
    void goToMap();
    void comeBack();
    void compare(const Trial& plain);
    void complain(const std::string& fault) { notes_.faults.insert(fault); }

    const Flow& flow_;
    const Interruption* interruption_;
    const Suitcase luggage_;  ///< as he has set out
    std::optional<Calendar> departure_;
    const Suitcase suitcase_;
    std::optional<Strangers> strangers_;
    Notes notes_;
    std::set<std::string> marks_;  ///< what the save remembers of the way
    std::optional<Walk> walk_;
    bool isDone_ = false;
};

}  // namespace ravel
