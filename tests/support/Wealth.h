// What a player owns, to be compared with what he owns later or after a restart.
#pragma once

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"

namespace ravel {

struct Wealth {
    std::size_t cards;
    int gems, energy, stars;
    HeroRecord hero;  ///< of the first hero

    explicit Wealth(const Game& game)
        : cards(game.cards.getMyCards().size()),
          gems(game.data.gems()),
          energy(game.data.energy()),
          stars(game.levels.getStars()),
          hero(game.heroes.getHeroData("Hero1")) {}

    friend bool operator==(const Wealth&, const Wealth&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Wealth& wealth) {
        return out << wealth.cards << " cards, " << wealth.gems << " gems, " << wealth.energy
                   << " energy, " << wealth.stars << " stars, " << wealth.hero.exp << " hero stars";
    }
};

}  // namespace ravel
