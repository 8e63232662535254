// Sales that begin when something happens in the game, each once. The game owns them, and they are
// part of the save. No screen offers them yet.
// data/shop/README.md explains the table.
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
    bool isShowPay = true;                   ///< off: it never begins
    std::vector<std::string> needItems{};    ///< products; one of them must have been bought
    std::vector<std::string> noNeedItems{};  ///< products; none of them may have been bought
    std::string hero{};                      ///< must be with the player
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
        Seconds end;  ///< 0: it has run out, and is offered one last time
    };
    /// Ends sales whose time is over. Answers those that run, and those that have run out since the
    /// last time.
    std::vector<Shown> check();

    /// Whether its event would begin it now.
    bool isDue(const EventSale& sale) const;
    /// Answers when it ends. Running ones with a hero in common are over; `ended` tells of each.
    Seconds start(const EventSale& sale, const std::function<void(const EventSale&)>& ended);
    /// It was bought, or is over.
    void finish(const EventSale& sale);
    bool isOnSale(const EventSale& sale) const;

private:
    EventSale readSale(const std::string& name, const Record& record) const;
    void addSection(LoadSave& saves);
    bool canStillBegin(const EventSale& sale) const;

    Models models_;
    Seconds OFFER_TIME = 0;
    std::vector<EventSale> sales_;
    std::map<std::string, Seconds> currentSales_;  // by name: the end
    std::vector<std::string> buyArray_;            // those that are over
};

}  // namespace ravel
