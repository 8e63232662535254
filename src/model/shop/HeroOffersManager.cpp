#include "model/shop/HeroOffersManager.h"

#include "engine/Log.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr std::string_view HSG = "HSG", HSD = "HSD", SG = "SG", TU = "TU", TUD = "TUD";
/// More than any list has: its last offer.
constexpr int HIGHEST_TIER = 100;
constexpr std::string_view FIRST_OFFER_HERO = "FIRST_OFFER_HERO";

bool isLost(PayType payer) {
    return payer == PayType::DOLPHIN_LOST || payer == PayType::WHALE_LOST;
}

const TimedOffer* atTier(const std::vector<const TimedOffer*>& offers, int tier) {
    return offers.at(std::clamp<std::size_t>(std::max(tier, 1), 1, offers.size()) - 1);
}

std::map<std::string, Seconds> readTimes(const Json& record, std::string_view key) {
    std::map<std::string, Seconds> times;
    for (const auto& [product, time] : members(record, key))
        times[product] = valueOr<Seconds>(time, 0);
    return times;
}

}  // namespace

// ---- the tables

HeroOffersManager::HeroOffersManager(const std::string& dataFolder, LoadSave& saves,
                                     const World& world)
    : world_(world) {
    readTable(Record::load(dataFolder + "/shop/heroOffers.json"), OfferLine::Heroes);
    readTable(Record::load(dataFolder + "/shop/towerOffers.json"), OfferLine::Towers);
    readRules(Record::load(dataFolder + "/shop/offerRules.json"));
    addSection(saves);
}

void HeroOffersManager::readTable(const Record& file, OfferLine line) {
    for (const auto& [type, owners] : file.members()) {
        for (const auto& [owner, list] : owners.members()) {
            if (line == OfferLine::Heroes && !world_.heroes.definitions.has(owner))
                list.fail("there is no such hero");
            int tier = 0;
            for (const Record& record : list.items()) {
                TimedOffer offer{readOffer(record, world_.cardTypes), line, type, owner, ++tier};
                if (const auto hero = record.maybe<std::string>("hero")) offer.heros = {*hero};
                if (line == OfferLine::Towers) {
                    for (const auto& [deck, count] : record["grades"].members()) {
                        if (!world_.cardTypes.hasDeck(deck)) count.fail("there is no such deck");
                        offer.grades.push_back({deck, count.as<int>()});
                    }
                }
                if (getSaleData(offer.item)) record.fail("is offered twice");
                record.done();
                offers_.push_back(std::move(offer));
            }
            if (tier == 0) list.fail("offers nothing");
        }
    }
}

void HeroOffersManager::readRules(const Record& file) {
    const Record start = file["start"];
    const std::pair<OfferLine, std::string_view> lines[] = {{OfferLine::Heroes, "heroOffers"},
                                                            {OfferLine::Towers, "towerOffers"}};
    for (const auto& [line, name] : lines) {
        startPlaces_[line] = start[name].get<std::string>("done");
        world_.levels.getLevelDataFile(startPlaces_[line]);  // throws if there is none
    }
    start.done();
    firstHero_ = file.get<std::string>("firstHero");
    for (const auto& [name, record] : file["durations"].members()) {
        durations_[name] = {record.get<int>("time"), record.get("random", 0),
                            record.get<int>("test")};
        record.done();
    }
    const Record positions = file["positions"];
    for (int i = 0; i <= static_cast<int>(PayType::WHALE_LOST); ++i) {
        const auto payer = static_cast<PayType>(i);
        positions_[payer] = positions.get<std::vector<int>>(nameOf(payer));
    }
    positions.done();
    for (const Record& record : file["next"].items()) {
        next_[{record.get<std::string>("offerType"), record.get<bool>("isBuyed")}] = {
            record.get<std::string>("next"), record.get<int>("x")};
        record.done();
    }
    file.done();
}

