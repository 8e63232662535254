// The line that sells a hero whom the player lacks, the same hero for less if he was declined, and
// equipment for heroes who are with the player.
#include <map>

#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"
#include "model/heroes/HeroDataManager.h"
#include "model/shop/OfferRules.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Higher than any tier, so that `ofSize` picks the last and largest offer.
constexpr int HIGHEST_TIER = 100;
/// The hero who has lent a hand, if the player has met one.
constexpr std::string_view FIRST_OFFER_HERO = "FIRST_OFFER_HERO";

class HeroOfferRules final : public OfferRules {
public:
    HeroOfferRules(const Models& models, const Record& rules)
        : OfferRules(models, OfferType::HSG), firstHero_(rules.get<std::string>("firstHero")) {
        for (const Record& record : rules["next"].items()) {
            const auto typeAt = [&record](const char* key) {
                return offerTypeByName(record.get<std::string>(key), record);
            };
            steps_[{typeAt("offerType"), record.get<bool>("isBuyed")}] = {typeAt("next"),
                                                                          record.get<int>("tier")};
            record.done();
        }
    }

    const TimedOffer* first() override {
        const auto& marks = models.data.data;
        const auto stored = marks.find(FIRST_OFFER_HERO);
        const std::string& hero = stored == marks.end() ? firstHero_ : stored->second;
        std::vector<Choice> heroes = choicesFor(OfferType::HSG, false);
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
        const auto bought = std::ranges::count_if(
            models.data.items(), [this](const std::string& product) { return heroOffer(product); });
        const auto declined =
            std::ranges::count_if(models.skiped, [this](const std::string& product) {
                const TimedOffer* offer = heroOffer(product);
                return offer && offer->offerType != OfferType::SG;
            });
        // Whoever has just bought his first hero wants to dress him.
        if (bought == 1 && declined == 0) return {pickAt(OfferType::SG, 1), models.times.firstWait};
        const bool isFirstDeclined = bought == 0 && declined == 1;
        return {pickAt(type, tier), isFirstDeclined ? models.times.firstWait
                                    : isBuyed       ? models.times.heroWait
                                                    : models.times.skipWait};
    }

    const TimedOffer* pick(OfferType type) override { return pickAt(type, tier); }

private:
    struct Step {
        OfferType next = OfferType::HSG;
        int tier = 0;  ///< how far it moves
    };

    const TimedOffer* pickAt(OfferType type, int size) {
        if (models.data.getPayType() == PayType::WHALE) size = HIGHEST_TIER;
        if (type == OfferType::SG) return pickThings(size);
        if (type == OfferType::HSD && isPayerLost()) size = models.random.real() > 0.5 ? 2 : 3;
        std::vector<Choice> missing = choicesFor(type, false);
        if (missing.empty()) return pickThings(size);
        sortBySkiped(missing, type);
        if (type == OfferType::HSD) size += models.random.integer(-1, 1);
        return ofSize(missing.front(), size);
    }

    const TimedOffer* pickThings(int size) {
        std::vector<Choice> mine = choicesFor(OfferType::SG, true);
        removeBought(mine);
        sortBySkiped(mine, OfferType::SG);
        if (!mine.empty()) return ofSize(mine.front(), size);
        if (!choicesFor(OfferType::HSG, false).empty()) return pickAt(OfferType::HSG, size);
        models.log.info("ERROR: NO TYPED OFFER: typeOfNext = SG");
        return nullptr;
    }

    /// Of those heroes who are with the player, or of those who are not.
    std::vector<Choice> choicesFor(OfferType type, bool isMine) const {
        std::vector<Choice> heroes = choices(type);
        std::erase_if(heroes, [&](const Choice& hero) {
            return models.heroes.isMyHero(hero.owner) != isMine;
        });
        return heroes;
    }

    bool hasAllHeroes() const {
        const auto isMine = [this](const std::string& hero) {
            return models.heroes.isMyHero(hero);
        };
        return std::ranges::all_of(models.heroes.definitions.HERO_NAMES, isMine);
    }

    /// Null if that product is none of this line.
    const TimedOffer* heroOffer(const std::string& product) const {
        const TimedOffer* offer = findOffer(models.offers, product);
        return offer && offer->line == OfferLine::Heroes ? offer : nullptr;
    }

    std::string firstHero_;
    std::map<std::pair<OfferType, bool>, Step>
        steps_;  // by what has ended, and whether it was bought
};

}  // namespace

std::unique_ptr<OfferRules> heroOfferRules(const OfferRules::Models& models, const Record& rules) {
    return std::make_unique<HeroOfferRules>(models, rules);
}

}  // namespace ravel
