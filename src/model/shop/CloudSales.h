// Sales that a server has sent with the start data. The game owns them, and they are part of the
// save. Sales with mistakes are left out, so the player never sees them.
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
    /// The sale as the server has sent it. The save contains it in this form.
    std::shared_ptr<const nlohmann::json> sent{};
};

class CloudSales {
public:
    /// No sale runs longer. If one seems to do so, the server has made a mistake or the clock was
    /// set back.
    static constexpr Seconds LONGEST = 60 * DAY;
    /// The sale's window has no room for more.
    static constexpr std::size_t MAX_PILES = 4, MAX_HEROES = 3;

    struct Models {
        Log& log;
        const GameData& data;
        DataSender& analytics;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
    };
    CloudSales(LoadSave& saves, const Models& models);

    /// Adds one sale or a list of sales. The next save stores them.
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
