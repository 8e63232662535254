#include "battle/hud/EnemysShowIcon.h"

#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "ui/Edges.h"

namespace ravel {

EnemysShowIcon::EnemysShowIcon(GameEngine& battle)
    : battle_(battle), shown_(battle.scope), fieldIndent_(battle.game.screen.INDENT_MIN) {}

void EnemysShowIcon::showIcon(const Wave& wave) {
    remove();
    for (int line = 1; line <= std::min<int>(battle_.way.getLinesCount(), wave.size()); ++line) {
        if (!wave[line - 1].empty() && wave[line - 1][0].count != 0) addIcon(line);
    }
}

void EnemysShowIcon::addIcon(int line) {
    const auto icon = shown_.own(battle_.mcTowersContainer->add<Group>());
    followScreen(battle_.game, *icon,
                 [this, line, &node = *icon] { node.setPosition(placeOf(line)); });
    icon->name = "wave " + std::to_string(line);
    icon->add<TouchArea>(60.F);
    const auto ring = rings_.emplace_back(
        battle_.effects.createSprite(*icon, "eShower/PSIcon", {}, {.scale = 1.2F}));
    shown_.tween(ring, ticks(30), {.scale = 1}, {.ease = Ease::inQuad}).then([this, ring] {
        shown_.tween(ring, ticks(30), {.scale = 0.9F},
                     {.ease = Ease::outQuad, .runs = Motion::FOR_EVER, .isPingPong = true});
    });
    icon->onTap([this, line] {
        if (std::exchange(tappedLine_, line) == line) battle_.waves().startNextWave();
    });
}

Vec2 EnemysShowIcon::placeOf(int line) const {
    const ScreenGeometry& screen = battle_.game.screen;
    const float left = 60 + screen.SAFE_X - std::min(fieldIndent_, screen.INDENT_MIN);
    const Vec2 entry = battle_.way.getWay(line).point(1);
    return {std::clamp(entry.x, left, GW - left),
            std::clamp(entry.y, 80 + screen.SAFE_Y, GH - 50 - screen.SAFE_Y)};
}

void EnemysShowIcon::showProgress(double left) {
    for (const Ref<Sprite>& ring : rings_) ring->setProgress(1 - left);
}

void EnemysShowIcon::remove() {
    shown_.clear();
    rings_.clear();
    tappedLine_ = 0;
}

}  // namespace ravel
