// How a line of timed offers chooses what it sells: what it begins with, what follows when the
// player has bought or declined an offer, and which of a kind he is shown. Each line has rules of
// its own. `HeroOffersManager` owns them, and decides when something is offered.
#pragma once

#include <memory>

#include "model/shop/TimedOffer.h"
#include "services/state/Calendar.h"

namespace ravel {

class CardManager;
class GameData;
class Log;
class Random;

/// How long something takes: up to `random` seconds more than `time`, or `test` for testers.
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
    OfferTime block;      ///< until an offer's window may open by itself again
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
        /// The products that were declined, in order.
        const std::vector<std::string>& skiped;
        const OfferTimes& times;
    };
    OfferRules(const Models& models, OfferType usualType) : usualType(usualType), models(models) {}
    virtual ~OfferRules() = default;

    /// What the line sells unless something speaks for another kind.
    const OfferType usualType;
    /// How big its offers are by now, from 1 on; 0 until the line has begun.
    int tier = 0;

    /// What the line begins with.
    virtual const TimedOffer* first() = 0;

    struct Next {
        const TimedOffer* offer;  ///< null if there is nothing to sell
        OfferTime wait;
    };
    /// The line has ended that offer, and its tier moves.
    virtual Next next(const TimedOffer& ended, bool isBuyed) = 0;

    /// One of that kind as the player is now, or else of another; null if nothing is left to sell.
    virtual const TimedOffer* pick(OfferType type) = 0;

protected:
    /// What one hero or tower has on offer, from small to big.
    struct Choice {
        std::string owner;
        std::vector<const TimedOffer*> offers;
    };
    /// In the order of the table.
    std::vector<Choice> choices(OfferType type) const;
    void removeBought(std::vector<Choice>& choices) const;
    /// Whom the player has declined comes last, and of those the latest at the very end.
    void sortBySkiped(std::vector<Choice>& choices, OfferType type) const;
    /// The last one if there are fewer.
    static const TimedOffer* offerOfSize(const Choice& choice, int size);

    /// The player has paid before, and not for a week.
    bool isPayerLost() const;

    const Models models;
};

/// `rules` is data/shop/offerRules.json; each reads its own part of it.
std::unique_ptr<OfferRules> heroOfferRules(const OfferRules::Models& models, const Record& rules);
std::unique_ptr<OfferRules> towerOfferRules(const OfferRules::Models& models, const Record& rules);

}  // namespace ravel
