/*
 * Builds a report on a battle plan from two blocks, a line of four numbers and up to two rows of
 * enemies. The window's height depends on the number of different enemies, so the enemies are
 * gathered before the base class is constructed and again for the layout. Both use the same helper
 * and must agree. Whether the guide counts an enemy as met decides if its figure has colour and
 * can be tapped. Opening and closing are both sent to analytics.
 */
#include "screens/enemies/SpyMenu.h"

#include "battle/Waves.h"
#include "model/levels/BattleSetup.h"
#include "screens/enemies/GuideMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

/// The window's size if it has two rows of enemies.
constexpr Vec2 SIZE{860, 684};
constexpr float RESOURCES_Y = -188;
constexpr float RESOURCE_STEP = 150;
constexpr std::size_t IN_ROW = 7;
constexpr std::size_t MAX_ENEMYS = 2 * IN_ROW;
/// Position of the first enemy's feet.
constexpr Vec2 FIRST_FEET{-300, 86};
constexpr Vec2 UNIT_STEP{100, 150};
constexpr Vec2 UNIT_ROOM{92, 112};
/// The sheet of paper behind the first row of enemies.
constexpr Vec2 SHEET{734, 178};
constexpr float SHEET_Y = 51;

/// Returns the types of enemies of all waves, in the order in which they first appear, but at most
/// MAX_ENEMYS.
WaveLine shownEnemysOf(const BattlePlan& battle) {
    WaveLine all;
    for (const Wave& wave : battle.balance.enemys) {
        for (const WaveLine& line : wave) all.insert(all.end(), line.begin(), line.end());
    }
    // Merging comes before the cut, so the limit of 14 counts different types and not the separate
    // groups of each wave.
    all = recalculateArray(all);
    all.resize(std::min(all.size(), MAX_ENEMYS));
    return all;
}

/// Returns by how much the window's height shrinks if it has no second row of enemies.
float missingRowHeight(const BattlePlan& battle) {
    // Up to seven enemies fit in one row, which makes the window 534 high instead of 684.
    return shownEnemysOf(battle).size() > IN_ROW ? 0 : UNIT_STEP.y;
}

}  // namespace

SpyMenu::SpyMenu(Game& game, const BattlePlan& battle)
    : Window(game, SIZE - Vec2{0, missingRowHeight(battle)}, game.texts.getText("spy_name"),
             FADING),
      report_(body->addAt<Group>({0, missingRowHeight(battle) / 2})),
      tips_(game, scope, body) {
    addHeading(-253, "spy_resourses");
    addLevelInfo(battle);
    addHeading(-119, "spy_enemyArmy");
    addLevelUnits(battle);
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Tapped, 0);
    game.analytics.send(DataSender::SPY_OPEN, {{"level", battle.level}});
}

void SpyMenu::addHeading(float y, const std::string& textKey) {
    report_->addAt<Text>({0, y}, game.texts.getText(textKey),
                         game.texts.brown(25, Face::Title).fitted(700));
}

void SpyMenu::addLevelInfo(const BattlePlan& battle) {
    const std::pair<std::string, int> resources[] = {
        {"gold", battle.balance.startMoney},
        {"hart", battle.balance.monstersTotal},
        {"skull", static_cast<int>(battle.balance.enemys.size())},
        {"tower", static_cast<int>(battle.field.spots.size())},
    };
    // Centres four entries around 0, at -225, -75, 75 and 225. Another number of entries needs
    // another start.
    float x = -1.5F * RESOURCE_STEP;
    for (const auto& [name, value] : resources) {
        const auto view = report_->addAt<Group>({x, RESOURCES_Y});
        view->name = name;
        const auto icon = view->add<Image>(game.pictures.get("mapMenu/spyMenu/" + name));
        const auto number = view->add<Text>(
            std::to_string(value), game.texts.brown(30, Face::Counter).fitted(RESOURCE_STEP / 2));
        constexpr float GAP = 8;
        // Centres icon, gap and number as one block. With an icon 40 wide and a number 30 wide,
        // the icon's middle is at -19 and the number's at 24, so the block reaches from -39 to 39.
        icon->x = -(number->bounds().width() + GAP) / 2;
        number->x = (icon->bounds().width() + GAP) / 2;
        const auto area = view->add<TouchArea>(Rect::around({}, {RESOURCE_STEP, 90}));
        tips_.explain(*area, game.texts.getText("spy_" + name), 20, 460);
        x += RESOURCE_STEP;
    }
}

void SpyMenu::addLevelUnits(const BattlePlan& battle) {
    const WaveLine enemys = shownEnemysOf(battle);
    // Either 0 or 150. With a second row the sheet is 328 high with its middle at 126, without one
    // 178 high at 51; its upper edge is at -38 both times.
    const float secondRowHeight = UNIT_STEP.y - missingRowHeight(battle);
    report_->addAt<Panel>({0, SHEET_Y + secondRowHeight / 2}, game.pictures.get("note"),
                          SHEET + Vec2{0, secondRowHeight});
    for (std::size_t i = 0; i < enemys.size(); ++i) {
        // Enemy 8, counting from 0, is in column 1 of row 1, so its feet are at -200, 236.
        const auto column = static_cast<float>(i % IN_ROW);
        const auto row = static_cast<float>(i / IN_ROW);
        addUnit(FIRST_FEET + Vec2{UNIT_STEP.x * column, UNIT_STEP.y * row}, enemys[i]);
    }
    // The note that explains grey figures appears only if at least one is shown.
    const bool isAnyGrey = std::ranges::any_of(
        enemys, [this](WaveGroup enemy) { return !GuideMenu::isMet(game, enemy.type); });
    if (isAnyGrey) {
        report_->addAt<Text>({0, -88}, game.texts.getText("spy_grey"),
                             game.texts.brown(19).colored(SOFT_BROWN).fitted(700));
    }
}

void SpyMenu::addUnit(Vec2 feet, WaveGroup enemy) {
    const auto unit = report_->addAt<Group>(feet);
    unit->name = "enemy " + std::to_string(enemy.type);
    const auto figure = addUnitFigure(game, *unit, enemy.type, {}, UNIT_ROOM, ANIM_STAY, MAX_SCALE);
    figure->pause();
    // Moves the lowest point of the figure to the group's origin, so that figures of different
    // heights stand on one line.
    figure->y -= figure->bounds().bottom;
    unit->addAt<Text>({0, 20}, "x" + std::to_string(enemy.count),
                      game.texts.brown(22, Face::Counter));
    if (!GuideMenu::isMet(game, enemy.type)) {
        figure->saturation = 0;
        // An enemy that hasn't been met gets no touch area, so the guide can't be opened from it.
        return;
    }
    // Covers a whole column's width, so neighbours leave no gap, and reaches down to 34 to include
    // the count below the feet.
    unit->add<TouchArea>(Rect{-UNIT_STEP.x / 2, -UNIT_ROOM.y, UNIT_STEP.x / 2, 34})
        ->onTap([this, type = enemy.type] { add<GuideMenu>(game, type); });
}

void SpyMenu::onClose() { game.analytics.send(DataSender::SPY_CLOSE); }

}  // namespace ravel
