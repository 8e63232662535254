// The two lines of timed offers on the map: heroes with their equipment, and towers with training
// cards. Each line has one offer at a time. What the player buys or leaves decides what comes next,
// and after how long. The game owns it, and it is part of the save; whoever changes it saves.
// Nothing happens by itself: the map asks whenever it is shown.
// data/shop/README.md explains the tables.
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "model/shop/Offer.h"
#include "services/state/Calendar.h"

namespace ravel {

class CardManager;
class GameData;
class LevelsManager;
class LoadSave;
class Log;
class Notifications;
class Random;
enum class PayType;

enum class OfferLine { Heroes, Towers };

struct TimedOffer : Offer {
    OfferLine line = OfferLine::Heroes;
    std::string offerType{};  ///< "HSG", "HSD" and "SG", or "TU" and "TUD"
    std::string owner{};      ///< the hero or the tower that it is for
    int tier = 1;             ///< from small to big

    bool isCheap() const { return offerType == "HSD" || offerType == "TUD"; }
};

class HeroOffersManager {
public:
    /// The models that it asks and tells.
    struct World {
        Log& log;
        Random& random;
        GameData& data;
        Notifications& notifications;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
        const CardManager& cards;
        const LevelsManager& levels;
    };
    HeroOffersManager(const std::string& dataFolder, LoadSave& saves, const World& world);

    struct Shown {
        const TimedOffer* offer;
        Seconds end;  ///< 0: it has run out, and is offered one last time
        bool isNew = false;
    };
    /// Moves both lines on to the present and answers what the map has to show.
    std::vector<Shown> check();
    /// An offer was bought, or has run out and was left. A second time changes nothing.
    void finish(const std::string& product, bool isBuyed);

    const std::vector<TimedOffer>& offers() const { return offers_; }
    /// Null if no line sells that product.
    const TimedOffer* getSaleData(std::string_view product) const;
    /// It still runs, and there is something new in it for the player.
    bool isOnSale(const TimedOffer& offer) const;

    /// An offer's window opens by itself only once.
    void block(const TimedOffer& offer);
    bool isBlocked(const TimedOffer& offer) const;

private:
    struct Duration {
        Seconds time = 0, random = 0, test = 0;
    };
    struct Next {
        std::string next;
        int x = 0;
    };
    /// What one hero or tower has on offer, from small to big.
    struct Choice {
        std::string owner;
        std::vector<const TimedOffer*> offers;
    };

    void readTable(const Record& file, OfferLine line);
    void readRules(const Record& file);
    void addSection(LoadSave& saves);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);

    Seconds lengthOf(const std::string& duration) const;
    Seconds longestOf(const std::string& duration) const;
    void mendTimes();
    std::vector<Shown> showRunning();
    void start(const TimedOffer* offer, std::vector<Shown>& shown);
    void startDue(std::vector<Shown>& shown);
    void startLines(std::vector<Shown>& shown);
    bool isEmpty(OfferLine line) const;
    void schedule(const TimedOffer* next, Seconds wait, const TimedOffer& ended);
    void waitSomeTime(const TimedOffer& offer);

    std::vector<Choice> choices(std::string_view type) const;
    void sortBySkiped(std::vector<Choice>& choices, std::string_view type) const;
    const TimedOffer* pickAgain(const TimedOffer& offer);

    void startNextOffer(const TimedOffer& ended, bool isBuyed);
    std::string getNextType(const TimedOffer& ended, bool isBuyed);
    const TimedOffer* getItemByType(std::string_view type, int tier);
    const TimedOffer* getCardsOffer(int tier);
    const TimedOffer* firstHeroOffer();

    void startNextTowerOffer(bool isBuyed, const TimedOffer& ended);
    const TimedOffer* getTowerItemByType(std::string_view type, int tier);
    const TimedOffer* tryGetTowerItemByType(std::string_view type, int tier);
    void keepPositions(std::vector<Choice>& choices) const;
    bool isMyTower(const std::string& tower) const;
    const TimedOffer* firstTowerOffer();

    World world_;
    std::vector<TimedOffer> offers_;
    std::map<std::string, Duration> durations_;
    std::map<PayType, std::vector<int>> positions_;
    std::map<std::pair<std::string, bool>, Next> next_;
    std::map<OfferLine, std::string> startPlaces_;
    std::string firstHero_;

    std::map<std::string, Seconds> currentOffers_, nextOffers_;  // by product: the end, the start
    int x_ = 0;                                                  // the tier of the heroes' line
    std::optional<int> y_;                                       // that of the towers'
    std::vector<std::string> skiped_;
    Seconds length_ = 0;  // of what starts in this pass
};

}  // namespace ravel
