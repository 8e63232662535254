#include "backstage/journey/Diary.h"

#include <iomanip>
#include <iostream>

#include "battle/GameEngine.h"
#include "battle/hud/TimeController.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"

namespace ravel {

void Diary::note(const GameEngine& battle) {
    if (std::exchange(battle_, battle.setup.level) != battle.setup.level)
        losses_ = tries_ = wins_ = 0, minutes_ = 0;
    ++tries_;
    minutes_ += battle.timeController().seconds() / 60.0;
    if (!battle.result()->isWon) {
        ++losses_;
        return;
    }
    ++wins_;
    ++battleCount_;
    write(battle);
    losses_ = tries_ = 0;
    minutes_ = 0;
}

void Diary::write(const GameEngine& battle) {
    const BattleResult& result = *battle.result();
    out_ << std::left << std::setw(14) << battle.setup.node << std::setw(16) << battle.setup.level
         << std::right << std::setw(2) << tries_ << " tries " << std::setw(3)
         << result.monstersTotal - result.lives << " of " << result.monstersTotal << " lives lost "
         << starsFor(result.lives, result.monstersTotal) << " stars " << std::fixed
         << std::setprecision(1) << std::setw(5) << minutes_ << " minutes  towers";
    for (const Card& card : battle.setup.towerCards) out_ << ' ' << card.name << card.level;
    out_ << "  heroes";
    for (const std::string& hero : battle.setup.selectedHeros)
        out_ << ' ' << battle.game.heroes.getHeroLevel(hero);
    out_ << std::endl;
}

void Diary::close(const Game& game, const std::string& why) {
    const auto& places = game.levels.getLevelsByLevelType(NodeKind::level);
    const auto won =
        std::ranges::count_if(places, [](const NodeRecord* place) { return place->progress > 0; });
    out_ << (why.empty() ? "He has come to the end of the road" : why) << ": " << won
         << " places won, " << game.levels.getStars() << " stars, " << game.data.gems() << " gems, "
         << battleCount_ << " battles" << std::endl;
}

}  // namespace ravel
