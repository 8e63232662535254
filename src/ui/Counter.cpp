/*
 * Places icons beside numbers, either in a group that exists already or on a panel of its own.
 */
#include "ui/Counter.h"

#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {

void addIconBefore(Game& game, Group& group, const Text& number, std::string_view icon,
                   float scale) {
    constexpr float GAP = 3;
    const auto view = group.add<Image>(game.pictures.get(icon), scale);
    view->setPosition({number.bounds().left - GAP - view->bounds().width() / 2, number.y});
}

Counter::Counter(Game& game, std::string_view icon, float width, float free) {
    add<Panel>(game.pictures.get("hud"), Vec2{width, 0});
    addAt<Image>({25 - width / 2, 0}, game.pictures.get(icon), 0.5F);
    // With a width of 132, the number gets 70 at x = 17; if 20 stay free, it gets 50 at x = 7.
    text_ = addAt<NumberText>({17 - free / 2, 0}, 0,
                              game.texts.light(25, Face::Counter).fitted(width - 62 - free));
}

}  // namespace ravel
