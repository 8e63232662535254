// Gem passes. The player buys a pass for some days of the game clock, earns gems for every whole
// day, and can collect them at any time. The game owns the passes, and they are part of the save.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Observer;

inline constexpr const char* PASS_NORMAL = "PASS_NORMAL";
inline constexpr const char* PASS_VIP = "PASS_VIP";

/// data/shop/README.md explains these fields.
struct PassKind {
    int days = 0;
    int gemsPerDay = 0;
    int gems = 0;
    std::optional<std::string> cards;
    std::optional<std::string> node;
};

class PassManager {
public:
    PassManager(const std::string& dataFolder, Observer& observer, LoadSave& saves,
                GameData& clock);

    /// Throws if there is no such pass.
    const PassKind& data(const std::string& pass) const;
    int getGemsCount(const std::string& pass, int days) const {
        return days * data(pass).gemsPerDay;
    }

    /// Makes a running pass longer, by `length` or else by the pass's own length. If the pass has
    /// ended, this pays the days that weren't collected and starts it again.
    void add(const std::string& pass, std::optional<Seconds> length = {});
    bool isEnabled(const std::string& pass) const;
    /// Returns the number of whole days, which is 0 on the last day.
    int getDaysLeft(const std::string& pass) const;

    /// Returns the number of days whose gems the player can collect.
    int getDaysPass(const std::string& pass) const;
    /// Returns this number for each pass that has such days.
    std::map<std::string, int> getReadyDays() const;
    /// Pays the gems for these days, which also saves the game.
    void giveThisPass(const std::string& pass);

private:
    struct Period {
        Seconds paidUntil = 0;  // the time up to which gems were paid
        Seconds endTime = 0;
    };
    /// `passed` is the time for which gems weren't paid yet. `left` is the time until the end of
    /// the period, and negative once it is over.
    struct Course {
        Seconds passed = 0, left = -1;
    };

    void addSection(LoadSave& saves);
    Course courseOf(const std::string& pass) const;

    Observer& observer_;
    GameData& clock_;
    std::map<std::string, PassKind> kinds_;
    std::map<std::string, Period> passData_;
};

}  // namespace ravel
