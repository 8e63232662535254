// The two lines of timed offers on the map: heroes with their equipment, and towers with
// training cards. Each line has one offer at a time. What the player buys or declines decides what
// comes next, and after how long. The game owns it, and it is part of the save. Nothing happens
// by itself: the map asks whenever it is shown.
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>

#include "model/shop/OfferRules.h"

namespace ravel {

class LevelsManager;
class LoadSave;
class Notifications;

class HeroOffersManager {
public:
    /// The models that it asks and tells.
    struct Models {
        Log& log;
        Random& random;
        GameData& data;
        Notifications& notifications;
        const CardTypes& cardTypes;
        const HeroDataManager& heroes;
        const CardManager& cards;
        const LevelsManager& levels;
    };
    HeroOffersManager(const std::string& dataFolder, LoadSave& saves, const Models& models);

    struct Shown {
        const TimedOffer* offer;
        Seconds end;  ///< 0: it has run out, and is offered one last time
        bool isNew = false;
    };
    /// Moves both lines on to the present and answers what the map has to show.
    std::vector<Shown> check();
    /// An offer was bought, or has run out and was declined. A second time changes nothing.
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
    struct Line {
        std::string startPlace;  ///< of the map; the line begins once that is won
        std::unique_ptr<OfferRules> rules;
    };
    /// What one look at the map finds.
    struct Visit {
        Seconds length;  ///< of whatever begins now
        std::vector<Shown> shown{};
    };

    void readRules(const Record& file);
    void addSection(LoadSave& saves);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);

    OfferRules& rulesOf(const TimedOffer& offer) { return *lines_.at(offer.line).rules; }
    Seconds drawTime(const OfferTime& time) const;
    Seconds leftUntil(Seconds end) const;
    void showRunning(Visit& visit);
    void startDue(Visit& visit);
    void startLines(Visit& visit);
    void start(const TimedOffer* offer, Visit& visit);
    bool hasNoOffer(OfferLine line) const;
    void waitSomeTime(const TimedOffer& offer);

    Models models_;
    std::vector<TimedOffer> offers_;
    OfferTimes times_;
    std::map<OfferLine, Line> lines_;

    std::map<std::string, Seconds> currentOffers_, nextOffers_;  // by product: the end, the start
    std::vector<std::string> skiped_;
};

}  // namespace ravel
