// Reminders that the device shows at a later time; each has a key. The game owns this object, and
// the reminders are stored in the save. While the player has switched notifications off, they stay
// in the save, but the device doesn't get them.
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Localization;

/// Passes notifications on to the device. This base class does nothing.
class Notifier {
public:
    virtual ~Notifier() = default;
    virtual void schedule(Seconds /*time*/, const std::string& /*message*/) {}
    virtual void cancelAll() {}
};

class Notifications {
public:
    struct Entry {
        std::string text;  ///< the key of its text
        Seconds time = 0;  ///< when it appears, by the device's clock

        bool operator==(const Entry&) const = default;
    };
    using Entries = std::map<std::string, Entry, std::less<>>;

    Notifications(Notifier& device, LoadSave& saves, GameData& data, Localization& texts,
                  const Calendar& calendar);

    /// Schedules the reminders that ask the player to come back. Call it once, after the save is
    /// loaded.
    void init();
    /// Schedules a reminder, or moves the one that has this key. Does nothing while notifications
    /// are switched off.
    void update(const std::string& key, const std::string& textKey, Seconds delay);
    void remove(std::string_view key);

    /// Switches notifications on or off for the player.
    void setOn(bool isOn);
    /// Deletes past reminders and, unless notifications are switched off, gives all others to the
    /// device again, in the player's present language.
    void resendAllNotifications();

    const Entries& notificationsData() const { return entries_; }

private:
    void schedule(const Entry& entry);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);

    Notifier& device_;
    GameData& data_;
    Localization& texts_;
    const Calendar& calendar_;
    Entries entries_;
};

}  // namespace ravel