const TimedOffer* HeroOffersManager::getSaleData(std::string_view product) const {
    const auto found = std::ranges::find(offers_, product, &TimedOffer::item);
    return found == offers_.end() ? nullptr : &*found;
}

// ---- the save

void HeroOffersManager::addSection(LoadSave& saves) {
    saves.addSection({[this](Json& record) { write(record); },
                      [this](const Json& record) { read(record); }, [this] { read(Json()); }});
}

void HeroOffersManager::write(Json& record) const {
    Json& offers = objectAt(record, "save")["offers"];
    offers = {{"currentOffers", currentOffers_},
              {"nextOffers", nextOffers_},
              {"x", x_},
              {"skiped", skiped_},
              {"inRoll", Json::array()}};
    if (y_) offers["y"] = *y_;
}

void HeroOffersManager::read(const Json& record) {
    const Json& offers = member(member(record, "save"), "offers");
    currentOffers_ = readTimes(offers, "currentOffers");
    nextOffers_ = readTimes(offers, "nextOffers");
    skiped_ = textsAt(offers, "skiped");
    x_ = std::max(valueOr(offers, "x", 0), 0);
    const int towerTier = valueOr(offers, "y", 0);
    y_ = towerTier > 0 ? std::optional(towerTier) : std::nullopt;
}

// ---- the course of both lines

std::vector<HeroOffersManager::Shown> HeroOffersManager::check() {
    length_ = lengthOf("length");
    mendTimes();
    std::vector<Shown> shown = showRunning();
    startDue(shown);
    startLines(shown);
    return shown;
}

Seconds HeroOffersManager::lengthOf(const std::string& duration) const {
    const Duration& length = durations_.at(duration);
    if (world_.data.isTester()) return length.test;
    return length.time +
           (length.random ? world_.random.integer(1, static_cast<int>(length.random)) : 0);
}

Seconds HeroOffersManager::longestOf(const std::string& duration) const {
    const Duration& length = durations_.at(duration);
    return std::max(length.time + length.random, length.test);
}

/// The player may have set the clock back: nothing lasts longer than it ever does.
void HeroOffersManager::mendTimes() {
    const Timers& timers = world_.data.timers;
    for (auto& [product, end] : currentOffers_) timers.left(end, longestOf("length"));
    for (auto& [product, start] : nextOffers_) timers.left(start, longestOf("skipWait"));
}

std::vector<HeroOffersManager::Shown> HeroOffersManager::showRunning() {
    std::vector<Shown> shown;
    for (const auto& [product, end] : std::map(currentOffers_)) {
        const TimedOffer* offer = getSaleData(product);
        if (!offer) {
            world_.log.warning("NO SALE DATA FOR ITEM = " + product);
            currentOffers_.erase(product);
        } else if (world_.data.isBuyed(product) || sellsOnlyOwned(*offer, world_.heroes)) {
            currentOffers_.erase(product);
            waitSomeTime(*offer);
        } else {
            shown.push_back({offer, end > world_.data.getTime() ? end : 0});
        }
    }
    return shown;
}

void HeroOffersManager::start(const TimedOffer* offer, std::vector<Shown>& shown) {
    if (!offer) return;
    const Seconds end = world_.data.getTime() + length_;
    currentOffers_[offer->item] = end;
    shown.push_back({offer, end, true});
}

void HeroOffersManager::startDue(std::vector<Shown>& shown) {
    std::vector<std::string> due;
    for (const auto& [product, time] : nextOffers_) {
        if (time < world_.data.getTime()) due.push_back(product);
    }
    for (const std::string& product : due) {
        nextOffers_.erase(product);
        const TimedOffer* planned = getSaleData(product);
        if (!planned) {
            world_.log.warning("NO SALE DATA FOR ITEM = " + product);
            continue;
        }
        // It only stands for its kind: the player may have won its hero meanwhile.
        const TimedOffer* offer = pickAgain(*planned);
        if (!offer) {
            waitSomeTime(*planned);
            continue;
        }
        start(offer, shown);
        if (offer->isCheap())
            world_.notifications.update(offer->offerType, "notification_HSD_finish", length_);
    }
}

