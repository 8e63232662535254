// Gem passes: bought periods in which every whole day earns gems, to be collected whenever the
// player likes. The game owns it, and it is part of the save. Days go by the game clock.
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

/// data/shop/README.md explains it.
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

    /// Makes a running pass longer, by its own length unless told another. One that has ended pays
    /// for the days that were not collected, and begins anew.
    void add(const std::string& pass, std::optional<Seconds> length = {});
    bool isEnabled(const std::string& pass) const;
    /// Whole days, so 0 on its last one.
    int getDaysLeft(const std::string& pass) const;

    /// How many days wait to be collected.
    int getDaysPass(const std::string& pass) const;
    /// For every pass with days to collect, how many they are.
    std::map<std::string, int> getReadyDays() const;
    /// Pays for them, which saves.
    void giveThisPass(const std::string& pass);

private:
    struct Period {
        Seconds paidUntil = 0;  // it is paid up to here
        Seconds endTime = 0;
    };
    /// How much of a period is to be paid for, and how much is to come; less than 0 once it is
    /// over.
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
