/*
 * Keeps a running account of a player's battles and prints it as lines of text. Enemies that get
 * through are counted by type while a battle runs; `note` then adds the finished battle to the
 * totals for its level and may print a line. `listen` has to come before the battle, or that count
 * stays empty. `close` prints the closing summary.
 */
#include "backstage/journey/Diary.h"

#include <iomanip>
#include <iostream>

#include "backstage/journey/Character.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel {

void Diary::listen(Game& game) {
    // The listener holds `this`, so the diary must stay at its address for as long as the event
    // can fire.
    game.observer.addEventListener(game.scope, ENEMY_PASS,
                                   [this](const GameUnit& man) { ++passed_[man.data.type]; });
}

void Diary::note(const GameEngine& battle) {
    // Tries and minutes add up only over battles in a row on one level. Two defeats, a battle
    // elsewhere and a return start again at one try.
    if (battle.setup.level != battle_) {
        battle_ = battle.setup.level;
        losses_ = 0;
        wins_ = 0;
        minutes_ = 0;
    }
    minutes_ += battle.timeController().seconds() / 60.0;
    const bool isWon = battle.result()->isWon;
    // Must run before the counters change, since `write` adds the current battle itself: after two
    // defeats `losses_` is 2, and a win prints 3 tries with the minutes of all three.
    if (out_ && (isWon || isDetailed_)) write(battle);
    passed_.clear();
    if (!isWon) {
        ++losses_;
        return;
    }
    ++battleCount_;
    ++wins_;
    losses_ = 0;
    minutes_ = 0;
}

void Diary::write(const GameEngine& battle) {
    const BattleResult& result = *battle.result();
    // One life per monster, so 20 monsters and 17 lives left give 3 lost.
    const int livesLost = result.monstersTotal - result.lives;
    const int stars = result.isWon ? starsFor(result.lives, result.monstersTotal) : 0;
    std::ostream& out = *out_;
    out << std::left << std::setw(17) << battle.setup.node << std::setw(17) << battle.setup.level
        << std::right << std::setw(3) << losses_ + 1 << " tries " << std::setw(3) << livesLost
        << '/' << result.monstersTotal << " lives lost  " << stars << " stars " << std::fixed
        << std::setprecision(1) << std::setw(5) << minutes_ << " minutes  towers";
    for (const Card& card : battle.setup.towerCards) out << ' ' << card.name << card.level;
    out << "  heroes";
    for (const std::string& hero : battle.setup.selectedHeros)
        out << ' ' << battle.game.heroes.getHeroLevel(hero);
    if (isDetailed_) {
        out << "  magic";
        for (const Card& card : battle.setup.magicCards) out << ' ' << card.name << card.level;
        out << "  built";
        for (const auto& tower : battle.towerArray()) {
            // Places without a tower have no card, and `builtLevel` would dereference it.
            if (tower->card()) out << ' ' << tower->card()->line->name << builtLevel(*tower);
        }
        out << "  coins " << battle.money() << "  wave " << battle.waves().currentWave()
            << "  got through";
        for (const auto& [type, count] : passed_) out << ' ' << type << 'x' << count;
    }
    out << std::endl;
}

void Diary::close(const Game& game, const std::string& why) {
    if (!out_) return;
    const auto& places = game.levels.getLevelsByLevelType(NodeKind::level);
    const auto won =
        std::ranges::count_if(places, [](const NodeRecord* place) { return place->progress > 0; });
    *out_ << (why.empty() ? "He has come to his goal" : why) << ": " << won << " places won, "
          << game.levels.getStars() << " stars, " << game.data.gems() << " gems, " << battleCount_
          << " battles" << std::endl;
}

}  // namespace ravel
