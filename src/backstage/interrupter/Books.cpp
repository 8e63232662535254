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

/// The slot machine works and rests by turns, whoever plays, and what quests count in a battle is
/// saved now and then.
void forgetWhatRuns(nlohmann::json& record) {
    for (nlohmann::json& map : record["levels"]) {
        for (nlohmann::json& place : map["levels"]) {
            if (place.erase("isReady") > 0) place.erase("time");
        }
    }
    for (nlohmann::json& quest : record["tasks"]["tasks"]) quest.erase("count");
}

/// All that is saved, but for counters of news and whatever else goes on by itself.
std::string recordWithout(Game& game, std::initializer_list<const char*> fields = {},
                          std::initializer_list<const char*> inSave = {}) {
    nlohmann::json record = game.saves.getDataToSave();
    forgetWhatRuns(record);
    for (const char* passing : {"time", "saveNumber", "notificationsData"}) record.erase(passing);
    for (const char* field : fields) record.erase(field);
    if (!record.contains("save")) return record.dump();
    record["save"].erase("strings");
    for (const char* field : inSave) record["save"].erase(field);
    return record.dump();
}

}  // namespace

Books::Figures Books::figuresOf(const Game& game) {
    int levels = 0;
    const std::vector<std::string> heroes = game.heroes.getHeroNames();
    for (const std::string& hero : heroes) levels += game.heroes.getHeroLevel(hero);
    return {game.data.gems(),
            // What comes back beyond the brim is lost.
            std::min(game.data.energy() + game.data.energyAtStake, GameData::MAX_ENERGY),
            game.cards.getCardProgress(), static_cast<int>(heroes.size()), levels,
            game.levels.getStars(), static_cast<int>(game.data.items().size())};
}

std::string Books::restOf(Game& game) {
    return recordWithout(game, {"gems", "energy"}, {"timers"});
}

std::string Books::lastingOf(Game& game) {
    return recordWithout(game, {"energy", "energyAtStake", "score"}, {"mapMenu"});
}

void Books::open(Game& game) {
    // What had come back by itself, and wasn't saved yet, comes again.
    game.energy.checkEnergy();
    const Figures now = figuresOf(game);
    for (std::size_t i = 0; figures_ && i < now.size(); ++i) {
        if (now[i] < (*figures_)[i])
            faults_.push_back("a new start costs " + std::to_string((*figures_)[i] - now[i]) + " " +
                              NAMES[i]);
    }
    settle(game);
}

void Books::leave(Game& game, bool mayMiss) {
    left_ = {lastingOf(game)};
    if (!mayMiss) return;
    left_.push_back(touched_);
    std::ranges::move(passed_, std::back_inserter(left_));
}

void Books::find(Game& game) {
    const std::vector<std::string> left = std::exchange(left_, {});
    const std::string found = lastingOf(game);
    if (left.empty() || std::ranges::count(left, found) > 0) return;
    faults_.push_back("a new start finds something else: " + differenceOf(left.front(), found));
}

void Books::hear(Game& game, const Callback& answer, bool isNeedless) {
    const std::string before = recordWithout(game);
    answer();
    const std::string now = recordWithout(game);
    if (isNeedless && now != before)
        faults_.push_back("is given a second time: " + differenceOf(before, now));
    if (!isNeedless && now == before) faults_.push_back("a film or a payment brings nothing");
}

void Books::rememberSave(Game& game) {
    rest_ = restOf(game);
    touched_ = lastingOf(game);
    passed_.clear();
}

void Books::settle(Game& game) {
    figures_ = figuresOf(game);
    rememberSave(game);
}

void Books::look(Game& game) {
    const Figures now = figuresOf(game);
    if (figures_ && now != *figures_) book(now, game);
}

void Books::book(const Figures& now, Game& game) {
    std::string price, gain;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const int change = now[i] - (*figures_)[i];
        if (change < 0) price += std::string(NAMES[i]) + " " + std::to_string(change) + " ";
        if (change > 0) gain += NAMES[i];
    }
    figures_ = now;
    if (price.empty() && gain == "energy") return;
    deeds_.push_back(price + (gain.empty() ? "" : "for a gain"));
    if (gain.empty() && !game.data.isGame && restOf(game) == rest_)
        faults_.push_back(price + "for nothing");
}

}  // namespace ravel::interrupter
