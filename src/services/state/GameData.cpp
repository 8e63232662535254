/*
 * Holds the player's progress, settings and purchases, supplies the game's time, and classes the
 * player by spending. The constructor listens to the events that change gems and energy, and
 * registers a section with LoadSave, through which `write` and `read` carry the state to and from
 * a JSON record. `read` resets the state before it takes values from the record, and a new game
 * runs through the same function with a nearly empty record. Purchases are kept both as a list of
 * products and as a list with times; the pay type is worked out from their sums.
 */
#include "services/state/GameData.h"

#include <charconv>

#include "engine/EnumNames.h"
#include "services/constants/NewGame.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

// `nameOf` uses the enum's value as an index, so the order must be that of `PayType`. The names
// are also stored in saves, so a renamed entry would no longer match them.
constexpr std::array<std::string_view, 6> PAY_TYPES{"NON_PAYER", "MINNOWS",      "DOLPHIN",
                                                    "WHALE",     "DOLPHIN_LOST", "WHALE_LOST"};
constexpr std::string_view PAY_WEEK = "PAY_WEEK";
constexpr Seconds WEEK = 7 * DAY;
constexpr Seconds FORTNIGHT = 2 * WEEK;

// Limits for the pay types, in US dollars.
constexpr double WHALE_FIRST_PRICE = 18;
constexpr double WHALE_TOTAL = 50;
constexpr double LEAST_IN_A_FORTNIGHT = 10;

/// Keeps the sum within half the range of an `int`, since `valueOr` reads no more than that from a
/// save.
int limitedSum(int total, int amount) {
    constexpr std::int64_t LIMIT = std::numeric_limits<int>::max() / 2;
    // Adds in 64 bits, so that the sum itself can't overflow before it is limited. For example,
    // 1,000,000,000 + 200,000,000 becomes 1,073,741,823.
    return static_cast<int>(std::clamp(std::int64_t{total} + amount, -LIMIT, LIMIT));
}

void setUnlessEmpty(Json& object, const char* key, const std::string& text) {
    if (text.empty()) {
        // Also removes a text that an earlier write left in the record; otherwise it would come
        // back with the next load.
        object.erase(key);
    } else {
        object[key] = text;
    }
}

/// `helps` contains names of hints, and the types of enemies that the player has met. Only the
/// types are numbers, and are stored as numbers.
Json writeHelps(const std::vector<std::string>& helps) {
    Json stored = Json::array();
    for (const std::string& help : helps) {
        int unitType = 0;
        std::from_chars(help.data(), help.data() + help.size(), unitType);
        // `from_chars` accepts a number at the start of a text, and leaves 0 if there is none.
        // Comparing with the whole text keeps "12a" and "007" as texts, while "12" becomes a
        // number.
        const bool isUnitType = help == std::to_string(unitType);
        stored.push_back(isUnitType ? Json(unitType) : Json(help));
    }
    return stored;
}

std::vector<std::string> readHelps(const Json& record) {
    std::vector<std::string> helps;
    for (const Json& help : entries(record, "HelpShowerArray")) {
        // Older saves contain the numbers as texts.
        if (help.is_string()) helps.push_back(help.get<std::string>());
        // In memory all entries are texts, so that `hasSeen` can compare them directly; the stored
        // number 17 becomes "17".
        if (help.is_number()) helps.push_back(std::to_string(valueOr(help, 0)));
    }
    return helps;
}

/// The object "save" in the record of a new game. Other models also keep their data there.
Json getDefaultSave(Seconds begun) {
    const Json none = Json::array();
    return {
        {"mapMenu", {{"time", begun}}},
        {"sale", {{"buyArray", none}, {"currentSales", none}}},
        {"story", Json::object()},
        {"cloudSales", none},
        {"updates", none},
        {"zips", none},
        {"cards", none},
        {"tournament",
         {{"league", 0},
          {"time", 0},
          {"end_time", 0},
          {"rank", 0},
          {"tournament", 0},
          {"try_count", 0},
          {"auto_go", 2},
          {"time_left", 0}}},
    };
}

}  // namespace

std::string_view nameOf(PayType type) { return PAY_TYPES[static_cast<std::size_t>(type)]; }

