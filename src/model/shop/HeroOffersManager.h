// The two lines of timed offers on the map: heroes with their equipment, and towers with training
// cards. Each line has one offer at a time. What the player buys or declines decides which offer
// comes next, and when. The game owns this object, and it is part of the save. Offers only begin
// when the map calls `check`.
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
    /// The parts of the game that this class uses.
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
        Seconds end;  ///< 0 if it has run out, and is offered one last time
        bool isNew = false;
    };
    /// Starts offers if it is time, and drops those that the player can't use any more. Returns the
    /// offers that the map has to show.
    std::vector<Shown> check();
    /// To be called when an offer was bought, or when it has run out and the player has declined
    /// it. Calling this again changes nothing.
    void finish(const std::string& product, bool isBuyed);

    const std::vector<TimedOffer>& offers() const { return offers_; }
    /// Returns the offer for this product, or null if there is none.
    const TimedOffer* getSaleData(std::string_view product) const;
    /// True if the offer is still running and the player can still use it.
    bool isOnSale(const TimedOffer& offer) const;

    /// Prevents the offer's window from opening by itself again for some time.
    void block(const TimedOffer& offer);
    bool isBlocked(const TimedOffer& offer) const;

private:
    struct Line {
        std::string startPlace;  ///< a place on the map; the line begins when it is won
        std::unique_ptr<OfferRules> rules;
    };
    /// What one call of `check` finds.
    struct Visit {
        Seconds length;  ///< the length of all offers that begin now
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
