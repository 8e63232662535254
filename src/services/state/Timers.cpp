#include "services/state/Timers.h"

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {

Timers::Timers(LoadSave& saves, std::function<Seconds()> clock) : clock_(std::move(clock)) {
    const auto write = [this](Json& record) {
        steadyTime();
        record["time"] = seen_;
        Json& save = objectAt(record, "save");
        save["timers"] = ends_;
        save["clockLag"] = lag_;
        save["clockSetBackTo"] = setBackTo_;
    };
    const auto read = [this](const Json& record) {
        const Json& save = member(record, "save");
        ends_.clear();
        for (const auto& [name, end] : members(save, "timers")) {
            if (end.is_number()) ends_[name] = valueOr<Seconds>(end, 0);
        }
        seen_ = std::clamp<Seconds>(valueOr<Seconds>(record, "time", 0), 0, LATEST);
        lag_ = std::clamp<Seconds>(valueOr<Seconds>(save, "clockLag", 0), 0, LATEST);
        setBackTo_ = valueOr<Seconds>(save, "clockSetBackTo", LATEST);
    };
    saves.addSection({write, read, [read] { read(Json()); }});
}

void Timers::start(std::string_view name, Seconds length) {
    ends_[std::string(name)] = clock_() + length;
}

Seconds Timers::get(std::string_view name, Seconds longest) {
    const auto found = ends_.find(name);
    if (found == ends_.end()) return 0;
    const Seconds left = waitLeft(found->second, longest);
    if (left == 0) ends_.erase(found);
    return left;
}

void Timers::remove(std::string_view name) { ends_.erase(std::string(name)); }

Seconds Timers::waitLeft(Seconds& end, Seconds longest) const {
    const Seconds now = clock_();
    end = std::min(end, now + longest);
    return std::max<Seconds>(end - now, 0);
}

Seconds Timers::periodLeft(Seconds end, Seconds longest) {
    const Seconds now = clock_();
    // What can only have begun later than that began by another clock.
    if (end - longest <= std::min(now, setBackTo_)) return end - now;
    return std::min(end - steadyTime(), longest);
}

Seconds Timers::steadyTime() {
    const Seconds now = clock_();
    const Seconds passed = now - seen_;
    if (passed < 0) setBackTo_ = std::min(setBackTo_, now);
    // Set back, it lags behind. Once it has made up for most of that, somebody has put it right.
    if (passed < 0 || passed > lag_ / 2) lag_ = std::max<Seconds>(lag_ - passed, 0);
    if (lag_ == 0) setBackTo_ = LATEST;
    seen_ = now;
    return now + lag_;
}

}  // namespace ravel
