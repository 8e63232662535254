// Decides what a line of timed offers sells: the first offer, the one that follows after the player
// has bought or declined an offer, and the best one of a type. Each line has its own rules.
// `HeroOffersManager` owns them, and decides when something is offered.
#pragma once

#include <memory>

#include "model/shop/TimedOffer.h"
#include "services/state/Calendar.h"

namespace ravel {

class CardManager;
class GameData;
class Log;
class Random;

/// A duration: `time` plus up to `random` seconds, or `test` for testers.
struct OfferTime {
    Seconds time = 0, random = 0, test = 0;

    Seconds longest() const { return std::max(time + random, test); }
};

struct OfferTimes {
    OfferTime length;     ///< how long an offer runs
    OfferTime firstWait;  ///< the pause after the first hero offer, bought or declined
    OfferTime heroWait;   ///< the pause after buying any later hero offer
    OfferTime towerWait;  ///< the pause after buying a tower offer
    OfferTime skipWait;   ///< the pause after declining an offer of either line
    OfferTime block;      ///< how long an offer's window may not open by itself again
};

class OfferRules {
public:
    struct Models {
        Log& log;
        Random& random;
        const GameData& data;
        const HeroDataManager& heroes;
        const CardManager& cards;
        const std::vector<TimedOffer>& offers;
        /// The products that the player has declined, in this order.
        const std::vector<std::string>& skiped;
        const OfferTimes& times;
    };
    OfferRules(const Models& models, OfferType usualType) : usualType(usualType), models(models) {}
    virtual ~OfferRules() = default;

    /// The type of offer that the line sells by default.
    const OfferType usualType;
    /// How big the line's offers are at present, from 1; 0 until the line has begun.
    int tier = 0;

    /// Returns the first offer of the line.
    virtual const TimedOffer* first() = 0;

    struct Next {
        const TimedOffer* offer;  ///< null if there is nothing to sell
        OfferTime wait;
    };
    /// Returns what follows after an offer has ended, and changes the tier.
    virtual Next next(const TimedOffer& ended, bool isBuyed) = 0;

    /// Returns an offer of this type that suits the player now, or else one of another type.
    /// Returns null if there is nothing left to sell.
    virtual const TimedOffer* pick(OfferType type) = 0;

protected:
    /// The offers for one hero or tower, from small to big.
    struct Choice {
        std::string owner;
        std::vector<const TimedOffer*> offers;
    };
    /// Returns the offers of this type for each hero or tower, in the order of the table.
    std::vector<Choice> choices(OfferType type) const;
    void removeBought(std::vector<Choice>& choices) const;
    /// Moves heroes or towers that the player has declined to the end, the latest one last.
    void sortBySkiped(std::vector<Choice>& choices, OfferType type) const;
    /// Returns the offer with this number, counted from 1, or the last one if there are fewer.
    static const TimedOffer* offerOfSize(const Choice& choice, int size);

    /// True if the player has bought something before, but nothing for a week.
    bool isPayerLost() const;

    const Models models;
};

/// `rules` is the content of data/shop/offerRules.json. Each function reads its own part of it.
std::unique_ptr<OfferRules> heroOfferRules(const OfferRules::Models& models, const Record& rules);
std::unique_ptr<OfferRules> towerOfferRules(const OfferRules::Models& models, const Record& rules);

}  // namespace ravel
