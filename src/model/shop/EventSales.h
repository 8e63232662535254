// Sales that begin when something happens in the game. Each sale begins only once. The game owns
// this object, and it is part of the save. No screen offers these sales yet. data/shop/README.md
// explains their table.
#pragma once

#include <map>

#include "model/quests/TaskDefinition.h"
#include "model/shop/Offer.h"
#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Notifications;

struct EventSale : Offer {
    std::string name{};
    EventSpec trigger{};
    bool isShowPay = true;                   ///< if false, it never begins
    std::vector<std::string> needItems{};    ///< products; one of them must have been bought
    std::vector<std::string> noNeedItems{};  ///< products; none of them may have been bought
    std::string hero{};                      ///< the player must own this hero
};

class EventSales {
public:
    struct Models {
        GameData& data;
        Notifications& notifications;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
    };
    EventSales(const std::string& dataFolder, LoadSave& saves, const Models& models);

    const std::vector<EventSale>& all() const { return sales_; }

    struct Shown {
        const EventSale* sale;
        Seconds end;  ///< 0 if it has run out, and is offered one last time
    };
    /// Ends sales whose time is over. Returns the sales that are still running or have run out
    /// since the last call, if `isWanted` is true for them.
    std::vector<Shown> check();

    /// True if the sale would begin now if the event that triggers it happened.
    bool isDue(const EventSale& sale) const;
    /// Starts a sale and returns when it will end. Running sales with one of the same heroes are
    /// ended, and `ended` is called for each of them.
    Seconds start(const EventSale& sale, const std::function<void(const EventSale&)>& ended);
    /// Ends a sale for good, for example because it was bought or has run out.
    void finish(const EventSale& sale);
    bool isOnSale(const EventSale& sale) const;

private:
    EventSale readSale(const std::string& name, const Record& record) const;
    void addSection(LoadSave& saves);
    bool canStillBegin(const EventSale& sale) const;

    Models models_;
    Seconds OFFER_TIME = 0;
    std::vector<EventSale> sales_;
    std::map<std::string, Seconds> currentSales_;  // by name: when the sale ends
    std::vector<std::string> buyArray_;            // the names of sales that are over
};

}  // namespace ravel
