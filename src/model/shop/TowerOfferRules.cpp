// The rules for offers of towers with training cards. The first offer is for a tower that the
// player doesn't own. Players who buy get larger offers.
#include <map>

#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"
#include "model/cards/CardManager.h"
#include "model/shop/OfferRules.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

class TowerOfferRules final : public OfferRules {
public:
    TowerOfferRules(const Models& models, const Record& rules) : OfferRules(models, OfferType::TU) {
        const Record positions = rules["positions"];
        for (int i = 0; i <= static_cast<int>(PayType::WHALE_LOST); ++i) {
            const auto payer = static_cast<PayType>(i);
            positions_[payer] = positions.get<std::vector<int>>(nameOf(payer));
        }
        positions.expectNoMoreKeys();
    }

    const TimedOffer* first() override {
        const std::vector<Choice> all = choices(OfferType::TU);
        std::vector<Choice> towers = all;
        // The best choice is a tower that the player doesn't own, with an offer for players who pay
        // as much as he does. If there is none, any tower that he doesn't own is chosen, or else
        // any tower.
        keepOffersForPayer(towers);
        removeOwned(towers);
        if (towers.empty()) {
            towers = all;
            removeOwned(towers);
        }
        if (towers.empty()) towers = all;
        const std::string& owner = models.random.pick(towers).owner;
        return &*std::ranges::find_if(models.offers, [&](const TimedOffer& offer) {
            return offer.offerType == usualType && offer.owner == owner;
        });
    }

    Next next(const TimedOffer& /*ended*/, bool isBuyed) override {
        const OfferTime& wait = isBuyed ? models.times.towerWait : models.times.skipWait;
        if (isPayerLost()) {
            const bool isWhale = models.data.getPayType() == PayType::WHALE_LOST;
            const int size = isWhale ? 2 : 1;
            return {pickAt(OfferType::TUD, size), wait};
        }
        tier = std::max(tier, 1);
        if (isBuyed) {
            ++tier;
        } else if (tier > 1 && models.random.real() > 0.5) {
            --tier;
        }
        return {pickAt(OfferType::TU, tier), wait};
    }

    const TimedOffer* pick(OfferType type) override { return pickAt(type, tier); }

private:
    const TimedOffer* pickAt(OfferType type, int size) {
        const OfferType other = type == OfferType::TU ? OfferType::TUD : OfferType::TU;
        for (const OfferType each : {type, other}) {
            if (const TimedOffer* offer = tryPick(each, size)) return offer;
        }
        models.log.info("NO MORE ITEMS FOR TOWERS");
        return nullptr;
    }

    const TimedOffer* tryPick(OfferType type, int size) {
        std::vector<Choice> towers = choices(type);
        if (type == OfferType::TU) keepOffersForPayer(towers);
        removeBought(towers);
        if (towers.empty()) return nullptr;
        std::vector<Choice> newTowers = towers;
        removeOwned(newTowers);
        if (newTowers.empty()) newTowers = towers;
        for (std::vector<Choice>* list : {&towers, &newTowers}) {
            models.random.shuffle(*list);
            sortBySkiped(*list, type);
        }
        const bool isNewByChance = models.random.real() < 0.3;
        const bool isNew = isNewByChance || type == OfferType::TUD || isPayerLost();
        return offerOfSize(isNew ? newTowers.front() : towers.front(), size);
    }

    /// Removes the offers that aren't meant for players who pay as much as this one.
    void keepOffersForPayer(std::vector<Choice>& towers) const {
        const std::vector<int>& positions = positions_.at(models.data.getPayType());
        for (Choice& tower : towers) {
            std::erase_if(tower.offers, [&](const TimedOffer* offer) {
                return std::ranges::count(positions, offer->tier) == 0;
            });
        }
        std::erase_if(towers, [](const Choice& tower) { return tower.offers.empty(); });
    }

    void removeOwned(std::vector<Choice>& towers) const {
        const std::vector<Card> mine = models.cards.getCardsByType(CardKind::Defender);
        std::erase_if(towers, [&](const Choice& tower) {
            return std::ranges::count(mine, tower.owner, &Card::name) > 0;
        });
    }

    std::map<PayType, std::vector<int>> positions_;  // numbers in a tower's list, from 1
};

}  // namespace

std::unique_ptr<OfferRules> towerOfferRules(const OfferRules::Models& models, const Record& rules) {
    return std::make_unique<TowerOfferRules>(models, rules);
}

}  // namespace ravel
