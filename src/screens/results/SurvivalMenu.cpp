#include "screens/results/SurvivalMenu.h"

#include "battle/GameEngine.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/results/BattleMenus.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/outside/GamesService.h"
#include "services/sound/SoundManager.h"
#include "ui/Btn.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{600, 530};
constexpr float COLUMN = 166;
constexpr float LABEL_Y = 118;
constexpr float VALUE_Y = 164;

std::string clockText(int seconds) { return getTime(seconds, {.isShort = true}); }

}  // namespace

SurvivalMenu::SurvivalMenu(Game& game, const ArenaRun& run, const std::string& arena)
    : RewardSequence(game, game.texts.getText("survName"), SIZE) {
    addVictory(-58);
    addFigure(-COLUMN, "wavesSurvived", std::to_string(run.wave));
    time_ = addFigure(0, "time", clockText(run.seconds));
    best_ = addFigure(COLUMN, "bestScore", clockText(run.bestSeconds));
    body->addAt<Btn>(
        {0, SIZE.y / 2 - 16}, game, "ranking", game.texts.getText("b_ranking"),
        [&game, board = game.levels.getLevelDataFile(arena).as<node::Arena>().leaderboard] {
            game.gamesService.showLeaderBoard(board);
        },
        250);
    const Facts level{{"level", arena}};
    addOnward("continueBig", "b_continue", MENU_MAP,
              [&game, level] { game.analytics.send(DataSender::SURVIVAL_WIN_NEXT, level); });
    addRestart([&game, level] { game.analytics.send(DataSender::SURVIVAL_WIN_RESTART, level); },
               Restart::AtOnce);
    game.analytics.send(DataSender::SURVIVAL_WIN, level);
    scope.start(play(run));
}

Ref<Text> SurvivalMenu::addFigure(float x, const std::string& textKey, const std::string& value) {
    body->addAt<Text>({x, LABEL_Y}, game.texts.getText(textKey),
                      game.texts.brown(19).colored(SOFT_BROWN).wrapped(156).fitted(156, 48));
    return body->addAt<Text>({x, VALUE_Y}, value, game.texts.brown(36, Face::Title).fitted(156));
}

Task SurvivalMenu::play(ArenaRun run) {
    co_await opened();
    if (run.seconds > run.bestSeconds) celebrate(run.seconds);
    co_await ms(500);
    showButtons();
    co_await showCards(run.reward.cards);
}

void SurvivalMenu::celebrate(int seconds) {
    best_->setText(clockText(seconds));
    for (const Ref<Text>& text : {best_, time_})
        game.effects.createEffect(*body, "towers/TowerCreateEffect", text->position());
    game.sounds.playSound("sndFirework");
    game.sounds.playSound("sndWin");
}

Callback settleArena(Game& game, GameEngine& battle, const BattleResult&) {
    const BattleState state = stateOf(battle);
    ArenaRun run{.wave = std::min(state.wave, state.waveCount), .seconds = state.seconds};
    // A tester's battle may be fought at a place that is not open.
    if (game.levels.getLevelData(state.node)) {
        const NodeData& arena = game.levels.getLevelDataFile(state.node);
        run = endArena(game, arena, run.wave, run.seconds);
        game.gamesService.submitScore(run.seconds, arena.as<node::Arena>().leaderboard);
    }
    return [&game, &battle, run, arena = state.node] {
        battle.mcMenuContainer->add<SurvivalMenu>(game, run, arena);
    };
}

}  // namespace ravel
