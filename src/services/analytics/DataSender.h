// What the game tells about its use. The game owns it, nothing depends on whether it is heard, and
// no call fails or waits. Changes of gems and energy, a new game's gems and the first uncaught
// error it reports by itself.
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

    /// For the game, once it is made: from now on it listens for what it reports by itself.
    void watch(Scope& scope, Log& log, Observer& observer, LoadSave& saves);
    /// Configures the service as soon as it can be reached. Once, after the save is loaded.
    void init(Scope& scope, CloudManager& cloud);
    /// Whether anything is reported at all. In a simulator nothing is, and `send` only writes to
    /// the log.
    bool isShowIt() const;
    /// The service exists on Android alone; elsewhere it hears nothing.
    bool isAnalyticsEnabled() const;

    /// A line in the debug log. Only AD, with `Type`, `Placement` and `Status`, goes further.
    void send(std::string_view event, const Facts& fields = {});
    Signal<std::string_view, const Facts&> sent;

    void sendDesignEvent(std::string_view category, std::string_view name,
                         std::optional<double> value = {});
    // These two send each name once in the life of a save, and remember it with the next saving.
    void sendUniqueDesignEvent(std::string_view category, std::string_view name,
                               std::optional<double> value = {});
    /// A step of the tutorial. All that come before "1_s_level" are dropped.
    void progressEvent(std::string_view step);

    enum class Progression { Start, Fail, Complete };
    void addProgressionEvent(Progression status, std::string_view level);
    /// An enemy has got through.
    void addBalanceEvent(std::string_view level, int wave, int line, int unitType);

    // These tell where gems came from and went to; ADD_GEM is what gives and takes them.
    void addGems(int amount, std::string_view itemType, std::string_view itemId);
    void removeGems(int amount, std::string_view itemType, std::string_view itemId);

    void logError(std::string_view severity, std::string message);
    // Nothing in the game calls these two yet.
    /// Sorts the player into a group; `dimension` is 1 to 3.
    void setDimension(int dimension, std::string_view value);
    /// `fields`, and whether the player pays and for how long they have played.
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
