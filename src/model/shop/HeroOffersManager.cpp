/*
 * Runs two lines of timed offers, for heroes and for towers, each as a cycle of running and
 * waiting. An offer is in currentOffers_ while it runs. finish takes it out, asks the line's rules
 * for the next one and enters that in nextOffers_ with its start time; check starts it once that
 * time has passed. waitSomeTime keeps the cycle going if an offer is dropped or the rules find
 * none. Ends of running offers are counted in steadyTime but starts of waiting ones in getTime, so
 * the two maps must not be mixed.
 */
#include "model/shop/HeroOffersManager.h"

#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"
#include "model/map/LevelsManager.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

OfferTime readTime(const Record& record) {
    const OfferTime time{record.get<int>("time"), record.get("random", 0), record.get<int>("test")};
    record.expectNoMoreKeys();
    return time;
}

OfferTimes readTimes(const Record& record) {
    const OfferTimes times{.length = readTime(record["length"]),
                           .firstWait = readTime(record["firstWait"]),
                           .heroWait = readTime(record["heroWait"]),
                           .towerWait = readTime(record["towerWait"]),
                           .skipWait = readTime(record["skipWait"]),
                           .block = readTime(record["block"])};
    record.expectNoMoreKeys();
    return times;
}

std::map<std::string, Seconds> storedTimes(const Json& record, std::string_view key) {
    std::map<std::string, Seconds> times;
    for (const auto& [product, time] : members(record, key))
        times[product] = valueOr<Seconds>(time, 0);
    return times;
}

/// Cancels the notification about an offer that has ended. Only offers at a lower price have a
/// notification.
void dropReminder(const TimedOffer& gone, Notifications& notifications) {
    // The key is the name of the type, not of the product, and must match the one that startDue
    // and finish pass to update.
    if (gone.isCheap()) notifications.remove(nameOf(gone.offerType));
}

}  // namespace

HeroOffersManager::HeroOffersManager(const std::string& dataFolder, LoadSave& saves,
                                     const Models& models)
    : models_(models), offers_(readTimedOffers(dataFolder, models.cardTypes, models.heroes)) {
    readRules(Record::load(dataFolder + "/shop/offerRules.json"));
    addSection(saves);
}

void HeroOffersManager::readRules(const Record& file) {
    times_ = readTimes(file["durations"]);
    const OfferRules::Models known{.log = models_.log,
                                   .random = models_.random,
                                   .data = models_.data,
                                   .heroes = models_.heroes,
                                   .cards = models_.cards,
                                   .offers = offers_,
                                   .skiped = skiped_,
                                   .times = times_};
    const Record start = file["start"];
    lines_[OfferLine::Heroes] = {start["heroOffers"].get<std::string>("done"),
                                 heroOfferRules(known, file)};
    lines_[OfferLine::Towers] = {start["towerOffers"].get<std::string>("done"),
                                 towerOfferRules(known, file)};
    start.expectNoMoreKeys();
    file.expectNoMoreKeys();
    const auto throwIfUnknown = [this](const std::string& place) {
        models_.levels.getLevelDataFile(place);
    };
    for (const auto& [id, line] : lines_) throwIfUnknown(line.startPlace);
}

const TimedOffer* HeroOffersManager::getSaleData(std::string_view product) const {
    return findOffer(offers_, product);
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
              {"x", lines_.at(OfferLine::Heroes).rules->tier},
              {"skiped", skiped_},
              {"inRoll", Json::array()}};
    const int towerTier = lines_.at(OfferLine::Towers).rules->tier;
    // A tier of 0 is left out, since read falls back to 0 if the key is absent. This must follow
    // the assignment above, which replaces the whole object.
    if (towerTier > 0) offers["y"] = towerTier;
}

