// Sales that a server has sent when the game started. The game owns this object, and it is part of
// the save. Sales with mistakes are left out, so the player never sees them.
#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>

#include "model/shop/Offer.h"
#include "services/state/Calendar.h"

namespace ravel {

class DataSender;
class GameData;
class LoadSave;
class Log;

struct CloudSale : Offer {
    std::string name{};  ///< two sales of the same name are the same sale
    std::string id{};    ///< only for the analytics
    std::string text{};  ///< its title, not a text key
    std::string image{};
    std::string hero{};  ///< the hero whose portrait is on its sign
    Seconds time = 0;    ///< when it ends
    /// The sale as the server has sent it. This is also how it is saved.
    std::shared_ptr<const nlohmann::json> sent{};
};

class CloudSales {
public:
    /// The longest time that a sale can run. If a sale seems to run longer, the server has made a
    /// mistake, or the clock was set back.
    static constexpr Seconds LONGEST = 60 * DAY;
    /// The window of a sale has no room for more than this.
    static constexpr std::size_t MAX_PILES = 4, MAX_HEROES = 3;

    struct Models {
        Log& log;
        const GameData& data;
        DataSender& analytics;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
    };
    CloudSales(LoadSave& saves, const Models& models);

    /// Adds one sale or a list of sales. They are stored with the next save.
    void addThisSales(const Record& sent);
    /// Deletes the sales that are over, and returns those that the player can buy.
    std::vector<CloudSale> checkSale();
    bool isOnSale(const CloudSale& sale) const;

private:
    std::optional<CloudSale> readSale(const Record& record) const;
    void tryToAddSale(const CloudSale& sale);

    Models models_;
    std::vector<CloudSale> sales_;
};

}  // namespace ravel