void HeroOffersManager::startLines(std::vector<Shown>& shown) {
    // A line that has begun and holds nothing has lost its offer, which another version has sold.
    if (world_.levels.isDone(startPlaces_.at(OfferLine::Heroes))) {
        if (x_ == 0) {
            x_ = 1;
            start(firstHeroOffer(), shown);
        } else if (isEmpty(OfferLine::Heroes)) {
            start(getItemByType(HSG, x_), shown);
        }
    }
    if (world_.levels.isDone(startPlaces_.at(OfferLine::Towers))) {
        if (!y_) {
            y_ = 1;
            start(firstTowerOffer(), shown);
        } else if (isEmpty(OfferLine::Towers)) {
            start(getTowerItemByType(TU, *y_), shown);
        }
    }
}

bool HeroOffersManager::isEmpty(OfferLine line) const {
    const auto isOfLine = [&](const auto& entry) {
        const TimedOffer* offer = getSaleData(entry.first);
        return offer && offer->line == line;
    };
    return std::ranges::none_of(currentOffers_, isOfLine) &&
           std::ranges::none_of(nextOffers_, isOfLine);
}

void HeroOffersManager::finish(const std::string& product, bool isBuyed) {
    const TimedOffer* offer = getSaleData(product);
    if (!offer || currentOffers_.erase(product) == 0) return;
    if (!isBuyed) skiped_.push_back(product);
    if (isBuyed && offer->isCheap()) world_.notifications.remove(offer->offerType);
    offer->line == OfferLine::Heroes ? startNextOffer(*offer, isBuyed)
                                     : startNextTowerOffer(isBuyed, *offer);
}

void HeroOffersManager::schedule(const TimedOffer* next, Seconds wait, const TimedOffer& ended) {
    if (!next) return waitSomeTime(ended);
    nextOffers_[next->item] = world_.data.getTime() + wait;
    if (next->isCheap())
        world_.notifications.update(next->offerType, "notification_HSD_start", wait);
}

/// Looks again after the length of an offer, whether there is something to sell by then or not.
void HeroOffersManager::waitSomeTime(const TimedOffer& offer) {
    const TimedOffer* next = pickAgain(offer);
    nextOffers_[next ? next->item : offer.item] = world_.data.getTime() + lengthOf("length");
}

const TimedOffer* HeroOffersManager::pickAgain(const TimedOffer& offer) {
    return offer.line == OfferLine::Heroes ? getItemByType(offer.offerType, x_)
                                           : getTowerItemByType(offer.offerType, y_.value_or(1));
}

// ---- what the map asks

bool HeroOffersManager::isOnSale(const TimedOffer& offer) const {
    const auto running = currentOffers_.find(offer.item);
    return running != currentOffers_.end() && running->second > world_.data.getTime() &&
           !world_.data.isBuyed(offer.item) && !sellsOnlyOwned(offer, world_.heroes);
}

void HeroOffersManager::block(const TimedOffer& offer) {
    world_.data.timers.start(offer.item, lengthOf("block"));
}

bool HeroOffersManager::isBlocked(const TimedOffer& offer) const {
    return world_.data.timers.get(offer.item, longestOf("block")) > 0;
}

// ---- choosing

std::vector<HeroOffersManager::Choice> HeroOffersManager::choices(std::string_view type) const {
    std::vector<Choice> choices;
    for (const TimedOffer& offer : offers_) {
        if (offer.offerType != type) continue;
        if (choices.empty() || choices.back().owner != offer.owner)
            choices.push_back({offer.owner, {}});
        choices.back().offers.push_back(&offer);
    }
    return choices;
}