GameData::GameData(Scope& scope, Observer& observer, LoadSave& saves, const Calendar& calendar,
                   const BuildFlags& flags, const Settings& settings)
    : timers(saves, [this] { return getTime(); }),
      calendar_(calendar),
      flags_(flags),
      settings_(settings),
      serverClock_(scope) {
    observer.addEventListener(scope, ADD_GEM, [this, &saves](int amount) {
        gems_ = limitedSum(gems_, amount);
        if (!flags_.isTestStart()) saves.save();
    });
    observer.addEventListener(scope, ADD_ENERGY, [this](int amount) {
        energy_ = std::min(limitedSum(energy_, amount), MAX_ENERGY);
    });
    observer.addEventListener(scope, START_WAVE, [this, &saves](const WaveStart&) {
        const bool wasAtStake = energyAtStake > 0;
        energyAtStake = 0;
        // Once the first wave starts, the energy is spent. Without this save, loading the previous
        // one would still find the stake and give it back.
        if (wasAtStake) saves.save();
    });

    // `newGame` doesn't set `level`, because LoadSave also calls `newGame` before it loads a save.
    // Saves don't contain `level`, so a test start would lose the level that is set here.
    level = flags_.isTestStart() ? "darkElf6" : FIRST_LEVEL;
    saves.newGameMade.connect(scope, [this] { level = FIRST_LEVEL; });

    const auto newGame = [this] {
        // Every other key is missing, so `read` falls back to its defaults. The id has to be
        // passed along, since `read` would otherwise empty it.
        const Json emptyRecord{{"id", id}};
        read(emptyRecord);
        // Sets the type explicitly, so that `getPayType` doesn't have to derive it.
        payType_ = PayType::NON_PAYER;
    };
    saves.addSection({
        .write = [this](Json& record) { write(record); },
        .read = [this](const Json& record) { read(record); },
        .newGame = newGame,
    });
}

bool GameData::isMarked(std::string_view mark, std::string_view value) const {
    const auto found = data.find(mark);
    return found != data.end() && found->second == value;
}

bool GameData::hasSeen(std::string_view help) const {
    return std::ranges::find(HelpShowerArray, help) != HelpShowerArray.end();
}

void GameData::markSeen(std::string_view help) {
    if (!hasSeen(help)) HelpShowerArray.emplace_back(help);
}

bool GameData::isTester() const {
    return flags_.isTest || std::ranges::count(settings_.testerIds, id) > 0;
}

// ---- the game clock

Seconds GameData::getTime() const { return gameTime_ ? *gameTime_ : calendar_.now(); }

void GameData::setServerTime(Seconds serverTime) {
    // Running countdowns were started with the device's clock. They would jump if the game now
    // changed to the server's time, so the first difference between the two is kept.
    if (!serverOffset_) serverOffset_ = calendar_.now() - serverTime;
    // If the device shows 1000 when the server first reports 940, the offset is 60 and the game's
    // time stays 1000. A later report of 1240 gives 1300, whatever the device shows by then.
    gameTime_ = serverTime + *serverOffset_;
    // Ends the previous counting first; with two of them, the time would advance by two seconds
    // each second.
    serverClock_.clear();
    serverClock_.every(ms(1000), [this] { ++*gameTime_; });
}

// ---- purchases

bool GameData::isBuyed(std::string_view product) const {
    return std::ranges::find(items_, product) != items_.end();
}

double GameData::getItemsSum(std::span<const std::string> products) const {
    double sum = 0;
    for (const std::string& product : products) sum += price(product);
    return sum;
}

double GameData::getTimeItemsSum(Seconds window) const {
    const Seconds since = getTime() - window;
    double sum = 0;
    // Goes back from the newest purchase and stops at the first one outside the window, which
    // relies on the list being in order of time. A purchase exactly as old as the window no longer
    // counts.
    for (auto last = purchases_.rbegin(); last != purchases_.rend() && last->time > since; ++last) {
        sum += price(last->item);
    }
    return sum;
}

