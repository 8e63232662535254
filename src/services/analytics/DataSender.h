// Reports to analytics how the game is used. No call fails or waits, and the game doesn't depend on
// whether the reports arrive. The gems of a new game and the first uncaught error are reported
// automatically; changes of gems and energy only go to the debug log.
#pragma once

#include "services/analytics/Analytics.h"
#include "services/analytics/AnalyticsNames.h"
#include "services/events/Observer.h"

namespace ravel {

class CloudManager;
class Debuger;
class GameData;
class LoadSave;
struct DeviceFacts;

class DataSender : public AnalyticsNames {
public:
    DataSender(Analytics& service, Debuger& debuger, GameData& data, const DeviceFacts& device);

    /// Starts the automatic reports. The game calls this as soon as all its parts exist.
    void watch(Scope& scope, Log& log, Observer& observer, LoadSave& saves);
    /// Configures the analytics service as soon as it can be reached. Call it once, after the save
    /// is loaded.
    void init(Scope& scope, CloudManager& cloud);
    /// False in a simulator: there nothing is reported, and `send` only writes to the debug log.
    bool isShowIt() const;
    /// True on Android only, since the analytics service doesn't exist for other systems.
    bool isAnalyticsEnabled() const;

    /// Writes a line to the debug log. Only AD events also go to the analytics service, with their
    /// fields `Type`, `Placement` and `Status`.
    void send(std::string_view event, const Facts& fields = {});
    Signal<std::string_view, const Facts&> sent;

    void sendDesignEvent(std::string_view category, std::string_view name,
                         std::optional<double> value = {});
    // `sendUniqueDesignEvent` and `progressEvent` send each name only once for each save. The sent
    // names are stored with the next save.
    void sendUniqueDesignEvent(std::string_view category, std::string_view name,
                               std::optional<double> value = {});
    /// Reports a step of the tutorial. Steps that come before "1_s_level" are ignored.
    void progressEvent(std::string_view step);

    enum class Progression { Start, Fail, Complete };
    void addProgressionEvent(Progression status, std::string_view level);
    /// Reports that an enemy has reached the end of its road.
    void addBalanceEvent(std::string_view level, int wave, int line, int unitType);

    // `addGems` and `removeGems` only report where gems came from or went to. The event ADD_GEM
    // changes the number of the player's gems.
    void addGems(int amount, std::string_view itemType, std::string_view itemId);
    void removeGems(int amount, std::string_view itemType, std::string_view itemId);

    void logError(std::string_view severity, std::string message);
    // Nothing in the game calls the next two functions yet.
    /// Assigns the player to a group; `dimension` is 1 to 3.
    void setDimension(int dimension, std::string_view value);
    /// Returns `fields` and adds five facts: whether the player pays, and when and how long ago the
    /// player began the game, each also in days.
    Facts addSomeData(Facts fields) const;

private:
    void report(Analytics::Report report);
    void reportDesign(std::string id, std::optional<double> value = {});
    void sendGemFlow(Name event, std::string_view flow, int amount, std::string_view itemType,
                     std::string_view itemId);
    void reportCrash(const std::string& problem);
    bool wasSent(std::string_view name) const;
    void markAsSent(std::string_view name);

    Analytics& service_;
    Debuger& debuger_;
    GameData& data_;
    const DeviceFacts& device_;
    bool hasCrashed_ = false;
};

}  // namespace ravel
