/*
 * Grants the prizes of an arena battle and shows how long the player has lasted. `settleArena`
 * works out the result at once, while the returned callback opens the window later in the battle's
 * menu container. The constructor lays out the values known so far and starts `play`, which waits
 * until the window is open, replaces the old record if it is beaten, brings the buttons and then
 * shows the cards.
 */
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

/// Flat enough for a row of many cards below it.
constexpr Vec2 SIZE{860, 370};
constexpr float WINDOW_Y = 305;
constexpr Vec2 WAVES_SIZE{140, 120};
constexpr Vec2 TIME_SIZE{170, 56};

std::string clockText(Game& game, int seconds) {
    return getTime(game.texts, seconds, {.isShort = true});
}

}  // namespace

SurvivalMenu::SurvivalMenu(Game& game, const ArenaRun& run, const std::string& arena)
    : RewardSequence(game, game.texts.getText("survName"), SIZE) {
    body->y = WINDOW_Y;
    rowY = ABOVE_BUTTONS;
    addValue({-232, -20}, WAVES_SIZE, std::to_string(run.wave));
    addLabel({-232, 60}, "wavesSurvived");
    addLabel({0, -40}, "bestScore");
    best_ = addValue({0, 4}, TIME_SIZE, clockText(game, run.bestSeconds));
    addLabel({0, 50}, "time");
    time_ = addValue({0, 94}, TIME_SIZE, clockText(game, run.seconds));
    body->addAt<Btn>(
        {238, 31}, game, "ranking", game.texts.getText("b_ranking"),
        [&game, board = game.levels.getLevelDataFile(arena).as<node::Arena>().leaderboard] {
            game.gamesService.showLeaderBoard(board);
        },
        240);
    // The callbacks below capture their own copy of these facts, because they run long after the
    // constructor has returned.
    const Facts level{{"level", arena}};
    addContinue("continueBig",
                [&game, level] { game.analytics.send(DataSender::SURVIVAL_WIN_NEXT, level); });
    addRestart([&game, level] { game.analytics.send(DataSender::SURVIVAL_WIN_RESTART, level); },
               Restart::AtOnce);
    game.analytics.send(DataSender::SURVIVAL_WIN, level);
    scope.start(play(run));
}

void SurvivalMenu::addLabel(Vec2 place, const std::string& textKey) {
    body->addAt<Text>(place, game.texts.getText(textKey),
                      game.texts.brown(19).colored(SOFT_BROWN).wrapped(210).fitted(210, 56));
}

// The size of the text follows from the plate: half its height, and its width less 44. The plate
// of 140 x 120 gets text of size 60 that may be 96 wide; the one of 170 x 56 gets size 28 and a
// width of 126.
Ref<Text> SurvivalMenu::addValue(Vec2 place, Vec2 plate, const std::string& value) {
    body->addAt<Panel>(place, game.pictures.get("note"), plate);
    return body->addAt<Text>(place, value,
                             game.texts.brown(plate.y * 0.5F, Face::Title).fitted(plate.x - 44));
}

Task SurvivalMenu::play(ArenaRun run) {
    co_await opened();
    // `bestSeconds` must still be the record from before this try, or nothing would ever be
    // celebrated. With 80 before and 95 now, the window opens with both times and the upper one
    // then changes to 95. An equal time doesn't count as a record.
    if (run.seconds > run.bestSeconds) celebrate(run.seconds);
    growButtons(500, "");
    co_await showCards(run.reward.cards);
}

void SurvivalMenu::celebrate(int seconds) {
    best_->setText(clockText(game, seconds));
    for (const Ref<Text>& text : {best_, time_})
        game.effects.createEffect(*body, "towers/TowerCreateEffect", text->position());
    game.sounds.playSound("sndFirework");
    game.sounds.playSound("sndWin");
}

Callback settleArena(Game& game, GameEngine& battle, const BattleResult&) {
    const BattleState state = stateOf(battle);
    // A wave number above the number of waves is cut down: wave 31 of 30 counts as 30.
    ArenaRun run{.wave = std::min(state.wave, state.waveCount), .seconds = state.seconds};
    // A tester may fight at a place that isn't open; then nothing is won.
    if (game.levels.getLevelData(state.node)) {
        const NodeData& arena = game.levels.getLevelDataFile(state.node);
        run = endArena(game, arena, run.wave, run.seconds);
        game.gamesService.submitScore(run.seconds, arena.as<node::Arena>().leaderboard);
    }
    // The callback holds copies of the run and the node's name, since these locals are gone when
    // it is called. The game and the battle are held by reference and must still exist then.
    return [&game, &battle, run, arena = state.node] {
        battle.mcMenuContainer->add<SurvivalMenu>(game, run, arena);
    };
}

}  // namespace ravel
