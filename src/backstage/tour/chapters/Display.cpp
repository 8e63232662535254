// Checks a battle's display on fields whose roads come close to it. With the environment variable
// FIELD=LEVEL, only takes pictures of that level: first empty, then with a tower on each spot.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"

namespace ravel::chapters {
namespace {

void startOn(Tour& tour, const std::string& level) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const char* node : {"level2", "level5"}) game.levels.addLevel(node)->progress = 3;
    BattlePlan plan = tour.planWithoutScript(level);
    plan.balance.startMoney = 800;
    plan.balance.monstersTotal = 20;
    const Wave wave(plan.field.roads.size(), {{SMALL_ORC, 2}, {0, 3}, {54, 1}});
    plan.balance.enemys.assign(6, wave);
    plan.deck = {{"Knight"}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}};
    game.cards.addMagicCard("slot1", {"LightFall", CardKind::Magic});
    game.cards.addMagicCard("slot2", {"Ufo", CardKind::Magic, 3});
    game.cards.addMagicCard("slot3", {"KillAll", CardKind::Magic});
    game.heroes.selectedHeros = {"Hero1", "Hero2", "Hero3"};
    tour.enterBattle(std::move(plan));
    tour.waitFor("wave 1");
}

/// Adds an orc on that road, `left` points before its end.
GameUnit& putNearExit(GameEngine& battle, int line, int left) {
    return putOnRoad(battle, SMALL_ORC, battle.way.getWay(line).size() - left, line);
}

/// Builds the tallest towers everywhere, of all lines in turn, to see what they hide.
void fillSpots(Tour& tour, const std::string& level) {
    GameEngine& battle = tour.battle();
    const std::vector<Card>& deck = *battle.setup.deck;
    std::size_t next = 0;
    for (const auto& tower : battle.towerArray()) {
        const TowerCard card(battle.game.cardDefinitions, deck[next % deck.size()]);
        tower->setLevel(card, card.levelCount());
        ++next;
    }
    tour.picture(level + "-towers", ms(1500));
}

void showDisplay(Tour& tour, const std::string& level) {
    startOn(tour, level);
    GameEngine& battle = tour.battle();
    tour.picture(level, ms(1500));
    if (std::getenv("FIELD")) return fillSpots(tour, level);
    for (int line = 1; line <= battle.way.getLinesCount(); ++line) putNearExit(battle, line, 12);
    const int lives = battle.lives();
    tour.waitFor("somebody escapes", [&] { return battle.lives() < lives; });
    tour.picture(level + "-escape", ms(100));
}

/// The explanation of one choice must not cover the others, wherever the tower is.
void checkExplanations(Tour& tour) {
    for (const auto& tower : tour.battle().towerArray()) {
        tower->menu().showMenu();
        tour.tap("Healer");
        tour.wait(ms(600));
        const Rect help = tour.waitFor("help")->contentBounds();
        for (const char* card : {"Knight", "Elf", "Healer", "Shaman", "Ninja"}) {
            const Vec2 choice = tour.waitFor(card)->localToContent({});
            tour.expect(!help.contains(choice), std::string(card) + " can be chosen");
        }
        if (tower == tour.battle().towerArray().front()) tour.picture("explained");
        tower->menu().hideMenu();
    }
}

/// The sign of a new enemy must stay visible at each width of the window.
void checkNewEnemySign(Tour& tour) {
    Game& game = tour.game();
    const ScreenGeometry presentShape = game.screen;
    for (const int width : {1700, 1024, 1366}) {
        game.resize(ScreenGeometry::of(width, 768));
        tour.wait(ms(100));
        const Rect sign = tour.waitFor("new enemy")->contentBounds();
        tour.expect(game.screen.visible().contains(sign), "the new enemy's sign is in view");
    }
    game.resize(presentShape);
}

void display(Tour& tour) {
    if (const char* only = std::getenv("FIELD")) return showDisplay(tour, only);
    showDisplay(tour, "newLand4_2");
    checkNewEnemySign(tour);
    checkExplanations(tour);
}

const TourChapter CHAPTER{"display", display};

}  // namespace
}  // namespace ravel::chapters
