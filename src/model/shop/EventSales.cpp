/*
 * Reads a table of sales at the start, and tracks by name which of them are running and which are
 * over. A sale moves one way: isDue says whether it may begin, start enters it in currentSales_,
 * and finish moves its name to buyArray_, which keeps isDue false from then on. check finishes
 * sales that have run out. Only the two name containers are saved, so the names tie the save to
 * the table.
 */
#include "model/shop/EventSales.h"

#include "model/heroes/HeroDataManager.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {

EventSales::EventSales(const std::string& dataFolder, LoadSave& saves, const Models& models)
    : models_(models) {
    const Record file = Record::load(dataFolder + "/shop/sales.json");
    OFFER_TIME = file.get<int>("OFFER_TIME");
    // start subtracts HOUR from OFFER_TIME to get the delay of the reminder, so the delay must
    // stay above 0. Two hours give a reminder after one.
    if (OFFER_TIME <= HOUR) file.fail("the reminder comes an hour before the end");
    for (const auto& [name, record] : file["sales"].members())
        sales_.push_back(readSale(name, record));
    file.expectNoMoreKeys();
    addSection(saves);
}

EventSale EventSales::readSale(const std::string& name, const Record& record) const {
    using Names = std::vector<std::string>;
    // The values follow the order of the fields in EventSale: the Offer part, name, trigger and
    // isShowPay. A new field between them would shift the rest.
    EventSale sale{readOffer(record, models_.cardTypes), name,
                   readTrigger(record["event"], record.find("params")),
                   record.get("isShowPay", true)};
    sale.needItems = record.get<Names>("needItems", {});
    sale.noNeedItems = record.get<Names>("noNeedItems", {});
    sale.hero = record.get<std::string>("hero", "");
    sale.heros = record.get<Names>("heros", {});
    Names heroes = sale.heros;
    if (!sale.hero.empty()) heroes.push_back(sale.hero);
    for (const std::string& hero : heroes) {
        if (!models_.heroes.definitions.has(hero)) record.fail("there is no hero " + hero);
    }
    record.expectNoMoreKeys();
    return sale;
}

void EventSales::addSection(LoadSave& saves) {
    const auto write = [this](Json& record) {
        objectAt(record, "save")["sale"] = {{"currentSales", currentSales_},
                                            {"buyArray", buyArray_}};
    };
    const auto read = [this](const Json& record) {
        const Json& stored = member(member(record, "save"), "sale");
        currentSales_.clear();
        for (const auto& [name, end] : members(stored, "currentSales"))
            currentSales_[name] = valueOr<Seconds>(end, 0);
        buyArray_ = textsAt(stored, "buyArray");
    };
    saves.addSection({write, read, [read] { read(Json()); }});
}

std::vector<EventSales::Shown> EventSales::check() {
    std::vector<Shown> shown;
    for (const EventSale& sale : sales_) {
        const auto running = currentSales_.find(sale.name);
        if (running == currentSales_.end()) continue;
        // The stored end belongs to steadyTime, so it can't be compared with getTime. Adding what
        // is left to getTime gives the end for the caller.
        const Seconds left = models_.data.timers.periodLeft(running->second, OFFER_TIME);
        if (left > 0) {
            if (isOnSale(sale)) shown.push_back({&sale, models_.data.getTime() + left});
            continue;
        }
        // finish takes the sale out of currentSales_, so the next call skips it and the entry with
        // end 0 is returned only once. The iterator `running` is invalid from here on.
        finish(sale);
        if (isWanted(sale, models_.data, models_.heroes)) shown.push_back({&sale, 0});
    }
    return shown;
}

bool EventSales::canStillBegin(const EventSale& sale) const {
    const bool isRunning = currentSales_.contains(sale.name);
    const bool isOver = std::ranges::count(buyArray_, sale.name) > 0;
    return !isRunning && !isOver && !models_.data.isBuyed(sale.item);
}

bool EventSales::isDue(const EventSale& sale) const {
    const auto isBuyed = [this](const std::string& item) { return models_.data.isBuyed(item); };
    const auto isMine = [this](const std::string& hero) { return models_.heroes.isMyHero(hero); };
    if (!sale.isShowPay || !canStillBegin(sale)) return false;
    // One bought product from needItems is enough, but one from noNeedItems, or one owned hero
    // from heros, blocks the sale.
    const bool hasNeeded = sale.needItems.empty() || std::ranges::any_of(sale.needItems, isBuyed);
    const bool hasForbidden = std::ranges::any_of(sale.noNeedItems, isBuyed);
    const bool hasOwner = sale.hero.empty() || isMine(sale.hero);
    const bool hasSoldHero = std::ranges::any_of(sale.heros, isMine);
    return hasNeeded && !hasForbidden && hasOwner && !hasSoldHero;
}

Seconds EventSales::start(const EventSale& sale,
                          const std::function<void(const EventSale&)>& ended) {
    const auto isSoldHere = [&sale](const std::string& hero) {
        return std::ranges::count(sale.heros, hero) > 0;
    };
    for (const EventSale& other : sales_) {
        const bool isRunning = currentSales_.contains(other.name);
        // If a running sale has heroes A and B and the new one has B and C, the running one ends
        // for good. It is finished before `ended` is called, so the callback finds it already
        // over.
        const bool sharesHero = std::ranges::any_of(other.heros, isSoldHere);
        if (!isRunning || !sharesHero) continue;
        finish(other);
        ended(other);
    }
    models_.notifications.update(sale.name, "notification_sale_last", OFFER_TIME - HOUR);
    currentSales_[sale.name] = models_.data.timers.steadyTime() + OFFER_TIME;
    return models_.data.getTime() + OFFER_TIME;
}

void EventSales::finish(const EventSale& sale) {
    // A second call in a row for the same sale stops here, so its name isn't added to buyArray_
    // twice.
    if (!currentSales_.contains(sale.name)) return;
    currentSales_.erase(sale.name);
    models_.notifications.remove(sale.name);
    buyArray_.push_back(sale.name);
}

bool EventSales::isOnSale(const EventSale& sale) const {
    const auto running = currentSales_.find(sale.name);
    if (running == currentSales_.end()) return false;
    const Seconds left = models_.data.timers.periodLeft(running->second, OFFER_TIME);
    return left > 0 && isWanted(sale, models_.data, models_.heroes);
}

}  // namespace ravel
