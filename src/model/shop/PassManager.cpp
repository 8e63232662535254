#include "model/shop/PassManager.h"

#include "engine/Record.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

int wholeDays(Seconds time) { return static_cast<int>(std::max<Seconds>(time, 0) / DAY); }

/// Reads a time and limits it, because the number of gems for a very long period would overflow.
Seconds readMoment(const Json& stored, std::string_view key) {
    return std::clamp<Seconds>(valueOr<Seconds>(stored, key, 0), 0, 100'000 * DAY);
}

}  // namespace

PassManager::PassManager(const std::string& dataFolder, Observer& observer, LoadSave& saves,
                         GameData& clock)
    : observer_(observer), clock_(clock) {
    const Record file = Record::load(dataFolder + "/shop/passes.json");
    for (const auto& [name, own] : file["passes"].members()) {
        const Record record = own.withDefaults(file["common"]);
        kinds_[name] = {.days = record.get<int>("days"),
                        .gemsPerDay = record.get<int>("gemsPerDay"),
                        .gems = record.get<int>("gems"),
                        .cards = record.maybe<std::string>("cards"),
                        .node = record.maybe<std::string>("node")};
        record.expectNoMoreKeys();
    }
    file.expectNoMoreKeys();
    addSection(saves);
}

void PassManager::addSection(LoadSave& saves) {
    const auto write = [this](Json& record) {
        Json& stored = objectAt(record, "save")["passData"] = Json::object();
        for (const auto& [pass, period] : passData_) {
            stored[pass] = {{"getTime", period.paidUntil}, {"endTime", period.endTime}};
        }
    };
    const auto read = [this](const Json& record) {
        passData_.clear();
        for (const auto& [pass, stored] : members(member(record, "save"), "passData")) {
            const Seconds end = readMoment(stored, "endTime");
            // If `getTime` is missing in a damaged record, `paidUntil` must not become 0. That
            // would pay for all days since 1970.
            const Seconds paid = readMoment(stored, "getTime");
            const Seconds now = clock_.timers.steadyTime();
            // If `paid`, the time up to which gems were paid, lies in the future, the clock was set
            // back. Then the whole period is moved back.
            const Seconds ahead = std::max<Seconds>(paid - now, 0);
            const Seconds paidUntil = paid > 0 ? paid - ahead : std::min(end, now);
            passData_[pass] = {.paidUntil = paidUntil, .endTime = end - ahead};
        }
    };
    saves.addSection({write, read, [this] { passData_.clear(); }});
}

const PassKind& PassManager::data(const std::string& pass) const {
    if (!kinds_.contains(pass)) throw DataError("There is no pass " + pass);
    return kinds_.at(pass);
}

void PassManager::add(const std::string& pass, std::optional<Seconds> length) {
    const Seconds added = length.value_or(data(pass).days * DAY);
    const bool hasEnded = courseOf(pass).left <= 0;
    if (hasEnded) {
        giveThisPass(pass);
        const Seconds now = clock_.timers.steadyTime();
        passData_[pass] = {.paidUntil = now, .endTime = now};
    }
    passData_[pass].endTime += added;
}

PassManager::Course PassManager::courseOf(const std::string& pass) const {
    const auto found = passData_.find(pass);
    if (found == passData_.end()) return {};
    const Seconds unpaidSince = found->second.paidUntil;
    const Seconds unpaidLength = found->second.endTime - unpaidSince;
    const Seconds passed = -clock_.timers.periodLeft(unpaidSince, 0);
    return {.passed = std::min(passed, unpaidLength), .left = unpaidLength - passed};
}

bool PassManager::isEnabled(const std::string& pass) const { return courseOf(pass).left >= 0; }

int PassManager::getDaysLeft(const std::string& pass) const {
    return wholeDays(courseOf(pass).left);
}

int PassManager::getDaysPass(const std::string& pass) const {
    return kinds_.contains(pass) ? wholeDays(courseOf(pass).passed) : 0;
}

std::map<std::string, int> PassManager::getReadyDays() const {
    std::map<std::string, int> ready;
    for (const auto& [pass, kind] : kinds_) {
        if (const int days = getDaysPass(pass)) ready[pass] = days;
    }
    return ready;
}

void PassManager::giveThisPass(const std::string& pass) {
    const int days = getDaysPass(pass);
    if (days == 0) return;
    // The period must be changed first, because granting the gems saves the game. The new period is
    // based on the present time. If the clock was ahead for a while, the old times would pay for
    // the same days again.
    const auto [passed, left] = courseOf(pass);
    const Seconds now = clock_.timers.steadyTime();
    const Seconds end = now + left;
    const Seconds startedDay = passed - days * DAY;
    passData_[pass] = {.paidUntil = std::min(now, end) - startedDay, .endTime = end};
    observer_.dispatchEvent(ADD_GEM, getGemsCount(pass, days));
}

}  // namespace ravel
