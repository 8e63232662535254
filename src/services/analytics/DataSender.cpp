/*
 * Turns game events and direct calls into lines of the debug log, reports for the analytics
 * service and a signal for listeners. Reports pass through `report`, which drops them in a
 * simulator and outside Android, while `send` writes its line and emits `sent` on all systems.
 * Names that may go out just once are kept in `data_.strings`, a list that tutorial steps and
 * unique design events share. `watch` connects the automatic reports, and `init` configures the
 * service, either at once or through a network check.
 */
#include "services/analytics/DataSender.h"

#include "engine/Device.h"
#include "services/Debuger.h"
#include "services/Utils.h"
#include "services/analytics/Analytics.h"
#include "services/constants/NewGame.h"
#include "services/events/CardEvents.h"
#include "services/online/CloudManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

using Kind = Analytics::Report::Kind;
using Ink = Debuger::Ink;

constexpr std::string_view FIRST_STEP = "1_s_level";

// A value that isn't an int must be a string; `std::get` throws for anything else.
std::string textOf(const Fact& fact) {
    const int* number = std::get_if<int>(&fact.value);
    return number ? std::to_string(*number) : std::get<std::string>(fact.value);
}

// A missing field becomes "none", so the parts of an id keep their positions: an AD event with
// just the Type "video" gives "ad:video:none:none".
std::string textOf(const Facts& fields, std::string_view name) {
    const auto found = std::ranges::find(fields, name, &Fact::name);
    return found == fields.end() ? "none" : textOf(*found);
}

// Puts a colon before each word and then cuts off the first one: "progress" and "1_s_level" give
// "progress:1_s_level". The list must not be empty, because `substr(1)` throws on an empty string.
std::string joined(std::initializer_list<TextValue> words) {
    std::string id;
    for (const TextValue& word : words) id += ":" + word.text;
    return id.substr(1);
}

}  // namespace

DataSender::DataSender(Analytics& service, Debuger& debuger, GameData& data,
                       const DeviceFacts& device)
    : service_(service), debuger_(debuger), data_(data), device_(device) {}

void DataSender::watch(Scope& scope, Log& log, Observer& observer, LoadSave& saves) {
    // The sign selects the event and the count is sent without it: -30 is sent as GEMS_OUT with a
    // count of 30.
    observer.addEventListener(scope, ADD_GEM, [this](int amount) {
        send(amount > 0 ? GEMS_IN : GEMS_OUT,
             {{"count", std::abs(amount)}, {"gems", data_.gems()}});
    });
    observer.addEventListener(scope, ADD_ENERGY, [this](int amount) {
        send(amount > 0 ? ENERGY_IN : ENERGY_OUT,
             {{"count", std::abs(amount)}, {"energy", data_.energy()}});
    });
    saves.newGameMade.connect(scope,
                              [this] { addGems(START_GEMS_COUNT, type_free, "start_boost"); });
    log.onCaught = scope.whileActive([this](const std::string& problem) { reportCrash(problem); });
}

void DataSender::init(Scope& scope, CloudManager& cloud) {
    if (!isShowIt() || !isAnalyticsEnabled()) return;
    // The lambda captures `this` and may be handed to `checkInternet`, so the sender must still
    // exist whenever it is called.
    const auto configure = [this] {
        service_.configure({.build = BUILD_ID,
                            .currencies = {"gems"},
                            .itemTypes = {type_ads, type_free, type_get_card, type_wait, type_hero,
                                          type_pay_for, "type_spin", type_buy_card, type_level},
                            .segments = {"SLOW_ON", "SLOW_OFF"}});
    };
    if (service_.needsNetwork()) {
        cloud.checkInternet(scope, configure);
    } else {
        configure();
    }
}

bool DataSender::isShowIt() const { return !device_.isSimulator; }

bool DataSender::isAnalyticsEnabled() const { return device_.isAndroid; }

// Callers such as `reportDesign` and `logError` rely on this check and have none of their own.
void DataSender::report(Analytics::Report report) {
    if (isShowIt() && isAnalyticsEnabled()) service_.take(std::move(report));
}

void DataSender::send(std::string_view event, const Facts& fields) {
    std::string line = std::string(event) + ":";
    for (const Fact& field : fields) {
        line += " " + std::string(field.name) + " = " + textOf(field) + ",";
    }
    debuger_.showText(line, Ink::Magenta);
    // An AD event without fields is logged and emitted, but makes no report.
    if (event == AD && !fields.empty()) {
        const std::string type = textOf(fields, "Type");
        const std::string placement = textOf(fields, "Placement");
        reportDesign(joined({"ad", type, placement, textOf(fields, "Status")}));
    }
    // Listeners receive a reference to the caller's facts, which are often a temporary. One that
    // keeps them needs a copy.
    sent.emit(event, fields);
}

void DataSender::reportDesign(std::string id, std::optional<double> value) {
    report({.kind = Kind::Design, .id = std::move(id), .value = value});
}

void DataSender::sendDesignEvent(std::string_view category, std::string_view name,
                                 std::optional<double> value) {
    // `report` would drop the event anyway. The check is repeated here so that the log shows no
    // line for an event that isn't reported.
    if (!isShowIt() || !isAnalyticsEnabled()) return;
    // The log shows the value as a third part, which the id lacks: "shop" and "open" without a
    // value are logged as "shop:open:nil" and reported as "shop:open".
    debuger_.showText(joined({category, name, value ? numberText(*value) : "nil"}), Ink::Green);
    reportDesign(joined({category, name}), value);
}