void HeroOffersManager::read(const Json& record) {
    const Json& offers = member(member(record, "save"), "offers");
    currentOffers_ = storedTimes(offers, "currentOffers");
    // No offer can end later than `latest`. If one seems to do so, the save is damaged.
    const Seconds latest = models_.data.timers.steadyTime() + times_.length.longest();
    // With a longest length of 3600 and a steady time of 10000, an end of 99999 becomes 13600.
    for (auto& [product, end] : currentOffers_) end = std::min(end, latest);
    nextOffers_ = storedTimes(offers, "nextOffers");
    skiped_ = textsAt(offers, "skiped");
    // A negative tier becomes 0, which startLines takes as a line that hasn't begun.
    lines_.at(OfferLine::Heroes).rules->tier = std::max(valueOr(offers, "x", 0), 0);
    lines_.at(OfferLine::Towers).rules->tier = std::max(valueOr(offers, "y", 0), 0);
}

// ---- the course of both lines

std::vector<HeroOffersManager::Shown> HeroOffersManager::check() {
    // The length is drawn once, so all offers that start in this visit end together. showRunning
    // has to come first: start adds an offer to both currentOffers_ and visit.shown, so a later
    // showRunning would list it twice.
    Visit visit{drawTime(times_.length)};
    showRunning(visit);
    startDue(visit);
    startLines(visit);
    return visit.shown;
}

Seconds HeroOffersManager::drawTime(const OfferTime& time) const {
    if (models_.data.isTester()) return time.test;
    if (time.random == 0) return time.time;
    // With a time of 100 and a random of 20, the result is 101 to 120. A random of 0 is handled
    // above, since a range from 1 to 0 would be empty.
    return time.time + models_.random.integer(1, static_cast<int>(time.random));
}

Seconds HeroOffersManager::leftUntil(Seconds end) const {
    return models_.data.timers.periodLeft(end, times_.length.longest());
}

void HeroOffersManager::showRunning(Visit& visit) {
    // Loops over a copy, because offers are erased meanwhile.
    for (const auto& [product, end] : std::map(currentOffers_)) {
        const TimedOffer* offer = getSaleData(product);
        if (!offer) {
            models_.log.warning("NO SALE DATA FOR ITEM = " + product);
            // No next offer is planned for an unknown product. If that leaves its line without an
            // offer, startLines can start another in the same visit.
            currentOffers_.erase(product);
        } else if (!isWanted(*offer, models_.data, models_.heroes)) {
            currentOffers_.erase(product);
            dropReminder(*offer, models_.notifications);
            waitSomeTime(*offer);
        } else {
            // An offer that has run out isn't ended here. It stays in currentOffers_ until finish
            // is called for it.
            const Seconds left = leftUntil(end);
            // An end of 0 means that the offer has run out and is shown one last time.
            const Seconds shownEnd = left > 0 ? models_.data.getTime() + left : 0;
            visit.shown.push_back({.offer = offer, .end = shownEnd});
        }
    }
}

void HeroOffersManager::start(const TimedOffer* offer, Visit& visit) {
    if (!offer) return;
    currentOffers_[offer->item] = models_.data.timers.steadyTime() + visit.length;
    const Seconds end = models_.data.getTime() + visit.length;
    visit.shown.push_back({.offer = offer, .end = end, .isNew = true});
}

void HeroOffersManager::startDue(Visit& visit) {
    const auto correctAfterClockChange = [this](Seconds& startTime) {
        models_.data.timers.waitLeft(startTime, times_.skipWait.longest());
    };
    // Erasing entries inside the first loop would break its iteration, so the due products are
    // collected before they are handled.
    std::vector<std::string> due;
    for (auto& [product, startTime] : nextOffers_) {
        correctAfterClockChange(startTime);
        if (startTime < models_.data.getTime()) due.push_back(product);
    }
    for (const std::string& product : due) {
        nextOffers_.erase(product);
        const TimedOffer* planned = getSaleData(product);
        if (!planned) {
            models_.log.warning("NO SALE DATA FOR ITEM = " + product);
            continue;
        }
        // The player may have won the hero of the planned offer meanwhile. Therefore only the type
        // of that offer is used, and the offer itself is chosen now.
        const TimedOffer* offer = rulesOf(*planned).pick(planned->offerType);
        if (!offer) {
            waitSomeTime(*planned);
            continue;
        }
        start(offer, visit);
        if (offer->isCheap())
            models_.notifications.update(nameOf(offer->offerType), "notification_HSD_finish",
                                         visit.length);
    }
}

