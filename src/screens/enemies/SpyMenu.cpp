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

constexpr Vec2 SIZE{860, 620};
constexpr float LEFT = -190;
constexpr float TITLES_Y = -238;
constexpr Vec2 NOTE{350, 106};
constexpr Vec2 BOARD_PLACE{182, 18};
constexpr Vec2 BOARD{364, 440};
constexpr std::size_t MOST_ENEMYS = 14;

/// Of all waves, in the order of their first coming.
WaveLine enemysOf(const BattlePlan& battle) {
    WaveLine all;
    for (const Wave& wave : battle.balance.enemys) {
        for (const WaveLine& line : wave) all.insert(all.end(), line.begin(), line.end());
    }
    all = recalculateArray(all);
    all.resize(std::min(all.size(), MOST_ENEMYS));
    return all;
}

}  // namespace

SpyMenu::SpyMenu(Game& game, const BattlePlan& battle)
    : Window(game, SIZE, game.texts.getText("spy_name"), FADING) {
    const TextStyle title = game.texts.brown(24, Face::Title).fitted(360);
    body->addAt<Text>({LEFT, TITLES_Y}, game.texts.getText("spy_resourses"), title);
    body->addAt<Text>({BOARD_PLACE.x, TITLES_Y}, game.texts.getText("spy_enemyArmy"), title);
    addFigures(battle);
    addEnemys(battle);
    addCloseButton()->sound.clear();
    closeBeside(Beside::Tapped, 0);
    game.analytics.send(DataSender::SPY_OPEN, {{"level", battle.level}});
}

void SpyMenu::addFigures(const BattlePlan& battle) {
    const std::pair<std::string, int> figures[] = {
        {"gold", battle.balance.startMoney},
        {"hart", battle.balance.monstersTotal},
        {"skull", static_cast<int>(battle.balance.enemys.size())},
        {"tower", static_cast<int>(battle.field.spots.size())},
    };
    float y = BOARD_PLACE.y - (BOARD.y - NOTE.y) / 2;
    for (const auto& [name, value] : figures) {
        const auto note = body->addAt<Group>({LEFT, y});
        note->name = name;
        note->add<Panel>(game.pictures.get("note"), NOTE);
        note->addAt<Image>({-126, 0}, game.pictures.get("mapMenu/spyMenu/" + name));
        note->addAt<Text>({-4, 0}, game.texts.getText("spy_" + name),
                          game.texts.brown(21).wrapped(164).evened().fitted(168, 84));
        note->addAt<Text>(
            {126, 0}, std::to_string(value),
            game.texts.brown(28, Face::Counter).colored(Color::hex(0x3f8a2c)).fitted(76));
        y += (BOARD.y - NOTE.y) / 3;
    }
}

void SpyMenu::addEnemys(const BattlePlan& battle) {
    body->addAt<Panel>(BOARD_PLACE, game.pictures.get("board"), BOARD);
    const WaveLine enemys = enemysOf(battle);
    // The fewer enemies there are, the larger they are shown.
    const int columns = enemys.size() <= 4 ? 2 : enemys.size() <= 9 ? 3 : 4;
    const bool isAnyGrey = std::ranges::any_of(
        enemys, [this](WaveGroup enemy) { return !GuideMenu::isMet(game, enemy.type); });
    const float foot = isAnyGrey ? 40 : 0;
    const Vec2 cell{(BOARD.x - 40) / static_cast<float>(columns),
                    (BOARD.y - 40 - foot) / static_cast<float>(columns)};
    const auto rows = (static_cast<int>(enemys.size()) + columns - 1) / columns;
    const Vec2 corner =
        BOARD_PLACE - Vec2{0, foot / 2} -
        Vec2{cell.x * static_cast<float>(columns - 1), cell.y * static_cast<float>(rows - 1)} / 2;
    const int free = columns * rows - static_cast<int>(enemys.size());
    for (int i = 0; i < std::ssize(enemys); ++i) {
        const auto [type, count] = enemys[i];
        const bool isLastRow = i / columns == rows - 1;
        const float indent = isLastRow ? static_cast<float>(free) / 2 : 0;
        const Vec2 place = corner + Vec2{cell.x * (static_cast<float>(i % columns) + indent),
                                         cell.y * static_cast<float>(i / columns)};
        const auto enemy = body->addAt<Group>(place);
        enemy->name = "enemy " + std::to_string(type);
        addUnitFigure(game, *enemy, type, {0, -14}, cell - Vec2{14, 40}, ANIM_STAY, MAX_SCALE)
            ->pause();
        enemy->addAt<Text>({0, cell.y / 2 - 14}, "X" + std::to_string(count),
                           game.texts.light(21, Face::Counter));
        if (!GuideMenu::isMet(game, type)) {
            enemy->saturation = 0;
            continue;
        }
        enemy->add<TouchArea>(Rect::around({}, cell))->onTap([this, type] {
            add<GuideMenu>(game, type);
        });
    }
    if (isAnyGrey) {
        body->addAt<Text>(BOARD_PLACE + Vec2{0, BOARD.y / 2 - 42}, game.texts.getText("spy_grey"),
                          game.texts.light(20).fitted(BOARD.x - 50));
    }
}

void SpyMenu::onClose() { game.analytics.send(DataSender::SPY_CLOSE); }

}  // namespace ravel