bool DataSender::wasSent(std::string_view name) const {
    return std::ranges::find(data_.strings, name) != data_.strings.end();
}

// Doesn't look for duplicates, so callers ask `wasSent` first.
void DataSender::markAsSent(std::string_view name) { data_.strings.emplace_back(name); }

// The name alone is remembered, without its category. Once a name has been sent in one category,
// it is skipped in all others, and also if it equals a tutorial step that was sent.
void DataSender::sendUniqueDesignEvent(std::string_view category, std::string_view name,
                                       std::optional<double> value) {
    if (!isShowIt() || !isAnalyticsEnabled() || wasSent(name)) return;
    markAsSent(name);
    sendDesignEvent(category, name, value);
}

// Checks the simulator but not the system. Outside Android a step is still marked, logged and
// emitted, and just its report is dropped. A step that comes too early isn't marked, so it can
// still be sent after "1_s_level".
void DataSender::progressEvent(std::string_view step) {
    const bool hasBegun = step == FIRST_STEP || wasSent(FIRST_STEP);
    if (!isShowIt() || wasSent(step) || !hasBegun) return;
    // Marked before `send` emits the step, so a listener that reports the same step again is
    // turned away by `wasSent`.
    markAsSent(step);
    const std::string id = joined({"progress", step});
    debuger_.showText(id);
    reportDesign(id);
    send(PROGRESS, {{"progress", std::string(step)}});
}

void DataSender::addProgressionEvent(Progression status, std::string_view level) {
    // `status` is the index into this array, so the order must match the enum `Progression`.
    // Complete is 2 and gives an id such as "Complete:level1".
    static constexpr std::array STATUSES{"Start", "Fail", "Complete"};
    const char* statusName = STATUSES[static_cast<std::size_t>(status)];
    report({.kind = Kind::Progression, .id = joined({statusName, level})});
}

void DataSender::addBalanceEvent(std::string_view level, int wave, int line, int unitType) {
    reportDesign(joined({"pass", level, wave, line, unitType}));
}

void DataSender::addGems(int amount, std::string_view itemType, std::string_view itemId) {
    sendGemFlow(GEMS_IN_DATA, "Source", amount, itemType, itemId);
}

void DataSender::removeGems(int amount, std::string_view itemType, std::string_view itemId) {
    sendGemFlow(GEMS_OUT_DATA, "Sink", amount, itemType, itemId);
}

// The direction lies in `event` and `flow`; the amount is passed on unchanged and gets no minus
// sign for a "Sink". Outside Android the flow is still logged and emitted.
void DataSender::sendGemFlow(Name event, std::string_view flow, int amount,
                             std::string_view itemType, std::string_view itemId) {
    if (!isShowIt()) return;
    send(
        event,
        {{"amount", amount}, {"itemType", std::string(itemType)}, {"itemId", std::string(itemId)}});
    const std::string id = joined({flow, "gems", itemType, itemId});
    report({.kind = Kind::Resource, .id = id, .value = amount});
}

void DataSender::logError(std::string_view severity, std::string message) {
    report({.kind = Kind::Error, .id = std::string(severity), .text = std::move(message)});
}

// Reports only the first error. Later errors are mostly consequences of the first one, and may come
// thirty times a second.
void DataSender::reportCrash(const std::string& problem) {
    if (hasCrashed_) return;
    // Set before the work below, so that an error caught during this report can't start another
    // one.
    hasCrashed_ = true;
    debuger_.showText("BUILD_ID = " + std::to_string(BUILD_ID), Ink::Green);
    debuger_.showText("ID = " + data_.id, Ink::Green);
    logError(device_.isAndroid ? "Info" : "Error", debuger_.getLog());
    // There is no stack trace. `problem` only begins with the name of the handler that caught the
    // error, and a colon.
    const std::size_t colon = problem.find(": ");
    // Splits at the first ": ", which `problem` must contain. "onClick: bad index" has it at 7, so
    // the door is "onClick" and the message starts at 9. Later colons stay in the message.
    const std::string catchingDoor = problem.substr(0, colon);
    const std::string message = problem.substr(colon + 2);
    send(ERROR_EVENT, {{"level", data_.level},
                       {"errorMessage", message},
                       {"stackTrace", catchingDoor},
                       {"time", data_.score}});
}

void DataSender::setDimension(int dimension, std::string_view value) {
    if (dimension == 1) debuger_.showText("> -------- SEGMENT_1 setted to " + std::string(value));
    report({.kind = Kind::Dimension, .id = std::to_string(dimension), .text = std::string(value)});
}

// `time_in_game` is the time since the player began, not the time spent playing. The casts drop
// fractions, so two and a half days give 2 in `days_in_game`. `registar_time` is sent as text and
// so needn't fit into an int.
Facts DataSender::addSomeData(Facts fields) const {
    const Seconds begun = data_.registarTime();
    const Seconds played = data_.getTime() - begun;
    fields.insert(fields.end(), {{"is_pay_user", data_.isPayUser() ? "true" : "false"},
                                 {"registar_time", std::to_string(begun)},
                                 {"registar_day", static_cast<int>(begun / DAY)},
                                 {"time_in_game", static_cast<int>(played)},
                                 {"days_in_game", static_cast<int>(played / DAY)}});
    return fields;
}

}  // namespace ravel
