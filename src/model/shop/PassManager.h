// Gem passes. The player buys a pass for some days, earns gems for every whole day, and can collect
// them at any time. The game owns this object, and it is part of the save.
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

/// What a pass contains. data/shop/README.md explains these fields.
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

    /// Makes a running pass longer. Without `length`, it becomes longer by the pass's own length.
    /// If the pass has ended, this first pays for the days that weren't collected, and then starts
    /// it again.
    void add(const std::string& pass, std::optional<Seconds> length = {});
    bool isEnabled(const std::string& pass) const;
    /// Returns how many whole days are left. On the last day this is 0.
    int getDaysLeft(const std::string& pass) const;

    /// Returns the number of days whose gems the player can collect.
    int getDaysPass(const std::string& pass) const;
    /// Returns `getDaysPass` for each pass, but only if it isn't 0.
    std::map<std::string, int> getReadyDays() const;
    /// Pays the gems for all days of `getDaysPass`, which also saves the game.
    void giveThisPass(const std::string& pass);

private:
    struct Period {
        Seconds paidUntil = 0;  // the time up to which gems were paid
        Seconds endTime = 0;
    };
    /// `passed` is the time for which gems weren't paid yet. `left` is the time until the pass
    /// ends. It is negative if the pass has ended.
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