/// Whom the player has left behind comes last, and of those the latest at the very end.
void HeroOffersManager::sortBySkiped(std::vector<Choice>& choices, std::string_view type) const {
    for (const std::string& product : skiped_) {
        const TimedOffer* offer = getSaleData(product);
        if (!offer || offer->offerType != type) continue;
        std::ranges::stable_partition(
            choices, [&](const Choice& choice) { return choice.owner != offer->owner; });
    }
}

// ---- heroes

void HeroOffersManager::startNextOffer(const TimedOffer& ended, bool isBuyed) {
    const auto isHeros = [this](const std::string& product) {
        const TimedOffer* offer = getSaleData(product);
        return offer && offer->line == OfferLine::Heroes;
    };
    const auto bought = std::ranges::count_if(world_.data.items(), isHeros);
    const auto skips = std::ranges::count_if(skiped_, [&](const std::string& product) {
        return isHeros(product) && getSaleData(product)->offerType != SG;
    });
    const std::string type = getNextType(ended, isBuyed);
    const bool isFirstPurchase = bought == 1 && skips == 0;
    const bool isFirstSkip = bought == 0 && skips == 1;
    const TimedOffer* next = isFirstPurchase ? getItemByType(SG, 1) : getItemByType(type, x_);
    const char* wait = isFirstPurchase || isFirstSkip ? "firstWait"
                       : isBuyed                      ? "heroWait"
                                                      : "skipWait";
    schedule(next, lengthOf(wait), ended);
}

std::string HeroOffersManager::getNextType(const TimedOffer& ended, bool isBuyed) {
    const auto isMine = [this](const std::string& hero) { return world_.heroes.isMyHero(hero); };
    if (std::ranges::all_of(world_.heroes.definitions.HERO_NAMES, isMine)) return std::string(SG);
    const Next& next = next_.at({ended.offerType, isBuyed});
    x_ = std::max(x_ + next.x, 1);
    return next.next;
}

const TimedOffer* HeroOffersManager::getItemByType(std::string_view type, int tier) {
    const PayType payer = world_.data.getPayType();
    if (payer == PayType::WHALE) tier = HIGHEST_TIER;
    if (type == SG) return getCardsOffer(tier);
    if (type == HSD && isLost(payer)) tier = world_.random.real() > 0.5 ? 2 : 3;

    std::vector<Choice> heroes = choices(type);
    std::erase_if(heroes,
                  [this](const Choice& hero) { return world_.heroes.isMyHero(hero.owner); });
    if (heroes.empty()) return getCardsOffer(tier);
    sortBySkiped(heroes, type);
    if (type == HSD) tier += world_.random.integer(-1, 1);
    return atTier(heroes.front().offers, tier);
}

/// Equipment for a hero who is there already.
const TimedOffer* HeroOffersManager::getCardsOffer(int tier) {
    std::vector<Choice> heroes = choices(SG);
    std::erase_if(heroes,
                  [this](const Choice& hero) { return !world_.heroes.isMyHero(hero.owner); });
    sortBySkiped(heroes, SG);
    for (Choice& hero : heroes) {
        std::erase_if(hero.offers,
                      [this](auto* offer) { return world_.data.isBuyed(offer->item); });
        if (!hero.offers.empty()) return atTier(hero.offers, tier);
    }
    const auto isMissing = [this](const Choice& hero) {
        return !world_.heroes.isMyHero(hero.owner);
    };
    if (std::ranges::any_of(choices(HSG), isMissing)) return getItemByType(HSG, tier);
    world_.log.info("ERROR: NO TYPED OFFER: typeOfNext = SG");
    return nullptr;
}

