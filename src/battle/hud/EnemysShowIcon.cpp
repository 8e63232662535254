#include "battle/hud/EnemysShowIcon.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/commands/ShowWayCommand.h"
#include "battle/hud/RoadSigns.h"
#include "battle/units/GameUnit.h"
#include "engine/Device.h"
#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "services/constants/Colors.h"
#include "services/constants/NewGame.h"
#include "ui/Edges.h"
#include "ui/SmallHelpManager.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

constexpr float TOUCH_RADIUS = 60;
/// Distance between two icons, with room for a thumb, and between an icon and a tower's spot.
constexpr float BETWEEN_ICONS = 112, FROM_SPOT = 86;
/// Distance from the middle of a road to its edge.
constexpr float ROADSIDE = 45;
/// How far from the start of its road an icon can be moved, in points of the road.
constexpr int MOST_POINTS_IN = 40;
constexpr Vec2 ROW_SIZE{140, 52};
constexpr int FIRST_ENEMY_TYPE = 41;

void showUnitHelps(GameEngine& battle, const Wave& wave, int lowestType) {
    // The first level explains enough other things.
    if (battle.setup.level == FIRST_LEVEL) return;
    for (const WaveLine& enemys : usedLines(wave, battle.way)) {
        for (const WaveGroup group : recalculateArray(enemys)) {
            if (group.type >= lowestType) battle.host.showUnitHelp(group.type);
        }
    }
}

// Uses the game's random numbers instead of the battle's, so that opening the list doesn't change
// the fight.
void addRow(Game& game, Group& list, float y, WaveGroup group) {
    addUnitFigure(game, list, group.type, {-32, y}, {62, 46}, ANIM_RUN);
    list.addAt<Text>({4, y}, "X" + std::to_string(group.count),
                     game.texts.light(26, Face::Counter).aligned(Align::Left).fitted(58));
}

}  // namespace

EnemysShowIcon::EnemysShowIcon(GameEngine& battle)
    : battle_(battle),
      shown_(battle.scope),
      list_(battle.scope),
      fieldIndent_(battle.game.screen.INDENT_MIN) {}

void EnemysShowIcon::showIcon(const Wave& wave) {
    remove();
    int line = 0;
    for (const WaveLine& enemys : usedLines(wave, battle_.way)) {
        ++line;
        const bool isUsed = !enemys.empty() && enemys[0].count != 0;
        if (isUsed) addIcon(line, enemys);
    }
    // The last icon reacts last to a new screen size, so all icons have their new position then.
    if (!icons_.empty()) followScreen(battle_.game, *icons_.back().view, [this] { placed.emit(); });
    showUnitHelps(battle_, wave, 1);
}

void EnemysShowIcon::checkHelp(const Wave& wave) { showUnitHelps(battle_, wave, FIRST_ENEMY_TYPE); }

void EnemysShowIcon::addIcon(int line, const WaveLine& enemys) {
    const auto icon = shown_.own(battle_.mcTowersContainer->add<Group>());
    followScreen(battle_.game, *icon, [this, line, &node = *icon] {
        node.setPosition(placeOf(line));
        node.setScale(1 / battle_.touches().zoom.widest().a);
    });
    icon->name = "wave " + std::to_string(line);
    icon->add<TouchArea>(TOUCH_RADIUS);
    onceSeen(shown_, *icon, [this, line, &enemys, &node = *icon] {
        node.onRelease([this, line, &enemys] { eventTap(line, enemys); });
    });

    const auto model = icon->add<Group>();
    const auto rim = model->add<Shape>(45.F, Color::hex(0xffc93c));
    rim->stroke = INK_COLOR;
    rim->strokeWidth = 3;
    model->add<Shape>(30.F, FONT_COLOR1);
    const auto ring = battle_.effects.createSprite(*model, "eShower/PSIcon", {}, {.scale = 1.25F});
    model->add<Image>(battle_.game.pictures.get("orc"), 0.8F);
    icons_.push_back({line, icon, ring});

    shown_.tweenFrom(model, ticks(30), {.scale = 1.2F}, {.ease = Ease::inQuad}).then([this, model] {
        shown_.tween(model, ticks(30), {.scale = 0.9F},
                     {.ease = Ease::outQuad, .runs = Motion::FOR_EVER, .isPingPong = true});
    });
    showWayCommand(battle_, line);
}

Vec2 EnemysShowIcon::nearestInView(Vec2 place) const {
    const ScreenGeometry& screen = battle_.game.screen;
    const Affine toScreen = battle_.touches().zoom.widest();
    const float indent = std::min(-(toScreen * Vec2{-fieldIndent_, 0}).x, screen.INDENT);
    return toScreen.inverse() * pulledIn(screen, toScreen * place, indent);
}

// An icon is placed at the first point of its road that is in view and not too near to a tower's
// spot. If another icon is already there, for example because two roads begin at the same gate, the
// new one is moved further along its road.

