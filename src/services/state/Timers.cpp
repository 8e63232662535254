#include "services/state/Timers.h"

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {

Timers::Timers(LoadSave& saves, std::function<Seconds()> clock) : clock_(std::move(clock)) {
    const auto write = [this](Json& record) { objectAt(record, "save")["timers"] = ends_; };
    const auto read = [this](const Json& record) {
        ends_.clear();
        for (const auto& [name, end] : members(member(record, "save"), "timers")) {
            if (end.is_number()) ends_[name] = valueOr<Seconds>(end, 0);
        }
    };
    saves.addSection({write, read, [this] { ends_.clear(); }});
}

void Timers::start(std::string_view name, Seconds length) {
    ends_[std::string(name)] = clock_() + length;
}

Seconds Timers::get(std::string_view name, Seconds longest) {
    const auto found = ends_.find(name);
    if (found == ends_.end()) return 0;
    const Seconds left = cut(found->second, longest);
    if (left == 0) ends_.erase(found);
    return left;
}

Seconds Timers::cut(Seconds& end, Seconds longest) const {
    const Seconds now = clock_();
    end = std::min(end, now + longest);
    return std::max<Seconds>(end - now, 0);
}

void Timers::remove(std::string_view name) { ends_.erase(std::string(name)); }

}  // namespace ravel
