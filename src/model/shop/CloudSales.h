// Sales that a server has sent with the start data. The game owns them, and they are part of the
// save. What is broken, late or out of range is left out, so a server's mistake reaches nobody.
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
    std::string name{};  ///< two of the same name are the same sale
    std::string id{};    ///< for the analytics
    std::string text{};  ///< its title as it stands
    std::string image{};
    std::string hero{};  ///< whose portrait is on its sign
    Seconds time = 0;    ///< when it ends
    /// As the server has sent it, for the save.
    std::shared_ptr<const nlohmann::json> sent{};
};

class CloudSales {
public:
    /// No sale runs longer; what claims to is a mistake, or the clock was set back.
    static constexpr Seconds LONGEST = 60 * DAY;
    /// Its window has no more places.
    static constexpr std::size_t MAX_PILES = 4, MAX_HEROES = 3;

    struct Models {
        Log& log;
        const GameData& data;
        DataSender& analytics;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
    };
    CloudSales(LoadSave& saves, const Models& models);

    /// One sale, or a list of them. The next save stores them.
    void addThisSales(const Record& sent);
    /// Forgets sales that are over, and answers those that run.
    std::vector<CloudSale> checkSale();
    bool isOnSale(const CloudSale& sale) const;

private:
    std::optional<CloudSale> readSale(const Record& record) const;
    void tryToAddSale(const CloudSale& sale);

    Models models_;
    std::vector<CloudSale> sales_;
};

}  // namespace ravel
