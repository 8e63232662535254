// The player's data that belongs to no other model: gems, energy, switches, purchases, and the game
// clock. The game owns this object. Gems and energy change only through the events ADD_GEM and
// ADD_ENERGY.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <span>

#include "services/constants/UnitType.h"
#include "services/events/Observer.h"
#include "services/state/Settings.h"
#include "services/state/Timers.h"

namespace ravel {

/// How much money the player spends, which decides what they are offered. The two LOST types have
/// bought nothing for a week.
enum class PayType { NON_PAYER, MINNOWS, DOLPHIN, WHALE, DOLPHIN_LOST, WHALE_LOST };
std::string_view nameOf(PayType type);

/// The simple fields of the save. Their names are the keys in the save, and their defaults are the
/// values of a new game.
struct StoredFields {
    int gameMode = 1;  ///< 1 to 3
    int score = 0;     ///< the seconds of the current battle; -1 after it
    // The next three are kept in the save, but nothing uses them.
    int stars = 0;
    int crowns = 0;
    bool isLocked = false;

    bool isPolicyOk = false;  ///< the player has accepted the privacy policy
    int sId = 0;              ///< the version of the server's settings
    /// The hints, stories and one-time questions that were shown, and the types of enemies that the
    /// player has met.
    std::vector<std::string> HelpShowerArray;
    /// Energy that was paid for a battle whose first wave hasn't begun. If the game ends before
    /// that, the player gets it back at the next start.
    int energyAtStake = 0;

    bool isMusicOn = true;
    bool isSoundOn = true;
    bool notifications = true;
    int sessionNum = 0;  ///< how often the game was started completely
    /// The player's groups in split tests, and notes that features store for themselves.
    std::map<std::string, std::string, std::less<>> data{{"SLOW_TEST1", "SLOW_ON"},
                                                         {"GDPR_TEST", "GDPR_3"}};
    /// The rooms that have a button at the bottom of the map, in the order in which they opened. A
    /// room keeps its position while it is closed for a while.
    std::vector<std::string> mapButtons;
    /// The analytics events that are sent only once, and were sent already.
    std::vector<std::string> strings;

    // These are empty if unknown.
    std::string displayName;
    std::string gamesAccountId;
    std::string latestTransactionId;
    std::string DEVICE_ID;
};

class GameData : public StoredFields {
public:
    static constexpr int MAX_ENERGY = 50;
    /// The factor for the coins of a battle in game modes 1 to 3.
    static constexpr std::array<double, 3> gameModeMoneyArray{1, 0.75, 1.2};

    GameData(Scope& scope, Observer& observer, LoadSave& saves, const Calendar& calendar,
             const BuildFlags& flags, const Settings& settings);

    int gems() const { return gems_; }
    int energy() const { return energy_; }

    bool hasSeen(std::string_view help) const;
    /// True if `data` contains this value: `isMarked("SLOW_TEST1", "SLOW_ON")`.
    bool isMarked(std::string_view mark, std::string_view value) const;
    void markSeen(std::string_view help);
    bool isTester() const;

    /// The player's id on the server; empty if there is none. A new game keeps it.
    std::string id;

    // ---- the game clock

    /// Returns the device's time until `setServerTime` is called.
    Seconds getTime() const;
    /// From this call until the program ends, changing the device's clock has no effect.
    void setServerTime(Seconds serverTime);
    /// The time at which the player began this game.
    Seconds registarTime() const { return registarTime_; }

    Timers timers;

    // ---- purchases

    /// Returns the price of a product in US dollars. The game sets this function; before that, all
    /// prices are 0.
    std::function<double(std::string_view product)> priceOf;

    /// The products that were bought, oldest first.
    const std::vector<std::string>& items() const { return items_; }
    bool isBuyed(std::string_view product) const;
    bool isPayUser() const { return isPayUser_; }
    double getItemsSum() const { return getItemsSum(items_); }
    double getItemsSum(std::span<const std::string> products) const;
    /// The price of everything that was bought less than `window` ago.
    double getTimeItemsSum(Seconds window) const;

    PayType getPayType() const;
    void setPayType(PayType type) { payType_ = type; }
    /// Records a purchase, which may also change the result of `getPayType`.
    void updatePayTypeByItem(const std::string& product);
    /// Changes DOLPHIN and WHALE to the LOST types if the player has bought nothing for a week.
    void checkPayType();

    // ---- not stored in the save

    std::string level;    ///< the level that is being played, or was chosen
    bool isGame = false;  ///< a battle is running
    bool isShowHelp = true;
    bool isFullScrin = false;  ///< the window fills the screen
    /// Gifts that the server has sent: names of cards, and texts. The map gives them to the player.
    std::vector<std::string> prizeArray, textArray;
    /// The prices for analytics, by product. Nothing fills them in yet.
    std::map<std::string, double, std::less<>> prices;
    std::string currency = "USD";

private:
    struct Purchase {
        std::string item;
        Seconds time;
    };

    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);
    void writePurchases(nlohmann::json& save) const;
    void readPurchases(const nlohmann::json& save);
    double price(std::string_view product) const { return priceOf ? priceOf(product) : 0; }

    const Calendar& calendar_;
    const BuildFlags& flags_;
    const Settings& settings_;
    int gems_ = 0;
    int energy_ = MAX_ENERGY;

    Scope serverClock_;
    std::optional<Seconds> gameTime_;
    // The device's time minus the server's, when the two were first compared.
    std::optional<Seconds> serverOffset_;
    Seconds registarTime_ = 0;

    std::vector<std::string> items_;
    std::vector<Purchase> purchases_;
    bool isPayUser_ = false;
    std::optional<PayType> payType_;
};

}  // namespace ravel
