/*
 * Turns records from the server into checked sales, keeps them in the save and decides which of
 * them are running. Records from the server and from the save both pass through readSale, which
 * returns nothing if a required value is missing or wrong. New ones go on to tryToAddSale, which
 * compares them with sales_ by name, while loaded ones go straight into sales_. checkSale later
 * removes sales that have ended and returns copies of those that isOnSale accepts.
 */
#include "model/shop/CloudSales.h"

#include "engine/Log.h"
#include "model/heroes/HeroDataManager.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Later times are mistakes, and sums of them might overflow.
constexpr double LATEST_TIME = 1e11;

Json numberFrom(double number) {
    // Whole numbers are stored as integers, so 5.0 becomes 5. Below 1e15 a double holds every
    // whole number exactly, so the cast loses nothing. Infinity and NaN fail the test and stay
    // doubles.
    const bool isWhole = number == std::floor(number) && std::abs(number) < 1e15;
    return isWhole ? Json(static_cast<std::int64_t>(number)) : Json(number);
}

/// Converts a value of any type. Values that are nested too deeply are left out, since the save
/// couldn't be read with them.
Json toJson(const Record& value, int levelsLeft = 10) {
    if (value.isText()) return value.as<std::string>();
    if (value.isNumber()) return numberFrom(value.as<double>());
    // Texts and numbers are handled before this test, so they are kept even at the deepest level.
    // Lists, booleans and objects become null there.
    if (levelsLeft == 0) return {};
    if (value.isList()) {
        Json list = Json::array();
        for (const Record& item : value.items()) list.push_back(toJson(item, levelsLeft - 1));
        return list;
    }
    // A Record can't tell whether it is a boolean, an object or null, so the types are tried in
    // turn.
    try {
        return value.as<bool>();
    } catch (const DataError&) {
    }
    try {
        Json object = Json::object();
        for (const auto& [key, part] : value.members()) object[key] = toJson(part, levelsLeft - 1);
        return object;
    } catch (const DataError&) {
        return {};
    }
}

Facts factsOf(const CloudSale& sale) {
    return {{"name", sale.name}, {"id", sale.id}, {"item", sale.item}};
}

}  // namespace

CloudSales::CloudSales(LoadSave& saves, const Models& models) : models_(models) {
    const auto write = [this](Json& record) {
        Json& stored = objectAt(record, "save")["cloudSales"] = Json::array();
        for (const CloudSale& sale : sales_) stored.push_back(*sale.sent);
    };
    const auto read = [this](const Json& record) {
        sales_.clear();
        for (const Json& stored : entries(member(record, "save"), "cloudSales")) {
            if (auto sale = readSale(Record::parse(stored.dump()))) sales_.push_back(*sale);
        }
    };
    saves.addSection({write, read, [this] { sales_.clear(); }});
}

std::optional<CloudSale> CloudSales::readSale(const Record& record) const {
    try {
        CloudSale sale;
        sale.item = record.get<std::string>("item");
        sale.cards = record.get<std::vector<std::string>>("cards", {});
        sale.heros = record.get<std::vector<std::string>>("heros", {});
        sale.name = record.get<std::string>("name");
        if (const auto id = record.find("id"))
            sale.id = id->isNumber() ? numberText(id->as<double>()) : id->as<std::string>();
        sale.text = record.get<std::string>("text", "");
        sale.image = record.get<std::string>("image", "");
        sale.hero = record.get<std::string>("hero", "");
        const auto time = record.get<double>("time");
        const auto share = record.get("sale", 0.0);
        // A share of 0.3 is accepted, while 0, 1 or 30 are ignored and the sale keeps its default
        // share.
        if (share > 0 && share < 1) sale.sale = share;

        const auto isHero = [this](const std::string& hero) {
            return models_.heroes.definitions.has(hero);
        };
        if (!isHero(sale.hero)) sale.hero.clear();
        const bool hasNames = !sale.item.empty() && !sale.name.empty();
        // The time is still a double here, so its range is checked before the cast to Seconds. NaN
        // fails both comparisons.
        const bool hasTime = time > 0 && time < LATEST_TIME;
        const bool hasGoods = !sale.cards.empty() || !sale.heros.empty();
        const bool hasGoodHeroes =
            sale.heros.size() <= MAX_HEROES && std::ranges::all_of(sale.heros, isHero);
        if (!hasNames || !hasTime || !hasGoods || !hasGoodHeroes) record.fail("is no sale");
        const std::size_t piles = contentsOf(sale, models_.cardTypes).piles.size();
        if (piles > MAX_PILES) record.fail("is no sale");
        sale.time = static_cast<Seconds>(time);
        // The whole record is kept, with any fields that aren't read above. Copies of the sale
        // share this one object.
        sale.sent = std::make_shared<const Json>(toJson(record));
        return sale;
    } catch (const DataError& problem) {
        models_.log.info(std::string("A sale is left out: ") + problem.what());
        return std::nullopt;
    }
}

void CloudSales::addThisSales(const Record& sent) {
    for (const Record& record : sent.isList() ? sent.items() : std::vector{sent}) {
        if (const auto sale = readSale(record)) tryToAddSale(*sale);
    }
}

void CloudSales::tryToAddSale(const CloudSale& sale) {
    const auto known = std::ranges::find(sales_, sale.name, &CloudSale::name);
    const bool isNew = known == sales_.end();
    // Suppose it is 1000 and a stored sale ends at 5000. If it is sent again with the end 900, the
    // stored copy is overwritten, and the next checkSale deletes it because 900 is less than 1000.
    // An unknown sale with that end is ignored.
    const bool isOver = sale.time <= models_.data.getTime();
    // The server can end a running sale by sending it again with an end in the past.
    const bool endsKnownSale = isOver && !isNew;
    if (!isOnSale(sale) && !endsKnownSale) return;
    // Only a new name is reported. A known sale is replaced only if its end differs, so a change
    // of just its text has no effect.
    if (isNew) {
        sales_.push_back(sale);
        models_.analytics.send(DataSender::LIVE_OPS_ADD, factsOf(sale));
    } else if (known->time != sale.time) {
        *known = sale;
    }
}

std::vector<CloudSale> CloudSales::checkSale() {
    // Sales that haven't ended stay in the list even if isOnSale rejects them, for example because
    // they end later than LONGEST from now. They can be returned by a later call.
    std::erase_if(
        sales_, [now = models_.data.getTime()](const CloudSale& sale) { return sale.time < now; });
    std::vector<CloudSale> running;
    std::ranges::copy_if(sales_, std::back_inserter(running),
                         [this](const CloudSale& sale) { return isOnSale(sale); });
    return running;
}

bool CloudSales::isOnSale(const CloudSale& sale) const {
    const Seconds left = sale.time - models_.data.getTime();
    return left > 0 && left <= LONGEST && isWanted(sale, models_.data, models_.heroes);
}

}  // namespace ravel
