#include "services/state/Timers.h"

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {

Timers::Timers(LoadSave& saves, std::function<Seconds()> clock) : clock_(std::move(clock)) {
    const auto write = [this](Json& record) {
        steadyTime();
        record["time"] = lastClock_;
        Json& save = objectAt(record, "save");
        save["timers"] = endTimes_;
        save["clockLag"] = clockLag_;
        save["clockSetBackTo"] = setBackTo_;
    };
    const auto read = [this](const Json& record) {
        const Json& save = member(record, "save");
        endTimes_.clear();
        for (const auto& [name, end] : members(save, "timers")) {
            if (end.is_number()) endTimes_[name] = valueOr<Seconds>(end, 0);
        }
        lastClock_ = std::clamp<Seconds>(valueOr<Seconds>(record, "time", 0), 0, LATEST);
        clockLag_ = std::clamp<Seconds>(valueOr<Seconds>(save, "clockLag", 0), 0, LATEST);
        setBackTo_ = valueOr<Seconds>(save, "clockSetBackTo", LATEST);
    };
    saves.addSection({write, read, [read] { read(Json()); }});
}

void Timers::start(std::string_view name, Seconds length) {
    endTimes_[std::string(name)] = clock_() + length;
}

Seconds Timers::get(std::string_view name, Seconds longest) {
    const auto found = endTimes_.find(name);
    if (found == endTimes_.end()) return 0;
    const Seconds left = waitLeft(found->second, longest);
    if (left == 0) endTimes_.erase(found);
    return left;
}

void Timers::remove(std::string_view name) { endTimes_.erase(std::string(name)); }

Seconds Timers::waitLeft(Seconds& end, Seconds longest) const {
    const Seconds now = clock_();
    end = std::min(end, now + longest);
    return std::max<Seconds>(end - now, 0);
}

Seconds Timers::periodLeft(Seconds end, Seconds longest) {
    const Seconds now = clock_();
    const Seconds earliestStart = end - longest;
    // If even the earliest possible start lies in the future, or after the time to which the clock
    // was set back, the period began while the clock was set differently.
    const bool mayHaveBegunByThisClock = earliestStart <= std::min(now, setBackTo_);
    return mayHaveBegunByThisClock ? end - now : std::min(end - steadyTime(), longest);
}

Seconds Timers::steadyTime() {
    const Seconds now = clock_();
    const Seconds passed = now - lastClock_;
    const bool wasSetBack = passed < 0;
    if (wasSetBack) setBackTo_ = std::min(setBackTo_, now);
    // After the clock was set back, it lags behind the steady time. If the clock then jumps forward
    // by most of that lag, somebody has corrected it.
    const bool wasPutRight = passed > clockLag_ / 2;
    if (wasSetBack || wasPutRight) clockLag_ = std::max<Seconds>(clockLag_ - passed, 0);
    if (clockLag_ == 0) setBackTo_ = LATEST;
    lastClock_ = now;
    return now + clockLag_;
}

}  // namespace ravel
