// Reminders that the device shows at a later time, each known by a key. The game owns it, and its
// record is stored with the next save. While the player's switch is off the record is still kept,
// but the device is given nothing.
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Localization;

/// The device's side. This class itself forgets what it is given.
class Notifier {
public:
    virtual ~Notifier() = default;
    virtual void schedule(Seconds /*time*/, const std::string& /*message*/) {}
    virtual void cancelAll() {}
};

class Notifications {
public:
    struct Entry {
        std::string text;  ///< a key of the texts
        Seconds time = 0;  ///< by the device's calendar

        bool operator==(const Entry&) const = default;
    };
    using Entries = std::map<std::string, Entry, std::less<>>;

    Notifications(Notifier& device, LoadSave& saves, GameData& data, Localization& texts,
                  const Calendar& calendar);

    /// Plans the reminders that ask the player to come back. Once, after the save is loaded.
    void init();
    /// Plans one, or moves the one of that key. Does nothing while the switch is off.
    void update(const std::string& key, const std::string& textKey, Seconds delay);
    void remove(std::string_view key);

    /// The player's switch.
    void setOn(bool isOn);
    /// Gives the device anew all that lies ahead, in the present language, and forgets the rest.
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
