// What belongs to the player and to no model in particular: gems, energy, switches, purchases, and
// the game clock. The game owns it. Gems and energy change through the events ADD_GEM and
// ADD_ENERGY only. A model with more to keep adds a SaveSection.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <span>

#include "services/constants/UnitType.h"
#include "services/events/Observer.h"
#include "services/state/Settings.h"
#include "services/state/Timers.h"

namespace ravel {

/// How much a player spends; it chooses their offers. The lost have bought nothing for a week.
enum class PayType { NON_PAYER, MINNOWS, DOLPHIN, WHALE, DOLPHIN_LOST, WHALE_LOST };
std::string_view nameOf(PayType type);

/// The plain fields of the save, called as their keys there, with the values of a new game.
struct StoredFields {
    int gameMode = 1;  ///< 1 to 3
    int score = 0;     ///< the battle's clock in seconds; -1 after it
    // These three are only kept: nothing reads them.
    int stars = 0;
    int crowns = 0;
    bool isLocked = false;

    bool isPolicyOk = false;  ///< the player has given their consent
    int sId = 0;              ///< the version of the server's settings
    /// The helps, hints and one-time questions that were shown, and the kinds of enemies.
    std::vector<std::string> HelpShowerArray;
    /// Paid for a battle whose first wave has not come yet. A run that ends before it has taken
    /// nothing: the next one begins with this energy back.
    int energyAtStake = 0;

    bool isMusicOn = true;
    bool isSoundOn = true;
    bool notifications = true;
    int sessionNum = 0;  ///< completed starts
    /// The variants of split tests, and small marks that features leave for themselves.
    std::map<std::string, std::string, std::less<>> data{{"SLOW_TEST1", "SLOW_ON"},
                                                         {"GDPR_TEST", "GDPR_3"}};
    /// The rooms with a button at the foot of the map, in the order in which they have opened. One
    /// that is shut for a while keeps its place.
    std::vector<std::string> mapButtons;
    /// The analytics events that are sent only once, and were.
    std::vector<std::string> strings;

    // Empty while there is none.
    std::string displayName;
    std::string gamesAccountId;
    std::string latestTransactionId;
    std::string DEVICE_ID;
};

class GameData : public StoredFields {
public:
    static constexpr int MAX_ENERGY = 50;
    /// The factor on a battle's coins in game modes 1 to 3.
    static constexpr std::array<double, 3> gameModeMoneyArray{1, 0.75, 1.2};

    GameData(Scope& scope, Observer& observer, LoadSave& saves, const Calendar& calendar,
             const BuildFlags& flags, const Settings& settings);

    int gems() const { return gems_; }
    int energy() const { return energy_; }

    bool isHelpShown(std::string_view help) const;
    /// `data` has that value: `isMarked("SLOW_TEST1", "SLOW_ON")`.
    bool isMarked(std::string_view mark, std::string_view value) const;
    void setHelpShown(std::string_view help);
    bool isTester() const;

    /// The back end's name for the player; empty while none is known. It outlasts a new game.
    std::string id;

    // ---- the game clock

    /// The device's time, until a server has told its own.
    Seconds getTime() const;
    /// From now to the end of the run, setting the device's clock changes nothing.
    void setServerTime(Seconds serverTime);
    /// When this game was begun.
    Seconds registarTime() const { return registarTime_; }

    Timers timers;

    // ---- purchases

    /// The price of a product in US dollars; set by the owner of the catalogue. Until then all is
    /// 0.
    std::function<double(std::string_view product)> priceOf;

    /// The products that were bought, in order.
    const std::vector<std::string>& items() const { return items_; }
    bool isBuyed(std::string_view product) const;
    bool isPayUser() const { return isPayUser_; }
    double getItemsSum() const { return getItemsSum(items_); }
    double getItemsSum(std::span<const std::string> products) const;
    /// Of what was bought less than `window` ago.
    double getTimeItemsSum(Seconds window) const;

    PayType getPayType() const;
    void setPayType(PayType type) { payType_ = type; }
    /// Records a purchase; `getPayType` may change with it.
    void updatePayTypeByItem(const std::string& product);
    /// Whoever has bought nothing for a week counts as lost from now on.
    void checkPayType();

    // ---- for this run only

    std::string level;    ///< the one that is played or chosen
    bool isGame = false;  ///< a battle runs
    bool isShowHelp = true;
    bool isFullScrin = false;  ///< the game's own window fills the screen
    /// What the server has sent for the map to hand out: names of cards, and plain texts.
    std::vector<std::string> prizeArray, textArray;
    /// What the shop shows, by product.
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
    std::optional<Seconds> serverOffset_;  // device minus server, when they first met
    Seconds registarTime_ = 0;

    std::vector<std::string> items_;
    std::vector<Purchase> purchases_;
    bool isPayUser_ = false;
    std::optional<PayType> payType_;
};

}  // namespace ravel
