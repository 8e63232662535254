#include "backstage/interrupter/Books.h"

#include <nlohmann/json.hpp>

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/EnergySupply.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::interrupter {
namespace {

std::string differenceOf(const std::string& before, const std::string& now) {
    std::string all;
    for (const nlohmann::json& change :
         nlohmann::json::diff(nlohmann::json::parse(before), nlohmann::json::parse(now)))
        all += change["path"].get<std::string>() + " ";
    return all;
}

/// Removes data that changes without the player's doing: the times at which the slot machine is
/// open, and the counters of quests, which are saved now and then during a battle.
void forgetWhatRuns(nlohmann::json& record) {
    for (nlohmann::json& map : record["levels"]) {
        for (nlohmann::json& place : map["levels"]) {
            const bool isSlotMachine = place.erase("isReady") > 0;
            if (isSlotMachine) place.erase("time");
        }
    }
    for (nlohmann::json& quest : record["tasks"]["tasks"]) quest.erase("count");
}

/// The saved data as text, without data that changes by itself. Also leaves out `fields`, and the
/// fields `inSave` of the part called "save".
std::string saveWithout(Game& game, std::initializer_list<const char*> fields = {},
                        std::initializer_list<const char*> inSave = {}) {
    nlohmann::json record = game.saves.getDataToSave();
    forgetWhatRuns(record);
    for (const char* passing : {"time", "saveNumber", "notificationsData"}) record.erase(passing);
    for (const char* field : fields) record.erase(field);
    if (!record.contains("save")) return record.dump();
    record["save"].erase("strings");  // the analytics events that were already sent
    for (const char* field : inSave) record["save"].erase(field);
    return record.dump();
}

}  // namespace

Books::Figures Books::figuresOf(const Game& game) {
    int levels = 0;
    const std::vector<std::string> heroes = game.heroes.getHeroNames();
    for (const std::string& hero : heroes) levels += game.heroes.getHeroLevel(hero);
    // The energy paid for a battle may still be returned, but never above the maximum.
    const int energy = std::min(game.data.energy() + game.data.energyAtStake, GameData::MAX_ENERGY);
    return {game.data.gems(),
            energy,
            game.cards.getCardProgress(),
            static_cast<int>(heroes.size()),
            levels,
            game.levels.getStars(),
            static_cast<int>(game.data.items().size())};
}

std::string Books::otherDataOf(Game& game) {
    return saveWithout(game, {"gems", "energy"}, {"timers"});
}

std::string Books::dataToKeep(Game& game) {
    return saveWithout(game, {"energy", "energyAtStake", "score"}, {"mapMenu"});
}

void Books::checkFigures(Game& game) {
    // Adds the energy that has come back with time. Otherwise energy that came back before the
    // restart, but wasn't saved, would look like a loss.
    game.energy.checkEnergy();
    const Figures now = figuresOf(game);
    for (std::size_t i = 0; figures_ && i < now.size(); ++i) {
        const int lost = (*figures_)[i] - now[i];
        if (lost > 0)
            faults_.push_back("a new start costs " + std::to_string(lost) + " " + NAMES[i]);
    }
    acceptChanges(game);
}

void Books::expectSave(Game& game, bool mayLoseChanges) {
    expectedSaves_ = {dataToKeep(game)};
    if (!mayLoseChanges) return;
    expectedSaves_.push_back(saveAtTouch_);
    std::ranges::move(possibleSaves_, std::back_inserter(expectedSaves_));
}

void Books::checkLoadedSave(Game& game) {
    const std::vector<std::string> expected = std::move(expectedSaves_);
    expectedSaves_.clear();
    const std::string found = dataToKeep(game);
    if (expected.empty() || std::ranges::count(expected, found) > 0) return;
    faults_.push_back("a new start finds something else: " + differenceOf(expected.front(), found));
}

void Books::checkAnswer(Game& game, const Callback& answer, bool isNeedless) {
    const std::string before = saveWithout(game);
    answer();
    const std::string now = saveWithout(game);
    if (isNeedless && now != before)
        faults_.push_back("is given a second time: " + differenceOf(before, now));
    if (!isNeedless && now == before) faults_.push_back("an ad or a payment brings nothing");
}

void Books::rememberSave(Game& game) {
    otherDataAtTouch_ = otherDataOf(game);
    saveAtTouch_ = dataToKeep(game);
    possibleSaves_.clear();
}

void Books::acceptChanges(Game& game) {
    figures_ = figuresOf(game);
    rememberSave(game);
}

void Books::update(Game& game) {
    const Figures now = figuresOf(game);
    if (figures_ && now != *figures_) addTransaction(now, game);
}

void Books::addTransaction(const Figures& now, Game& game) {
    std::string price, gain;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const int change = now[i] - (*figures_)[i];
        if (change < 0) price += std::string(NAMES[i]) + " " + std::to_string(change) + " ";
        if (change > 0) gain += NAMES[i];
    }
    figures_ = now;
    const bool isOnlyRecovery = price.empty() && gain == "energy";
    if (isOnlyRecovery) return;
    transactions_.push_back(price + (gain.empty() ? "" : "for a gain"));
    const bool isForNothing =
        gain.empty() && !game.data.isGame && otherDataOf(game) == otherDataAtTouch_;
    if (isForNothing) faults_.push_back(price + "for nothing");
}

}  // namespace ravel::interrupter
