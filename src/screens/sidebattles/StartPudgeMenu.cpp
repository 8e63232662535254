#include "screens/sidebattles/StartPudgeMenu.h"

#include "model/levels/LevelDefinitions.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/shop/Costs.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "screens/sidebattles/WinCounter.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/Btn.h"
#include "ui/Countdown.h"

namespace ravel {
namespace {

constexpr float DESCRIPTION_Y = -222;
constexpr float STREAK_Y = -92;
constexpr float COUNTDOWN_Y = -20;
constexpr float STRIP_Y = 136;
constexpr float STRIP_WIDTH = 820;
constexpr float BUTTON_X = 150;
/// Then there is a pause.
constexpr int FILMS_IN_A_ROW = 3;

}  // namespace

StartPudgeMenu::StartPudgeMenu(Game& game, const NodeData& island) : StartBattleMenu(game, island) {
    const auto& settings = island.as<node::Island>();
    addPicture(nextOf(settings.levelsArray, game.levels.getLevelData(island.name)->progress));
    body->addAt<Text>({RIGHT_COLUMN, DESCRIPTION_Y},
                      game.texts.getDescription(island.name, "Levels"),
                      game.texts.brown(22).wrapped(370).evened().fitted(370, 64));
    if (!settings.combo.empty()) {
        body->addAt<WinCounter>({RIGHT_COLUMN, STREAK_Y}, game, islandStreak(game, island),
                                longestStreak(settings.combo), settings.combo);
    }
    showWinPrices();
    showWay();
    game.analytics.send(DataSender::PUDGE_OPEN);
}

void StartPudgeMenu::showWinPrices() {
    std::vector<PrizeStrip::Note> notes;
    const int won = game.levels.getLevelData(levelData.name)->progress;
    for (int stage = won + 1; stage <= std::ssize(levelData.win); ++stage) {
        notes.push_back({game.texts.getText("day", {stage}),
                         samplePrizes(game.random, game.cardTypes, levelData.win[stage - 1])});
    }
    body->addAt<PrizeStrip>({0, STRIP_Y}, game, STRIP_WIDTH, std::move(notes));
}

void StartPudgeMenu::showWay() {
    if (way_) way_->removeSelf();
    way_ = body->add<Group>();
    if (isIslandWon(game, levelData)) return;
    const Seconds wait = islandWait(game, levelData);
    if (wait == 0) {
        addStart(*way_, {0, FOOT}, [this] {
            startForEnergy([this] {
                const int progress = game.levels.getLevelData(levelData.name)->progress;
                prepareIsland(game, levelData);
                game.analytics.send(DataSender::PUDGE_START, {{"progress", progress}});
            });
        });
        return;
    }
    way_->addAt<Countdown>({RIGHT_COLUMN, COUNTDOWN_Y}, game, game.data.getTime() + wait,
                           [this] { showWay(); });
    const bool hasFilm = game.ads.isReady() && islandFilmPause(game, levelData) == 0;
    way_->addAt<Btn>(
            {hasFilm ? -BUTTON_X : 0, FOOT}, game, "startRedCrystal", game.texts.getText("b_start"),
            [this] { eventContinue(); }, 270)
        ->addCost("gem", islandSkipPrice(game, levelData));
    if (hasFilm) showFilm();
}

void StartPudgeMenu::showFilm() {
    const std::string minutes = game.texts.getText("time_minus_min", {game.costs.ADS_SKIP_TIME});
    const auto film = way_->addAt<AdButton>(
        {BUTTON_X, FOOT}, game,
        Caption{.back = "btn-blue", .icon = "watch-film", .text = minutes, .width = 270},
        "Rew_" + levelData.name, [this] { eventAdsTaped(); });
    film->name = "film";
}

void StartPudgeMenu::eventAdsTaped() {
    const int count = adsCount_ = (adsCount_ + 1) % FILMS_IN_A_ROW;
    shortenIslandWait(game, levelData, count == 0);
    game.analytics.send(DataSender::PUDGE_ADS,
                        {{"count", count}, {"level", levelData.name}, {"gems", game.data.gems()}});
    showWay();
    game.effects.createEffect(*way_, count == 0 ? "effNinjaBang" : "effGoldStars",
                              {RIGHT_COLUMN, COUNTDOWN_Y});
}

void StartPudgeMenu::eventContinue() {
    // The button may have stood there for a while.
    const Price toll{.gems = islandSkipPrice(game, levelData),
                     .itemType = std::string(DataSender::type_wait),
                     .itemId = "pudge_level"};
    startFor(toll, [this, toll] {
        const int progress = game.levels.getLevelData(levelData.name)->progress;
        skipIslandWait(game, levelData);
        prepareIsland(game, levelData);
        game.analytics.send(
            DataSender::PUDGE_BUY,
            {{"progress", progress}, {"cost", toll.gems}, {"gems", game.data.gems() - toll.gems}});
    });
}

void StartPudgeMenu::onClose() { game.analytics.send(DataSender::PUDGE_CLOSE); }

}  // namespace ravel