PayType GameData::getPayType() const {
    using enum PayType;
    // A stored or computed type takes precedence. The rules below serve only records without one,
    // and judge a paying player by the sum alone.
    if (payType_) return *payType_;
    if (!isPayUser_) return NON_PAYER;
    return getItemsSum() > WHALE_TOTAL ? WHALE : DOLPHIN;
}

void GameData::updatePayTypeByItem(const std::string& product) {
    using enum PayType;
    // Must be taken before the product is added, since the type may be derived from the list of
    // products.
    const PayType before = getPayType();
    items_.push_back(product);
    purchases_.push_back({product, getTime()});
    // Restarts the week after which `checkPayType` counts a player as lost.
    timers.start(PAY_WEEK, WEEK);

    // The new purchase is already in the list, so both sums include it.
    const bool spendsLittle = getTimeItemsSum(FORTNIGHT) < LEAST_IN_A_FORTNIGHT;
    const bool hasSpentMuch = getItemsSum() > WHALE_TOTAL;
    switch (before) {
        // A first purchase is judged by its price alone: 18 dollars make a WHALE, and less makes a
        // DOLPHIN.
        case NON_PAYER: payType_ = price(product) >= WHALE_FIRST_PRICE ? WHALE : DOLPHIN; break;
        case MINNOWS: break;
        case DOLPHIN:
            payType_ = hasSpentMuch ? WHALE : DOLPHIN;
            // Comes second so that it overrides the total: a DOLPHIN who has spent 60 dollars in
            // all, but only 4 within the fortnight, becomes one of the MINNOWS.
            if (spendsLittle) payType_ = MINNOWS;
            break;
        // A WHALE falls by only one step, even if little was spent.
        case WHALE: payType_ = spendsLittle ? DOLPHIN : WHALE; break;
        // Lost players return to their former class with any purchase, whatever its price.
        case DOLPHIN_LOST: payType_ = DOLPHIN; break;
        case WHALE_LOST: payType_ = WHALE; break;
    }
    isPayUser_ = true;
}

void GameData::checkPayType() {
    using enum PayType;
    const bool hasBoughtThisWeek = timers.get(PAY_WEEK, WEEK) > 0;
    if (hasBoughtThisWeek) return;
    const PayType type = getPayType();
    // Only these two types can be lost; the others stay as they are, so repeated checks change
    // nothing more.
    if (type == WHALE) payType_ = WHALE_LOST;
    if (type == DOLPHIN) payType_ = DOLPHIN_LOST;
}

// ---- the save

void GameData::write(Json& record) const {
    record["gems"] = gems_;
    record["energy"] = energy_;
    record["energyAtStake"] = energyAtStake;
    record["gameMode"] = gameMode;
    record["score"] = score;
    record["stars"] = stars;
    record["crowns"] = crowns;
    record["isLocked"] = isLocked;
    record["isPolicyOk"] = isPolicyOk;
    record["id"] = id;
    record["sId"] = sId;
    record["HelpShowerArray"] = writeHelps(HelpShowerArray);

    // Other models keep data in this object too, so it is extended and not replaced.
    Json& save = objectAt(record, "save");
    const Json defaults = getDefaultSave(registarTime_);
    save.insert(defaults.begin(), defaults.end());  // adds only what is missing
    save["isMusicOn"] = isMusicOn;
    save["isSoundOn"] = isSoundOn;
    save["notifications"] = notifications;
    save["sessionNum"] = sessionNum;
    save["mapButtons"] = mapButtons;
    save["strings"] = strings;
    setUnlessEmpty(save, "gamesAccountId", gamesAccountId);
    setUnlessEmpty(save, "latestTransactionId", latestTransactionId);
    setUnlessEmpty(save, "DEVICE_ID", DEVICE_ID);
    if (serverOffset_) save["dTime"] = *serverOffset_;

    // Keeps entries that aren't texts, since this code hasn't written them.
    auto& marks = objectAt(save, "data").get_ref<Json::object_t&>();
    // Without this, a mark that was removed from `data` would survive in the record and return
    // with the next load.
    std::erase_if(marks, [](const auto& mark) { return mark.second.is_string(); });
    for (const auto& [name, value] : data) marks[name] = value;

    Json& user = objectAt(save, "userData");
    user["registar_time"] = registarTime_;
    setUnlessEmpty(user, "displayName", displayName);
    writePurchases(save);
}

