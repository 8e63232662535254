/*
 * Runs a road that opens and closes by the clock, on which the spin of a wheel moves the player
 * forward. The constructor loads the wheel, points and chests and registers the callbacks that
 * keep the optional `record_` in the save. `check` switches that record between open and closed
 * and puts the player back to the start. `spinPrice` depends on the position, which `spinWheel`
 * changes, so the price has to be asked before the spin.
 */
#include "model/minigames/ChestRoad.h"

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

StepWheel readWheel(const Record& file) {
    StepWheel wheel{.SPIN_COST = file.get<int>("SPIN_COST"),
                    .segments = file.get<std::vector<int>>("segments"),
                    .multipliers = file.get<std::vector<int>>("multipliers")};
    if (wheel.segments.empty() || wheel.multipliers.empty()) file.fail("a wheel needs numbers");
    file.expectNoMoreKeys();
    return wheel;
}

}  // namespace

ChestRoad::ChestRoad(const std::string& dataFolder, const CardTypes& cardTypes, LoadSave& saves,
                     GameData& data)
    : wheel(readWheel(Record::load(dataFolder + "/quests/stepWheel.json"))), data_(data) {
    const Record file = Record::load(dataFolder + "/quests/chestRoad.json");
    closedTime_ = file.get<int>("DAY_GAME_TIME");
    openTime_ = file.get<int>("openTime");
    firstTime_ = file.get<int>("firstTime");
    const auto readPoint = [](const Record& point) {
        const Vec2 place{point.get<float>("x"), point.get<float>("y")};
        point.expectNoMoreKeys();
        return place;
    };
    size = readPoint(file["size"]);
    for (const Record& chest : file["DAY_GAME_CHEST_DATA"].items()) {
        PrizeChest contents{.name = chest.get<std::string>("name"),
                            .image = "",
                            .cards = readChances(chest["cards"], cardTypes)};
        chests.push_back({.figure = chest.get<std::string>("anim"),
                          .steps = chest.get<int>("steps"),
                          .position = readPoint(chest["position"]),
                          .contents = std::move(contents)});
        chest.expectNoMoreKeys();
    }
    points_ = file.get<std::vector<Vec2>>("RoadLine");
    // `length()` takes the last chest and `placeOf` clamps to the points at both ends, so neither
    // list may be empty.
    if (chests.empty() || points_.empty()) file.fail("a road needs points and a chest");
    file.expectNoMoreKeys();

    // The callbacks keep `this`, so the object must stay at its address as long as `saves` may
    // call them. Without a record nothing is written.
    const auto write = [this](Json& record) {
        if (!record_) return;
        Json& stored = objectAt(objectAt(record, "save"), "dayGame");
        stored["time"] = record_->time;
        stored["isShowed"] = record_->isShowed;
        stored["position"] = record_->position;
    };
    const auto read = [this](const Json& record) {
        // Forgets the former record first, so that a save without this section doesn't inherit it.
        // `check` then starts the first wait.
        record_.reset();
        const Json& stored = member(member(record, "save"), "dayGame");
        if (!stored.is_object()) return;
        record_ = Stored{.time = valueOr<Seconds>(stored, "time", 0),
                         .isShowed = valueOr(stored, "isShowed", false),
                         .position = std::max(0, valueOr(stored, "position", 0))};
    };
    // A new game begins with a closed road and the full `closedTime_`, while a save without a
    // record waits for `firstTime_`.
    const auto newGame = [this] { record_ = Stored{.time = data_.getTime() + closedTime_}; };
    saves.addSection({.write = write, .read = read, .newGame = newGame});
}

Vec2 ChestRoad::placeOf(int steps) const {
    // Step 1 is the first point, and 0 is raised to it. With 10 points, 0 and 1 give index 0, and
    // 25 gives index 9.
    return points_[std::clamp<int>(steps, 1, static_cast<int>(points_.size())) - 1];
}

void ChestRoad::walk(int steps) {
    if (!record_) record_ = Stored{};
    record_->position += steps;
}

void ChestRoad::resetData() {
    if (record_) record_->position = 0;
}

std::optional<Seconds> ChestRoad::check(Notifications& notifications) {
    const Seconds now = data_.getTime();
    if (!record_) record_ = Stored{.time = now + firstTime_};
    const bool isOpen = record_->isShowed;
    const Seconds left = isOpen ? data_.timers.periodLeft(record_->time, openTime_)
                                : data_.timers.waitLeft(record_->time, closedTime_);
    if (left > 0) return isOpen ? std::optional(now + left) : std::nullopt;

    record_->position = 0;
    // `left` is 0 or less here and tells how long ago the phase ended, so the closed time counts
    // from the end of the opening and not from this call. With a closed time of 100, `left` = -30
    // leaves a wait of 70. At -130 that wait is over too, and the road opens again at once.
    const Seconds untilNextOpening = left + closedTime_;
    if (isOpen && untilNextOpening >= 0) {
        record_->isShowed = false;
        record_->time = now + untilNextOpening;
        notifications.update("DAY_GAME", "notifcation_day_game_ready", untilNextOpening);
        return std::nullopt;
    }
    record_->isShowed = true;
    record_->time = data_.timers.steadyTime() + openTime_;
    return now + openTime_;
}

int spinPrice(const Game& game, int multiplier) {
    const bool isFirstSpin = game.chestRoad.position() == 0;
    return isFirstSpin ? 0 : game.chestRoad.wheel.SPIN_COST * multiplier;
}

WheelSpin spinWheel(Game& game, int multiplier) {
    ChestRoad& road = game.chestRoad;
    const std::vector<int>& segments = road.wheel.segments;
    const int lastSegment = static_cast<int>(segments.size()) - 1;
    WheelSpin spin{.segment = game.random.integer(0, lastSegment)};
    spin.value = segments[spin.segment];
    spin.steps = spin.value * multiplier;

    const SaveScope oneSave(game.saves);
    const int before = road.position();
    road.walk(spin.steps);
    for (int i = 0; i < std::ssize(road.chests); ++i) {
        const RoadChest& chest = road.chests[i];
        // Takes the chests after the old position, up to and including the new one. A walk from 4
        // to 10 wins those at 5 and 10, but not the one at 4 again.
        const bool isReachedNow = chest.steps > before && chest.steps <= road.position();
        if (!isReachedNow) continue;
        spin.won[i] = drawChest(game, chest.contents);
        game.cards.grantCards(spin.won[i]);
    }
    game.saves.save();
    return spin;
}

}  // namespace ravel