Vec2 EnemysShowIcon::entryOf(int line) const {
    const Path road = battle_.way.getWay(line);
    const auto isAboveOrBelow = [](Vec2 point) { return point.y < 0 || point.y > GH; };
    int first = 1;  // the first point within the picture; a road can begin far above or below it
    while (first < road.size() && isAboveOrBelow(road.point(first))) ++first;
    // If the road enters from above or below, the icon must lie exactly on it.
    const float farthestOff = first > 1 ? 1 : ROADSIDE;
    // `nearestInView` can move a point of a diagonal road far away from the road. Then the next
    // point is tried.
    for (int index = first; index < first + MOST_POINTS_IN; ++index) {
        const Vec2 place = nearestInView(road.point(index));
        const Vec2 onRoad = road.point(road.nearest(place));
        const bool isAtRoad = dist2(place, onRoad) < farthestOff * farthestOff;
        if (isAtRoad && !isNearSpot(place)) return place;
    }
    return nearestInView(road.point(1));
}

bool EnemysShowIcon::isNearSpot(Vec2 place) const {
    constexpr Vec2 TO_TOWER_CENTRE{0, -24};
    return std::ranges::any_of(battle_.setup.field.spots, [&](Vec2 spot) {
        return dist2(spot + TO_TOWER_CENTRE, place) < FROM_SPOT * FROM_SPOT;
    });
}

Vec2 EnemysShowIcon::placeOf(int line) const {
    const auto isFree = [&](Vec2 place) {
        return std::ranges::none_of(icons_, [&](const Icon& icon) {
            return icon.line < line &&
                   dist2(icon.view->position(), place) < BETWEEN_ICONS * BETWEEN_ICONS;
        });
    };
    const Vec2 entry = entryOf(line);
    if (isFree(entry)) return entry;
    const Path road = battle_.way.getWay(line);
    const int first = road.nearest(entry);
    for (int index = first; index < first + MOST_POINTS_IN; ++index) {
        const Vec2 place = road.point(index);
        const bool isInView = dist2(nearestInView(place), place) < 1;
        if (isFree(place) && !isNearSpot(place) && isInView) return place;
    }
    return entry;
}

void EnemysShowIcon::eventTap(int line, const WaveLine& enemys) {
    const bool isSecondTap = line == tappedLine_;
    if (isSecondTap) {
        battle_.waves().startNextWave();
        // If the player continues to tap, he means neither the objects below the icon nor the next
        // wave.
        if (icons_.empty()) battle_.game.stage.spendTaps();
        return;
    }
    battle_.touches().pressed.emit();  // closes an open tower menu, which could cover the list
    setTappedLine(line);
    if (!battle_.setup.rules.isSurvival) showEnemys(line, recalculateArray(enemys));
    showWayCommand(battle_, line);
}

void EnemysShowIcon::setTappedLine(int line) {
    list_.clear();
    tappedLine_ = line;
}

void EnemysShowIcon::showEnemys(int line, const WaveLine& enemys) {
    if (enemys.empty()) return;
    const Vec2 size{ROW_SIZE.x, ROW_SIZE.y * static_cast<float>(enemys.size()) + 12};
    const Vec2 icon = std::ranges::find(icons_, line, &Icon::line)->view->position();
    const float toMiddleX = icon.x < GW / 2 ? 1 : -1;
    const float toMiddleY = icon.y < GH / 2 ? 1 : -1;
    const Vec2 beside = icon + Vec2{toMiddleX * 150, toMiddleY * (size.y / 2 + 20)};
    const Rect room =
        battle_.touches().zoom.widest().inverse() * battle_.game.screen.visible().grown(-10);
    const Vec2 place = beside + Rect::around(beside, size).shiftInto(room);

    const auto list = list_.own(battle_.mcTowersContainer->addAt<Group>(place));
    list->name = "enemys";
    addPlate(*list, Rect::around({}, size), 12);
    float y = (ROW_SIZE.y - size.y) / 2 + 6;
    for (const WaveGroup group : enemys) {
        addRow(battle_.game, *list, y, group);
        y += ROW_SIZE.y;
    }
    battle_.touches().pressed.connect(list_, [this] { setTappedLine(0); });
    // The icon beside the list moves when the screen is resized.
    battle_.game.device.resized.connect(list_, [this] { setTappedLine(0); });
}

void EnemysShowIcon::showProgress(double left) {
    for (const Icon& icon : icons_) icon.ring->setProgress(1 - std::min(1., left));
}

std::vector<Ref<Node>> EnemysShowIcon::getShowedButtons() const {
    std::vector<Ref<Node>> views;
    for (const Icon& icon : icons_) views.push_back(icon.view);
    return views;
}

void EnemysShowIcon::remove() {
    shown_.clear();
    icons_.clear();
    setTappedLine(0);
}

}  // namespace ravel
