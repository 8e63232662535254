#include "backstage/interrupter/Books.h"

#include <nlohmann/json.hpp>

#include "model/Costs.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/EnergySupply.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

Books::Figures Books::figuresOf(const Game& game) {
    int levels = 0;
    const std::vector<std::string> heroes = game.heroes.getHeroNames();
    for (const std::string& hero : heroes) levels += game.heroes.getHeroLevel(hero);
    return {game.data.gems(),
            game.data.energy() + game.data.energyAtStake,
            game.cards.getCardProgress(),
            static_cast<int>(heroes.size()),
            levels,
            game.levels.getStars(),
            static_cast<int>(game.data.items().size())};
}

std::string Books::restOf(Game& game) {
    nlohmann::json record = game.saves.getDataToSave();
    for (const char* passing : {"gems", "energy", "time", "saveNumber", "notificationsData"})
        record.erase(passing);
    if (record.contains("save")) {
        for (const char* passing : {"strings", "timers"}) record["save"].erase(passing);
    }
    return record.dump();
}

void Books::open(Game& game) {
    // What had come back by itself, and wasn't saved yet, comes again.
    game.energy.checkEnergy(game.costs.TIME_TO_ADD_ENERGY);
    const Figures now = figuresOf(game);
    for (std::size_t i = 0; figures_ && i < now.size(); ++i) {
        if (now[i] < (*figures_)[i])
            faults_.push_back("a new start costs " + std::to_string((*figures_)[i] - now[i]) + " " +
                              NAMES[i]);
    }
    settle(game);
}

void Books::settle(Game& game) {
    figures_ = figuresOf(game);
    expectDeed(game);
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

}  // namespace ravel