void HeroOffersManager::startLines(Visit& visit) {
    for (auto& [id, line] : lines_) {
        if (!models_.levels.isDone(line.startPlace)) continue;
        OfferRules& rules = *line.rules;
        // Tier 0 marks a line that hasn't begun. It is set to 1 before first is called, so even if
        // that returns null the line counts as begun, and the next check tries pick instead.
        if (rules.tier == 0) {
            rules.tier = 1;
            start(rules.first(), visit);
        } else if (hasNoOffer(id)) {
            // The stored offer of this line is unknown to this version of the game, so another one
            // replaces it.
            start(rules.pick(rules.usualType), visit);
        }
    }
}

bool HeroOffersManager::hasNoOffer(OfferLine line) const {
    const auto isOfLine = [&](const auto& entry) {
        // Waiting offers count as well as running ones. Products without sale data belong to no
        // line, so they don't keep a line from getting a new offer.
        const TimedOffer* offer = getSaleData(entry.first);
        return offer && offer->line == line;
    };
    return std::ranges::none_of(currentOffers_, isOfLine) &&
           std::ranges::none_of(nextOffers_, isOfLine);
}

void HeroOffersManager::finish(const std::string& product, bool isBuyed) {
    const TimedOffer* ended = getSaleData(product);
    // Only running offers can be finished, so a repeated call neither adds to skiped_ again nor
    // plans a second offer.
    if (!ended || !currentOffers_.contains(product)) return;
    currentOffers_.erase(product);
    // The old notification must go before the new one is set below. Both are stored under the
    // type, so if the next offer has the same type, a later removal would delete the new one.
    dropReminder(*ended, models_.notifications);
    // This comes before next, because the hero rules count the skipped offers: one skipped hero
    // and none bought means a first refusal, which leads to firstWait. Purchases are counted from
    // the game data, so the product has to be there already when isBuyed is true.
    if (!isBuyed) skiped_.push_back(product);
    const auto [next, time] = rulesOf(*ended).next(*ended, isBuyed);
    if (!next) return waitSomeTime(*ended);
    const Seconds wait = drawTime(time);
    nextOffers_[next->item] = models_.data.getTime() + wait;
    if (next->isCheap())
        models_.notifications.update(nameOf(next->offerType), "notification_HSD_start", wait);
}

/// Sets when the next offer of this series begins: after a pause that is as long as an offer. If
/// the series has no next offer, the last one is planned again.
void HeroOffersManager::waitSomeTime(const TimedOffer& offer) {
    const TimedOffer* next = rulesOf(offer).pick(offer.offerType);
    const std::string& product = next ? next->item : offer.item;
    nextOffers_[product] = models_.data.getTime() + drawTime(times_.length);
}

// ---- what the map asks

bool HeroOffersManager::isOnSale(const TimedOffer& offer) const {
    const auto running = currentOffers_.find(offer.item);
    // An offer that has run out may still be in currentOffers_, so being there isn't enough.
    if (running == currentOffers_.end() || leftUntil(running->second) <= 0) return false;
    return isWanted(offer, models_.data, models_.heroes);
}

void HeroOffersManager::block(const TimedOffer& offer) {
    // The timer is stored under the product. The offer itself stays in currentOffers_, and its
    // time runs on while it is blocked.
    models_.data.timers.start(offer.item, drawTime(times_.block));
}

bool HeroOffersManager::isBlocked(const TimedOffer& offer) const {
    return models_.data.timers.get(offer.item, times_.block.longest()) > 0;
}

}  // namespace ravel