const TimedOffer* HeroOffersManager::firstHeroOffer() {
    const auto& marks = world_.data.data;
    const auto stored = marks.find(FIRST_OFFER_HERO);
    const std::string& hero = stored == marks.end() ? firstHero_ : stored->second;
    std::vector<Choice> missing = choices(HSG);
    std::erase_if(missing, [this](const Choice& it) { return world_.heroes.isMyHero(it.owner); });
    const auto wanted = std::ranges::find(missing, hero, &Choice::owner);
    if (wanted != missing.end()) return wanted->offers.front();
    if (missing.empty()) missing = choices(SG);
    return world_.random.pick(missing).offers.front();
}

// ---- towers

void HeroOffersManager::startNextTowerOffer(bool isBuyed, const TimedOffer& ended) {
    const PayType payer = world_.data.getPayType();
    int tier = payer == PayType::WHALE_LOST ? 2 : 1;
    if (!isLost(payer)) {
        int next = y_.value_or(1);
        if (isBuyed) {
            ++next;
        } else if (next > 1 && world_.random.real() > 0.5) {
            --next;
        }
        y_ = tier = next;
    }
    schedule(getTowerItemByType(isLost(payer) ? TUD : TU, tier),
             lengthOf(isBuyed ? "towerWait" : "skipWait"), ended);
}

const TimedOffer* HeroOffersManager::getTowerItemByType(std::string_view type, int tier) {
    if (const TimedOffer* offer = tryGetTowerItemByType(type, tier)) return offer;
    if (const TimedOffer* offer = tryGetTowerItemByType(type == TU ? TUD : TU, tier)) return offer;
    world_.log.info("NO MORE ITEMS FOR TOWERS");
    return nullptr;
}

const TimedOffer* HeroOffersManager::tryGetTowerItemByType(std::string_view type, int tier) {
    std::vector<Choice> towers = choices(type);
    if (type == TU) keepPositions(towers);
    for (Choice& tower : towers) {
        std::erase_if(tower.offers,
                      [this](auto* offer) { return world_.data.isBuyed(offer->item); });
    }
    std::erase_if(towers, [](const Choice& tower) { return tower.offers.empty(); });
    if (towers.empty()) return nullptr;
    std::vector<Choice> news = towers;
    std::erase_if(news, [this](const Choice& tower) { return isMyTower(tower.owner); });
    if (news.empty()) news = towers;
    for (std::vector<Choice>* list : {&towers, &news}) {
        world_.random.shuffle(*list);
        sortBySkiped(*list, type);
    }
    const bool isNew =
        world_.random.real() < 0.3 || type == TUD || isLost(world_.data.getPayType());
    return atTier((isNew ? news : towers).front().offers, tier);
}

/// Of each tower what this kind of payer is offered.
void HeroOffersManager::keepPositions(std::vector<Choice>& choices) const {
    const std::vector<int>& positions = positions_.at(world_.data.getPayType());
    for (Choice& choice : choices) {
        std::erase_if(choice.offers, [&](const TimedOffer* offer) {
            return std::ranges::count(positions, offer->tier) == 0;
        });
    }
    std::erase_if(choices, [](const Choice& choice) { return choice.offers.empty(); });
}

bool HeroOffersManager::isMyTower(const std::string& tower) const {
    const std::vector<Card> mine = world_.cards.getCardsByType(CardKind::Defender);
    return std::ranges::count(mine, tower, &Card::name) > 0;
}

const TimedOffer* HeroOffersManager::firstTowerOffer() {
    const auto isMine = [this](const Choice& tower) { return isMyTower(tower.owner); };
    std::vector<Choice> towers = choices(TU);
    keepPositions(towers);
    std::erase_if(towers, isMine);
    if (towers.empty()) {
        towers = choices(TU);
        std::erase_if(towers, isMine);
    }
    if (towers.empty()) towers = choices(TU);
    const std::string owner = world_.random.pick(towers).owner;
    const auto first = std::ranges::find_if(offers_, [&](const TimedOffer& offer) {
        return offer.offerType == TU && offer.owner == owner;
    });
    return &*first;
}

}  // namespace ravel
