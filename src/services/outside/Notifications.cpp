/*
 * Keeps the reminders in a map and copies them to a device that can only add one or cancel all. A
 * new reminder is therefore added alone, while moving or removing one cancels everything and sends
 * the map again. The constructor registers a save section that writes and reads the map, with
 * times turned into dates and back. The object must thus exist before the save is loaded, and
 * `init` comes after that.
 */
#include "services/outside/Notifications.h"

#include <chrono>

#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

namespace chrono = std::chrono;

/// Saves store the time as a date in UTC.
Json dateOf(Seconds time) {
    // Rounds down to midnight, and the rest gives the time of day. For example, 90061 is day 1
    // with 3661 seconds left: 2 January 1970, 01:01:01. Weekdays count from 1 for Sunday and days
    // of the year from 1, so that date has `wday` 6 and `yday` 2.
    const auto day = chrono::floor<chrono::days>(chrono::sys_seconds(chrono::seconds(time)));
    const chrono::year_month_day date(day);
    const Seconds ofDay = time - day.time_since_epoch().count() * DAY;
    return {{"year", static_cast<int>(date.year())},
            {"month", static_cast<unsigned>(date.month())},
            {"day", static_cast<unsigned>(date.day())},
            {"hour", ofDay / HOUR},
            {"min", ofDay % HOUR / MINUTE},
            {"sec", ofDay % MINUTE},
            {"wday", chrono::weekday(day).c_encoding() + 1},
            {"yday", (day - chrono::sys_days(date.year() / 1 / 1)).count() + 1},
            {"isdst", false}};
}

Seconds timeOf(const Json& date) {
    // A missing part takes its least value and others are forced into their range, so month 13
    // becomes 12. A date without any parts gives 0, which `schedule` skips as past.
    const auto part = [&date](std::string_view key, int least, int most) {
        return std::clamp(valueOr(date, key, least), least, most);
    };
    // A day beyond the end of its month runs on into the next one: 31 February 2023 becomes 3
    // March.
    const chrono::sys_days day =
        chrono::year(part("year", 1970, 9999)) / part("month", 1, 12) / part("day", 1, 31);
    return day.time_since_epoch().count() * DAY + part("hour", 0, 23) * HOUR +
           part("min", 0, 59) * MINUTE + part("sec", 0, 59);
}

}  // namespace

Notifications::Notifications(Notifier& device, LoadSave& saves, GameData& data, Localization& texts,
                             const Calendar& calendar)
    : device_(device), data_(data), texts_(texts), calendar_(calendar) {
    saves.addSection({
        .write = [this](Json& record) { write(record); },
        .read = [this](const Json& record) { read(record); },
        .newGame =
            [this] {
                entries_.clear();
                device_.cancelAll();
            },
    });
}

void Notifications::init() {
    remove("DAY_GAME");  // it calls the player back to the Chest Road, and they are back now
    // An hour early, so that the reminder comes before the player's usual time to play.
    for (const int days : {2, 3, 7}) {
        const std::string number = std::to_string(days);
        // For 2 days the delay is 47 hours. The key is the same at each start, so an old reminder
        // is moved, not doubled.
        update("DAY_" + number, "notification_day_" + number, days * DAY - HOUR);
    }
}

void Notifications::update(const std::string& key, const std::string& textKey, Seconds delay) {
    if (!data_.notifications) return;
    const Seconds now = calendar_.now();
    Entry& entry = entries_[key];
    // Must be read before the entry is overwritten. A new key has time 0 and a past reminder has
    // already left the device, so neither needs a full resend.
    const bool wasScheduled = entry.time > now;
    entry = {.text = textKey, .time = now + delay};
    // A device can't cancel a single notification, only all of them.
    if (wasScheduled) {
        resendAllNotifications();
    } else {
        schedule(entry);
    }
}

void Notifications::remove(std::string_view key) {
    if (entries_.erase(std::string(key)) > 0) resendAllNotifications();
}

void Notifications::setOn(bool isOn) {
    // Set before the resend, because `schedule` checks it: when switching off, only the cancelling
    // takes effect.
    data_.notifications = isOn;
    resendAllNotifications();
}

void Notifications::resendAllNotifications() {
    device_.cancelAll();
    std::erase_if(entries_,
                  [now = calendar_.now()](const auto& entry) { return entry.second.time < now; });
    for (const auto& [key, entry] : entries_) schedule(entry);
}

void Notifications::schedule(const Entry& entry) {
    if (!data_.notifications || entry.time < calendar_.now()) return;
    device_.schedule(entry.time, texts_.getText(entry.text));
}

void Notifications::write(Json& record) const {
    Json& stored = record["notificationsData"];
    // Starts from an empty object, so that removed reminders also vanish from the record.
    stored = Json::object();
    for (const auto& [key, entry] : entries_) {
        stored[key] = {{"text", entry.text}, {"time", dateOf(entry.time)}};
    }
}

void Notifications::read(const Json& record) {
    entries_.clear();
    for (const auto& [key, entry] : members(record, "notificationsData")) {
        const auto text = valueOr<std::string>(entry, "text", "");
        if (!text.empty()) entries_[key] = {text, timeOf(member(entry, "time"))};
    }
    // `LoadSave` calls the function `newGame` above before each `read`, so the device has no
    // notifications at this point.
    for (const auto& [key, entry] : entries_) schedule(entry);
}

}  // namespace ravel
