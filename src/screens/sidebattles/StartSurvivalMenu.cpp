/*
 * Fills the start window of an arena once, in the constructor: the picture, two plates with the
 * player's records, the prizes of coming waves, and the buttons for the ranking and the start.
 * Nothing is rebuilt later, so the parts go straight into `body`, and the numbers are those at the
 * time of opening. The start button goes through the energy check before it prepares the arena and
 * reports the start.
 */
#include "screens/sidebattles/StartSurvivalMenu.h"

#include "model/map/Arenas.h"
#include "model/map/LevelsManager.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/outside/GamesService.h"
#include "ui/Btn.h"

namespace ravel {
namespace {

constexpr float DESCRIPTION_Y = -206;
constexpr float BEST_Y = -76;
constexpr Vec2 BEST_SIZE{184, 132};
constexpr float STRIP_Y = 136;
constexpr float STRIP_WIDTH = 832;
constexpr int PRIZES_SHOWN = 6;
constexpr float BUTTON_X = 150;

}  // namespace

StartSurvivalMenu::StartSurvivalMenu(Game& game, const NodeData& arena)
    : StartBattleMenu(game, arena) {
    addPicture(*body, arena.name);
    addDescription(DESCRIPTION_Y, 90);
    const NodeRecord& best = *game.levels.getLevelData(arena.name);
    addBest(RIGHT_COLUMN - 95, "wavesSurvived", std::to_string(best.wave));
    // The score is a length of time, so it is formatted as one. The plates stand 95 to either side
    // of the column's middle; at 184 wide, that leaves a gap of 6 between them.
    addBest(RIGHT_COLUMN + 95, "bestScore", getTime(game.texts, best.score, {.isShort = true}));
    showWinPrices();

    body->addAt<Btn>(
        {-BUTTON_X, FOOT}, game, "ranking", game.texts.getText("b_ranking"),
        [&game, &arena] { game.gamesService.showLeaderBoard(arena.as<node::Arena>().leaderboard); },
        270);
    addStart(*body, {BUTTON_X, FOOT}, [this] {
        startForEnergy([this] {
            // The lambda captures only `this`, and the constructor's parameter hides the member
            // `game`, hence `this->game`.
            prepareArena(this->game, levelData);
            this->game.analytics.send(DataSender::SURVIVAL_START, {{"level", levelData.name}});
        });
    });
    game.analytics.send(DataSender::SURVIVAL_OPEN, {{"level", arena.name}});
}

void StartSurvivalMenu::addBest(float x, const std::string& textKey, const std::string& value) {
    const auto plate = body->addAt<Group>({x, BEST_Y});
    plate->add<Panel>(game.pictures.get("note"), BEST_SIZE);
    plate->addAt<Text>({0, -26}, game.texts.getText(textKey),
                       game.texts.brown(18).wrapped(150).fitted(150, 44));
    plate->addAt<Text>({0, 26}, value, game.texts.brown(34, Face::Title).fitted(150));
}

void StartSurvivalMenu::showWinPrices() {
    std::vector<PrizeStrip::Note> notes;
    // Asks for at most `PRIZES_SHOWN` waves' prizes. The cards come as a pointer and are read
    // without a check, so it must not be null.
    for (const auto& [wave, cards] : arenaPrizes(game, levelData, PRIZES_SHOWN)) {
        notes.push_back({std::to_string(wave), samplePrizes(game, *cards)});
    }
    body->addAt<PrizeStrip>({0, STRIP_Y}, game, STRIP_WIDTH, PrizeNote::Kind::Wave,
                            std::move(notes));
}

void StartSurvivalMenu::onClose() { game.analytics.send(DataSender::SURVIVAL_CLOSE); }

}  // namespace ravel
