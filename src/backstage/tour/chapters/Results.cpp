// The windows before and after a battle: the choice of a harder mode, the scout's report, the guide
// to enemies, victory and defeat.
#include "backstage/tour/Tour.h"
#include "model/cards/CardTypes.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/enemies/SpyMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/results/BattleMenus.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Shows result windows without playing a battle: each is built from prepared data, pictured, and
// removed before the next. Real changes to the game are made in between, and their order matters.
// The start window of level1 is pictured before and after its wins, and the heroes join before the
// victory is shown. The pause menu comes last and stays on the stage.
void openLevel(Tour& tour, const std::string& level) {
    Game& game = tour.game();
    const auto window = game.stage.add<StartLevelMenu>(game, game.levels.getLevelDataFile(level));
    tour.picture("start-" + level);
    window->removeSelf();
}

void openScoutReport(Tour& tour) {
    Game& game = tour.game();
    // Marked before the report opens, so that it finds these enemies already known. Type 41 is
    // among them, and its entry is tapped below.
    for (const int type : {41, 42, 43, 44, 46, 47, 49, 50, 57, 80}) {
        game.data.markSeen(std::to_string(type));
    }
    const auto window = game.stage.add<SpyMenu>(game, game.levelDefinitions.planOf("levelO3"));
    tour.picture("scout");
    // The touch is held down while the picture is taken, because the explanation belongs to the
    // press. The same touch, number 0, is released afterwards.
    game.stage.touch(Touch::Phase::Began, 0, tour.waitFor("hart")->localToContent({}));
    tour.picture("scout-explains");
    game.stage.touch(Touch::Phase::Ended, 0, {});
    tour.tap("enemy 41");
    tour.picture("guide", ms(1500));
    tour.tap("tab MINOTAUR");
    tour.picture("guide-minotaurs", ms(1500));
    window->removeSelf();
}

void showVictory(Tour& tour) {
    Game& game = tour.game();
    const Reward reward{game.cardTypes.getCards({"Knight", "G6", "Ufo", "E5"}),
                        {{game.heroes.getHeroData("Hero1"), 3}}};
    const auto window = game.stage.add<WinMenu>(game, LevelWin{.stars = 2, .reward = reward});
    // The window reveals its contents bit by bit. The delays add up, so the second picture is
    // taken at least 4100 ms after the window opens.
    tour.picture("victory-stars", ms(2600));
    tour.picture("victory-heroes", ms(1500));
    tour.waitFor("continueBig", ms(20'000));
    tour.picture("victory");
    tour.tap("restartBig");
    tour.picture("restart-question");
    // Removes the window while its question is still unanswered, so nothing restarts.
    window->removeSelf();
}

void results(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    openLevel(tour, "level1");
    // Wins the level in mode 0 first and then in mode 1, so that the second look at its window
    // finds both wins.
    for (const int mod : {0, 1}) winLevel(game, planLevel(game, "level1", mod), 3);
    openLevel(tour, "level1");
    openLevel(tour, "level2");
    openScoutReport(tour);
    prepareLevel(game, "level2");
    for (const char* hero : {"Hero2", "Hero5"}) {
        // The hero joins the player first, and is then selected by the same name.
        game.heroes.addHeroByName(hero);
        game.heroes.selectedHeros.emplace_back(hero);
    }
    showVictory(tour);
    const auto defeat =
        game.stage.add<LoseMenu>(game, BattleState{.level = "level1", .wave = 9, .waveCount = 12});
    tour.picture("defeat", ms(1500));
    defeat->removeSelf();
    game.stage.add<PauseMenu>(game, BattleState{.level = "level1"}, nullptr);
    tour.picture("pause");
}

const TourChapter CHAPTER{"results", results};

}  // namespace
}  // namespace ravel::chapters