void GameData::read(const Json& record) {
    static_cast<StoredFields&>(*this) = {};  // back to the values of a new game
    // The field's present value is the fallback, so the reset has to come first. Otherwise a
    // missing key would keep the value of the game that was loaded before.
    const auto readField = [](const Json& object, std::string_view key, auto& field) {
        field = valueOr(object, key, field);
    };
    gems_ = valueOr(record, "gems", START_GEMS_COUNT);
    // Energy that was paid for a battle is given back if the game ended before the first wave.
    const int atStake = std::clamp(valueOr(record, "energyAtStake", 0), 0, MAX_ENERGY);
    // A stored energy of 3 with 5 at stake gives 8, or `MAX_ENERGY` if that is less.
    energy_ = std::min(limitedSum(valueOr(record, "energy", MAX_ENERGY), atStake), MAX_ENERGY);
    // Brings a stored number outside the range to the nearest mode, such as 7 to 3.
    gameMode = std::clamp(valueOr(record, "gameMode", gameMode), 1, 3);
    readField(record, "score", score);
    readField(record, "stars", stars);
    readField(record, "crowns", crowns);
    readField(record, "isLocked", isLocked);
    readField(record, "isPolicyOk", isPolicyOk);
    readField(record, "sId", sId);
    id = valueOr<std::string>(record, "id", "");
    HelpShowerArray = readHelps(record);

    const Json& save = member(record, "save");
    readField(save, "isMusicOn", isMusicOn);
    readField(save, "isSoundOn", isSoundOn);
    readField(save, "notifications", notifications);
    readField(save, "sessionNum", sessionNum);
    readField(save, "gamesAccountId", gamesAccountId);
    readField(save, "latestTransactionId", latestTransactionId);
    readField(save, "DEVICE_ID", DEVICE_ID);
    mapButtons = textsAt(save, "mapButtons");
    strings = textsAt(save, "strings");
    serverOffset_.reset();
    // A missing offset must stay empty and not become 0, since `setServerTime` works out a new one
    // only if there is none.
    if (member(save, "dTime").is_number()) serverOffset_ = valueOr<Seconds>(save, "dTime", 0);

    // If the record has no such object, the entries that are there after the reset stay.
    if (member(save, "data").is_object()) data.clear();
    for (const auto& [name, value] : members(save, "data")) {
        if (value.is_string()) data[name] = value.get<std::string>();
    }

    const Json& user = member(save, "userData");
    // A record without this time, such as that of a new game, counts as begun now.
    registarTime_ = valueOr(user, "registar_time", calendar_.now());
    readField(user, "displayName", displayName);
    readPurchases(save);
}

void GameData::writePurchases(Json& save) const {
    save["items"] = items_;
    Json& timed = save["items_time"];
    // Starts from an empty list, since entries already in the record would otherwise be stored
    // twice.
    timed = Json::array();
    for (const auto& [item, time] : purchases_) {
        Json& entry = timed.emplace_back();
        entry["item"] = item;
        entry["time"] = time;
    }
    Json& user = objectAt(save, "userData");
    user["is_pay_user"] = isPayUser_;
    // Without a known type the key is removed, so that the type is derived again after loading.
    setUnlessEmpty(user, "pay_type", std::string(payType_ ? nameOf(*payType_) : ""));
}

void GameData::readPurchases(const Json& save) {
    items_ = textsAt(save, "items");
    purchases_.clear();
    for (const Json& entry : entries(save, "items_time")) {
        purchases_.push_back(
            {valueOr<std::string>(entry, "item", ""), valueOr<Seconds>(entry, "time", 0)});
    }
    // Older saves don't contain the time of a purchase.
    if (purchases_.empty()) {
        // Gives such purchases the present time, so they count as recent in `getTimeItemsSum`.
        // This needs `items_` to be read first.
        for (const std::string& item : items_) purchases_.push_back({item, getTime()});
    }
    const Json& user = member(save, "userData");
    isPayUser_ = valueOr(user, "is_pay_user", false);
    payType_ = enumByName<PayType>(PAY_TYPES, valueOr<std::string>(user, "pay_type", ""));
}

}  // namespace ravel
