#include "screens/online/LeagueBadge.h"

#include "engine/Image.h"
#include "model/online/Tournament.h"
#include "services/Localization.h"

namespace ravel {

LeagueBadge::LeagueBadge(Game& game, int league, std::optional<int> place) {
    name = "league " + std::to_string(league);
    add<Image>(game.pictures.get(gobletOf(league)));
    if (!place) return;
    constexpr Vec2 MEDALLION{42, 36};
    addAt<Image>(MEDALLION, game.pictures.get("medal"), 0.36F);
    addAt<Text>(MEDALLION, std::to_string(*place),
                game.texts.light(30, Face::Counter).fitted(46, 40));
}

void addLeagueRibbon(Game& game, Group& parent, Vec2 place, int league, float width) {
    parent.addAt<Panel>(place, game.pictures.get("ribbon"), Vec2{width, 0});
    parent.addAt<Text>(place + Vec2{0, -5}, leagueCaption(game.texts, league),
                       game.texts.light(26, Face::Title).fitted(width - 98));
}

}  // namespace ravel
