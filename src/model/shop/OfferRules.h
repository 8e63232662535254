// Decides what a line of timed offers sells: its first offer, the next offer after the player has
// bought or declined one, and the best offer of a type. Each line has its own rules.
// `HeroOffersManager` owns them, and decides when an offer begins.
#pragma once

#include <memory>

#include "model/shop/TimedOffer.h"
#include "services/state/Calendar.h"

namespace ravel {

class CardManager;
class GameData;
class Log;
class Random;

/// A length of time: `time` plus a random number of up to `random` seconds. For testers it is
/// `test`.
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
        /// The products that the player has declined, the latest one last.
        const std::vector<std::string>& skiped;
        const OfferTimes& times;
    };
    OfferRules(const Models& models, OfferType usualType) : usualType(usualType), models(models) {}
    virtual ~OfferRules() = default;

    /// The type of offer that the line usually sells.
    const OfferType usualType;
    /// The size of the line's offers at present, counted from 1. It is 0 until the line has begun.
    int tier = 0;

    /// Returns the first offer of the line.
    virtual const TimedOffer* first() = 0;

    struct Next {
        const TimedOffer* offer;  ///< null if there is nothing to sell
        OfferTime wait;
    };
    /// Returns the offer that follows after `ended`. The tier may change.
    virtual Next next(const TimedOffer& ended, bool isBuyed) = 0;

    /// Returns an offer that suits the player now. It is of this type or, if there is none, of
    /// another type. Returns null if there is nothing left to sell.
    virtual const TimedOffer* pick(OfferType type) = 0;

protected:
    /// The offers for one hero or tower, the smallest first.
    struct Choice {
        std::string owner;
        std::vector<const TimedOffer*> offers;
    };
    /// Returns the offers of this type for each hero or tower, in the order of the data.
    std::vector<Choice> choices(OfferType type) const;
    void removeBought(std::vector<Choice>& choices) const;
    /// Moves heroes and towers whose offers the player has declined to the end of the list. The one
    /// that he has declined last comes last.
    void sortBySkiped(std::vector<Choice>& choices, OfferType type) const;
    /// Returns the offer with the number `size`, counted from 1. If there are fewer offers, returns
    /// the last one.
    static const TimedOffer* offerOfSize(const Choice& choice, int size);

    /// True for the two LOST pay types, which have bought nothing for a week (GameData.h).
    bool isPayerLost() const;

    const Models models;
};

/// `rules` is the content of data/shop/offerRules.json. Each function reads its own part of it.
std::unique_ptr<OfferRules> heroOfferRules(const OfferRules::Models& models, const Record& rules);
std::unique_ptr<OfferRules> towerOfferRules(const OfferRules::Models& models, const Record& rules);

}  // namespace ravel
