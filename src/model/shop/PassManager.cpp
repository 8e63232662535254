#include "model/shop/PassManager.h"

#include "engine/Record.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

int wholeDays(Seconds time) { return static_cast<int>(std::max<Seconds>(time, 0) / DAY); }

/// Within a few centuries, so that the gems for any span fit their number.
Seconds readMoment(const Json& stored, std::string_view key) {
    return std::clamp<Seconds>(valueOr<Seconds>(stored, key, 0), 0, 100'000 * DAY);
}

}  // namespace

PassManager::PassManager(const std::string& dataFolder, Observer& observer, LoadSave& saves,
                         const GameData& clock)
    : observer_(observer), clock_(clock) {
    const Record file = Record::load(dataFolder + "/shop/passes.json");
    for (const auto& [name, own] : file["passes"].members()) {
        const Record record = own.over(file["common"]);
        kinds_[name] = {.days = record.get<int>("days"),
                        .gemsPerDay = record.get<int>("gemsPerDay"),
                        .gems = record.get<int>("gems"),
                        .cards = record.maybe<std::string>("cards"),
                        .node = record.maybe<std::string>("node")};
        record.done();
    }
    file.done();
    addSection(saves);
}

void PassManager::addSection(LoadSave& saves) {
    const auto write = [this](Json& record) {
        Json& stored = objectAt(record, "save")["passData"] = Json::object();
        for (const auto& [pass, period] : passData_) {
            stored[pass] = {{"getTime", period.getTime}, {"endTime", period.endTime}};
        }
    };
    const auto read = [this](const Json& record) {
        passData_.clear();
        for (const auto& [pass, stored] : members(member(record, "save"), "passData")) {
            const Seconds end = readMoment(stored, "endTime");
            // Counted from 1970, a damaged record would pay for twenty thousand days.
            const Seconds paid = readMoment(stored, "getTime");
            passData_[pass] = {paid > 0 ? paid : std::min(end, clock_.getTime()), end};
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
    const Seconds now = clock_.getTime();
    periodOf(pass);
    Period& period = passData_[pass];
    if (now >= period.endTime) {
        giveThisPass(pass);
        period = {now, now};
    }
    period.endTime += added;
}

PassManager::Period* PassManager::periodOf(const std::string& pass) {
    const auto found = passData_.find(pass);
    if (found == passData_.end()) return nullptr;
    Period& period = found->second;
    // What is paid for lies in the past. If not, the period began by another clock, and moves here.
    const Seconds before = period.getTime;
    clock_.timers.cut(period.getTime, 0);
    period.endTime -= before - period.getTime;
    return &period;
}

bool PassManager::isEnabled(const std::string& pass) {
    const Period* period = periodOf(pass);
    return period && clock_.getTime() <= period->endTime;
}

int PassManager::getDaysLeft(const std::string& pass) {
    const Period* period = periodOf(pass);
    return period ? wholeDays(period->endTime - clock_.getTime()) : 0;
}

int PassManager::getDaysPass(const std::string& pass) {
    const Period* period = periodOf(pass);
    if (!period || !kinds_.contains(pass)) return 0;
    return wholeDays(std::min(clock_.getTime(), period->endTime) - period->getTime);
}

std::map<std::string, int> PassManager::getReadyDays() {
    std::map<std::string, int> ready;
    for (const auto& [pass, kind] : kinds_) {
        if (const int days = getDaysPass(pass)) ready[pass] = days;
    }
    return ready;
}

void PassManager::giveThisPass(const std::string& pass) {
    const int days = getDaysPass(pass);
    if (days == 0) return;
    // First, so that the save which the gems cause has both.
    passData_[pass].getTime += days * DAY;
    observer_.dispatchEvent(ADD_GEM, getGemsCount(pass, days));
}

}  // namespace ravel
