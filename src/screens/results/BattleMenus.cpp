/*
 * Pauses a battle and ends it. `stateOf` copies what the windows need, so they show and report the
 * battle as it was at that moment. The pause menu leads back to the battle or out of it, and
 * `choosing_` lets only one way out take effect. At the end of a battle, a settle function does
 * its reckoning at once and returns a callback that opens the window later. The result windows
 * play their scenes step by step and show their buttons last.
 */
#include "screens/results/BattleMenus.h"

#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/hud/TimeController.h"
#include "model/Costs.h"
#include "model/levels/BattleSetup.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/enemies/GuideMenu.h"
#include "screens/results/BattleStart.h"
#include "screens/settings/RateMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/Dialogs.h"
#include "ui/Pay.h"
#include "ui/SoundMenu.h"

namespace ravel {
namespace {

// One key for both uses of the timer: `askedForRating` starts it, and `WinMenu::play` checks
// whether it has run out.
constexpr const char* RATE_GAME = "RateGame";
/// A player who loses with this many coins is told to spend them. They would have paid for two
/// towers, or for most upgrades.
constexpr int ENOUGH_COINS_TO_BUILD = 250;

Facts factsOf(const BattleState& state) {
    return {{"level", state.level}, {"wave", state.wave}, {"time", state.seconds}};
}

/// Returns the text key of the question before the player leaves the battle. The question names
/// what he would lose; before the first wave, that is only the battle's price.
std::string_view leavingQuestion(const Game& game, const BattleState& state) {
    // The pointer is null before the first wave and also for a place without a record; both lead
    // to the plain question.
    const NodeRecord* place = state.hasBegun ? game.levels.getLevelData(state.node) : nullptr;
    if (!place) return "areYouSureQ";
    if (place->type == NodeKind::survivalLevel) return "areYouSureArena";
    const int winsInARow = place->type == NodeKind::pudgeIslend
                               ? islandStreak(game, game.levels.getLevelDataFile(state.node))
                               : place->winCount;
    return winsInARow > 0 ? "areYouSureStreak" : "areYouSureQ";
}

/// Tells why the player has lost all lives, and what may help him next time.
std::string reasonOf(Game& game, const BattleState& state) {
    // The order decides which reason is given: a boss that got through counts before unspent
    // coins, even if the player has 250 or more.
    if (state.hasBossPassed) return game.texts.getText("defeatBoss");
    if (state.coins >= ENOUGH_COINS_TO_BUILD)
        return game.texts.getText("defeatCoins", {state.coins});
    return game.texts.getText("defeatLives");
}

/// Asks for a rating unless the player has given one, then starts the wait until the next question.
Wait askedForRating(Game& game) {
    // The timer starts when `RateMenu::check` calls back, not when the question appears.
    // `whileActive` ties that callback to the wait, so it has no effect after the wait has been
    // given up.
    return Wait([&game](Scope& waiting, const Callback& done) {
        RateMenu::check(game, waiting.whileActive([&game, done] {
            game.timers.start(RATE_GAME, game.levels.definitions.world().RATE_GAME_TIME);
            done();
        }));
    });
}

bool hasOpened(const LevelWin& win, std::string_view level) {
    return std::ranges::count(win.opened, level) > 0;
}

/// The steps that the analytics count after a new player's first two victories: the buttons begin
/// to appear, they have appeared, and the player taps one.
std::array<std::string_view, 3> analyticsStepsOf(const LevelWin& win) {
    // The result depends on what this victory has opened, so repeating an old level gives three
    // empty strings. Callers take an empty string to mean that there is nothing to report.
    if (hasOpened(win, "level2")) return {"25_show_button", "26_button_showed", "27_next_click"};
    if (hasOpened(win, "level3")) return {"38_win_level2", "39_buttons_showed", "40_next_click"};
    return {};
}

}  // namespace

// `hasBegun` stays true in the rests between waves: wave 1 at rest gives false, wave 1 running
// gives true, and so does wave 2 at rest.
BattleState stateOf(const GameEngine& battle) {
    const Waves& waves = battle.waves();
    return {.node = battle.setup.node,
            .level = battle.setup.level,
            .wave = waves.currentWave(),
            .waveCount = waves.waveCount(),
            .seconds = battle.timeController().seconds(),
            .lives = battle.lives(),
            .coins = battle.money(),
            .hasBossPassed = battle.hasBossPassed(),
            .isResting = !waves.isWaveGoTime(),
            .hasBegun = waves.isWaveGoTime() || waves.currentWave() > 1};
}

// ---- pause

PauseMenu::PauseMenu(Game& game, BattleState state, Token pause)
    : Window(game, {500, 540}, game.texts.getText("pause"),
             {.way = Opening::Way::Fades,
              .isBackdropFirst = true,
              .backdrop = 200,
              .body = 200,
              .darkness = 0.5F,
              .sounds = {.comes = ""}}),
      state_(std::move(state)),
      pause_(scope.keep(std::move(pause))),
      choosing_(whileOpen) {
    game.sounds.playSound(WindowSounds().comes);  // at once, like the pause itself
    addButtons();
    body->addAt<SoundMenu>({0, 172}, game);
    closeOnTouchBeside(Beside::Tapped, 100);
}

void PauseMenu::addButtons() {
    // The buttons stand at -160, -84, -8 and 68, which leaves the sound controls at 172 free. `y`
    // is captured by reference, so the helper may only be used inside this method.
    float y = -160;
    const auto addButton = [this, &y](const std::string& skin, const std::string& key,
                                      Callback action) {
        const auto button =
            body->addAt<Btn>({0, y}, game, skin, game.texts.getText(key), std::move(action), 340);
        button->name = key;
        button->sound.clear();
        y += 76;
        return button;
    };
    addButton("continueBigE", "b_continue", [this] { close(); });
    // A new player can't leave the first lesson.
    const bool isLesson = !game.levels.isDone(FIRST_LEVEL);
    addButton("restartBigE", "b_restart", [this] { restart(); })->lock(isLesson);
    addButton("toMapE", "b_quit", [this] { quit(); })->lock(isLesson);
    addButton("guidText", "b_guide", [this] { add<GuideMenu>(game); });
}

// The battle goes on as soon as the window begins to close.
void PauseMenu::onClose() { pause_.cancel(); }

void PauseMenu::restart() {
    // Before the first wave a restart is free, needs no confirmation and isn't reported as a
    // failure.
    if (!state_.hasBegun) return leaveFor(MENU_GAME);
    const NodeData* node = game.levels.definitions.find(state_.node);
    const bool isTournament = node && node->type == NodeKind::tournament;
    // The question must name the same price that is charged below: gems for a tournament, energy
    // otherwise. A node that isn't found counts as an ordinary level.
    Question question{.energyCost = isTournament ? 0 : game.costs.RESTART_LEVEL_ENERGY};
    if (isTournament) question.gemCost = game.costs.tournamentRestart;
    if (node && node->type == NodeKind::survivalLevel)
        question.text = game.texts.getText("areYouSureRestart");
    add<YesNoMenu>(game, question, [this, isTournament](bool isYes) {
        if (!isYes) return;
        if (isTournament) {
            const Price price{.gems = game.costs.tournamentRestart,
                              .itemType = DataSender::type_level,
                              .itemId = "restart"};
            return payForBattle(game, choosing_, price, MENU_GAME);
        }
        // Handed to the payment instead of being called here, so that a restart which the player
        // doesn't pay for isn't reported as a failure at this point. The tournament branch passes
        // no report.
        const Callback report = [this] {
            game.analytics.addProgressionEvent(DataSender::Progression::Fail, state_.level);
            game.analytics.send(DataSender::PAUSE_RESTART, factsOf(state_));
        };
        const int energy = game.costs.RESTART_LEVEL_ENERGY;
        const Price price{.energy = energy, .refill = energy};
        payForBattle(game, choosing_, price, MENU_GAME, report);
    });
}

void PauseMenu::quit() {
    const Question question{.text = game.texts.getText(leavingQuestion(game, state_)),
                            .picture = "exit",
                            .isFinal = true};
    add<YesNoMenu>(game, question, [this](bool isYes) {
        // `choosing_` is checked before the reports and `giveUpBattle`, not just in `leaveFor`,
        // because these would otherwise run although another way out was already taken.
        if (!isYes || choosing_.isEnded()) return;
        game.analytics.addProgressionEvent(DataSender::Progression::Fail, state_.level);
        game.analytics.send(DataSender::PAUSE_QUIT, factsOf(state_));
        giveUpBattle(game, state_.node, state_.hasBegun);
        leaveFor(MENU_COMIX_MAP);
    });
}

void PauseMenu::leaveFor(ScreenId screen) {
    if (choosing_.isEnded()) return;
    // Ended before the event is sent, so that a second call during or after it returns at once and
    // the screen is changed only once.
    choosing_.end();
    game.observer.dispatchEvent(SHOW_MENU, screen);
}

// ---- victory

WinMenu::WinMenu(Game& game, const LevelWin& win, const Facts& report)
    : RewardSequence(game, game.texts.getText("victory"), {600, 544}, 1000) {
    addVictory(-4);
    // A harder mode has a single star to win, so one slot is shown here and `play` fills exactly
    // one, whatever `win.stars` says.
    const bool isHarderMode = win.mod > 0;
    addStarSlots(isHarderMode ? 1 : 3);
    addContinue("continueBig", [&game, report, step = analyticsStepsOf(win).back()] {
        game.analytics.send(DataSender::WIN_NEXT, report);
        if (!step.empty()) game.analytics.progressEvent(step);
    });
    // After the first victory, the player can only go on to the map.
    const std::string& firstGoal = game.levels.definitions.world().firstGoal;
    // Two signs of a first victory: the first goal has no record yet, or this very win has opened
    // it.
    const bool isFirstVictory = !game.levels.getLevelData(firstGoal) || hasOpened(win, firstGoal);
    if (win.stars < 3 && !isFirstVictory) {
        addRestart([&game, report] { game.analytics.send(DataSender::WIN_RESTART, report); });
    }
    scope.start(play(win));
}

// Takes the win by value, because the coroutine goes on after the constructor's reference may have
// expired.
Task WinMenu::play(LevelWin win) {
    co_await opened();
    const bool isHarderMode = win.mod > 0;
    co_await showStars(isHarderMode ? 1 : win.stars);
    const bool hasPrize = !win.reward.cards.empty() || !win.reward.heroes.empty();
    if (!hasPrize) explainNoPrize();
    co_await showHeroes(win.reward.heroes);
    co_await showCards(win.reward.cards);
    // Heroes aren't part of the doubling; it gets the cards alone.
    if (game.levels.isConditionMet("doubling")) offerDoubling(win.reward.cards);
    const Seconds pause = game.levels.definitions.world().RATE_GAME_TIME;
    // All three must hold: a win with three stars, the condition for ratings, and a timer that has
    // run down to 0. The buttons wait for the answer, so the question can't be skipped by leaving.
    const bool isRatingDue = win.stars == 3 && game.levels.isConditionMet("rating") &&
                             game.timers.get(RATE_GAME, pause) == 0;
    if (isRatingDue) co_await askedForRating(game);
    showButtons();
    const auto [buttonsCome, buttonsStand, buttonTapped] = analyticsStepsOf(win);
    // The third step is reported by the continue button, which the constructor has set up.
    // Ordinary wins have no steps and end here.
    if (buttonsCome.empty()) co_return;
    game.analytics.progressEvent(buttonsCome);
    co_await ms(500);
    game.analytics.progressEvent(buttonsStand);
}

void WinMenu::explainNoPrize() {
    const auto words = body->addAt<Text>(
        {0, 186}, game.texts.getText("winAgain"),
        game.texts.brown(23).colored(SOFT_BROWN).wrapped(470).evened().fitted(470, 64));
    scope.tweenFrom(words, ms(300), {.alpha = 0});
}

// ---- defeat

LoseMenu::LoseMenu(Game& game, const BattleState& state)
    : RewardSequence(game, game.texts.getText("defeat"), {600, 500}) {
    addScene("defeat", -59);
    body->addAt<Text>({0, 106}, game.texts.getText("wasted"), game.texts.brown(28, Face::Title));
    // After the last wave has come out, `wave` is one more than `waveCount`.
    const int wave = state.isResting ? state.wave - 1 : std::min(state.wave, state.waveCount);
    std::string reason = game.texts.getText("defeatWave", {wave, state.waveCount});
    // Some battles are lost in a duel, while the player still has lives.
    const bool hasLostLives = state.lives == 0;
    // The cause goes on a line above the wave count. After a lost duel the wave count stands
    // alone, since lives and coins don't explain that defeat.
    if (hasLostLives) reason = reasonOf(game, state) + "\n" + reason;
    body->addAt<Text>({0, 158}, reason, game.texts.brown(23).colored(SOFT_BROWN).fitted(470, 64));
    // The battle is given up when the player continues to the map, not when the window opens. The
    // restart button's callback only sends its report.
    const auto leave = [&game, state] {
        game.analytics.send(DataSender::LOSE_QUIT, factsOf(state));
        giveUpBattle(game, state.node);
    };
    addContinue("continueBig", leave, MENU_COMIX_MAP);
    addRestart([&game, state] { game.analytics.send(DataSender::LOSE_RESTART, factsOf(state)); });
    game.analytics.send(DataSender::LOSE_LEVEL, factsOf(state));
    scope.start(play());
}

Task LoseMenu::play() {
    co_await opened();
    showButtons();
}

// ---- the end of a battle

Callback settleLevelWin(Game& game, GameEngine& battle, const BattleResult& result) {
    // The win is settled here, before the window exists, so it doesn't depend on the callback
    // being run. With 20 monsters and 17 lives left, 3 are reported as passed.
    const int stars = starsFor(result.lives, result.monstersTotal);
    const LevelWin win = winLevel(game, battle.setup, stars);
    const Facts report{{"level", battle.setup.level},
                       {"stars", stars},
                       {"monsters_pass", result.monstersTotal - result.lives}};
    game.analytics.send(DataSender::WIN_LEVEL, report);
    return
        [&game, &battle, win, report] { battle.mcMenuContainer->add<WinMenu>(game, win, report); };
}

Callback settleDefeat(Game& game, GameEngine& battle, const BattleResult&) {
    // The state is captured when the callback is made, so the window shows the moment of defeat
    // even if the battle changes before it opens. `battle` itself is held by reference and must
    // still exist then.
    return [&game, &battle, state = stateOf(battle)] {
        battle.mcMenuContainer->add<LoseMenu>(game, state);
    };
}

}  // namespace ravel
