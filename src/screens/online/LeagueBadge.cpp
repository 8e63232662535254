/*
 * Builds the goblet of a league, with an optional medal and rank in front of it, and a small
 * ribbon with the league's caption.
 */
#include "screens/online/LeagueBadge.h"

#include "engine/Image.h"
#include "model/online/Tournament.h"
#include "services/Localization.h"
#include "ui/Ribbon.h"

namespace ravel {

LeagueBadge::LeagueBadge(Game& game, int league, std::optional<int> place) {
    name = "league " + std::to_string(league);
    add<Image>(game.pictures.get(gobletOf(league)));
    if (!place) return;
    // The medal and the number share this centre; the number is added second so that it lies on
    // the medal.
    constexpr Vec2 MEDALLION{42, 36};
    addAt<Image>(MEDALLION, game.pictures.get("medal"), 0.36F);
    addAt<Text>(MEDALLION, std::to_string(*place),
                game.texts.light(30, Face::Counter).fitted(46, 40));
}

void addLeagueRibbon(Game& game, Group& parent, Vec2 place, int league) {
    parent.addAt<Ribbon>(place, game, leagueCaption(game.texts, league), 355)
        ->setScale(Ribbon::SMALL);
}

}  // namespace ravel
