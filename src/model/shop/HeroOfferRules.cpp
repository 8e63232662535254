// The rules for offers of heroes. They sell a hero whom the player doesn't own, such a hero at a
// lower price after one was declined, and equipment for heroes whom the player owns.
#include <map>

#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"
#include "model/heroes/HeroDataManager.h"
#include "model/shop/OfferRules.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Larger than any tier. If this size is asked for, `offerOfSize` returns the largest offer.
constexpr int HIGHEST_TIER = 100;
/// The key under which the game stores the name of the hero who has helped as a guest in a battle.
constexpr std::string_view FIRST_OFFER_HERO = "FIRST_OFFER_HERO";

class HeroOfferRules final : public OfferRules {
public:
    HeroOfferRules(const Models& models, const Record& rules)
        : OfferRules(models, OfferType::HSG), firstHero_(rules.get<std::string>("firstHero")) {
        for (const Record& record : rules["next"].items()) {
            const auto typeAt = [&record](const char* key) {
                return offerTypeByName(record.get<std::string>(key), record);
            };
            const OfferType ended = typeAt("offerType");
            const bool isBuyed = record.get<bool>("isBuyed");
            steps_[{ended, isBuyed}] = {.next = typeAt("next"), .tier = record.get<int>("tier")};
            record.expectNoMoreKeys();
        }
    }

    const TimedOffer* first() override {
        const auto& marks = models.data.data;
        const auto stored = marks.find(FIRST_OFFER_HERO);
        const std::string& hero = stored == marks.end() ? firstHero_ : stored->second;
        std::vector<Choice> heroes = choicesOfMissingHeroes(OfferType::HSG);
        const auto wanted = std::ranges::find(heroes, hero, &Choice::owner);
        if (wanted != heroes.end()) return wanted->offers.front();
        if (heroes.empty()) heroes = choices(OfferType::SG);
        return models.random.pick(heroes).offers.front();
    }

    Next next(const TimedOffer& ended, bool isBuyed) override {
        OfferType type = OfferType::SG;
        if (!hasAllHeroes()) {
            const Step& step = steps_.at({ended.offerType, isBuyed});
            type = step.next;
            tier = std::max(tier + step.tier, 1);
        }
        const auto isHeroOffer = [this](const std::string& product) {
            return findHeroOffer(product) != nullptr;
        };
        const auto sellsHero = [this](const std::string& product) {
            const TimedOffer* offer = findHeroOffer(product);
            return offer && offer->offerType != OfferType::SG;
        };
        const auto bought = std::ranges::count_if(models.data.items(), isHeroOffer);
        const auto declined = std::ranges::count_if(models.skiped, sellsHero);
        // After buying his first hero, the player is offered equipment.
        const bool isFirstBought = bought == 1 && declined == 0;
        if (isFirstBought) return {pickAt(OfferType::SG, 1), models.times.firstWait};
        const bool isFirstDeclined = bought == 0 && declined == 1;
        if (isFirstDeclined) return {pickAt(type, tier), models.times.firstWait};
        return {pickAt(type, tier), isBuyed ? models.times.heroWait : models.times.skipWait};
    }

    const TimedOffer* pick(OfferType type) override { return pickAt(type, tier); }

private:
    struct Step {
        OfferType next = OfferType::HSG;
        int tier = 0;  ///< how much the tier changes
    };

    const TimedOffer* pickAt(OfferType type, int size) {
        // Players who spend most get the largest offers.
        if (models.data.getPayType() == PayType::WHALE) size = HIGHEST_TIER;
        if (type == OfferType::SG) return pickEquipment(size);
        if (type == OfferType::HSD && isPayerLost()) size = models.random.real() > 0.5 ? 2 : 3;
        std::vector<Choice> missing = choicesOfMissingHeroes(type);
        if (missing.empty()) return pickEquipment(size);
        sortBySkiped(missing, type);
        if (type == OfferType::HSD) size += models.random.integer(-1, 1);
        return offerOfSize(missing.front(), size);
    }

    const TimedOffer* pickEquipment(int size) {
        std::vector<Choice> mine = choicesOfMyHeroes(OfferType::SG);
        removeBought(mine);
        sortBySkiped(mine, OfferType::SG);
        if (!mine.empty()) return offerOfSize(mine.front(), size);
        const bool isAnyMissing = !choicesOfMissingHeroes(OfferType::HSG).empty();
        if (isAnyMissing) return pickAt(OfferType::HSG, size);
        models.log.info("ERROR: NO TYPED OFFER: typeOfNext = SG");
        return nullptr;
    }

    std::vector<Choice> choicesOfMyHeroes(OfferType type) const {
        std::vector<Choice> heroes = choices(type);
        std::erase_if(heroes,
                      [this](const Choice& hero) { return !models.heroes.isMyHero(hero.owner); });
        return heroes;
    }

    std::vector<Choice> choicesOfMissingHeroes(OfferType type) const {
        std::vector<Choice> heroes = choices(type);
        std::erase_if(heroes,
                      [this](const Choice& hero) { return models.heroes.isMyHero(hero.owner); });
        return heroes;
    }

    bool hasAllHeroes() const {
        const auto isMine = [this](const std::string& hero) {
            return models.heroes.isMyHero(hero);
        };
        return std::ranges::all_of(models.heroes.definitions.HERO_NAMES, isMine);
    }

    /// Returns the offer for this product, or null if it isn't an offer of heroes.
    const TimedOffer* findHeroOffer(const std::string& product) const {
        const TimedOffer* offer = findOffer(models.offers, product);
        return offer && offer->line == OfferLine::Heroes ? offer : nullptr;
    }

    std::string firstHero_;
    std::map<std::pair<OfferType, bool>, Step>
        steps_;  // by the type of the ended offer, and whether it was bought
};

}  // namespace

std::unique_ptr<OfferRules> heroOfferRules(const OfferRules::Models& models, const Record& rules) {
    return std::make_unique<HeroOfferRules>(models, rules);
}

}  // namespace ravel
