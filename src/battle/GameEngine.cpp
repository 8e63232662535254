/*
 * Runs one battle from loading to the result. Each frame, `eventEnterFrame` turns the chosen speed
 * into zero, one or two calls of `tick`, which moves waves, units, rockets, texts, towers and
 * heroes in a fixed order and then advances the battle clock. The end comes in stages: `decide`
 * notes the outcome, `testGameOwer` starts `endSequence`, `settle` fixes the result, and
 * `showResult` unloads the level. Two lifetimes matter here: `scope` ends with the level, while
 * `life_` continues until the battle object is destroyed, so that the end sequence and the result
 * can outlast the level.
 */
#include "battle/GameEngine.h"

#include "battle/FieldTouches.h"
#include "battle/GameScenario.h"
#include "battle/LevelLoader.h"
#include "battle/Waves.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/Rocket.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/CutScene.h"
#include "battle/hud/MagicManager.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "battle/units/HpOut.h"
#include "model/levels/BattleSetup.h"
#include "model/minigames/Medals.h"
#include "services/analytics/DataSender.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr int REGENERATION_PERIOD = 30;
constexpr int FRAMES_PER_SLOW_TICK = 5;
constexpr double WASTED_CHANCE = 0.2;

// Updates rockets or rising texts, the newest first, and removes those that are over or have thrown
// an error. New ones that are added meanwhile start with the next tick.
template <class T>
void stepAndSweep(Log& log, std::vector<std::unique_ptr<T>>& list) {
    // Goes by index because `doSome` may append to the list, which can move its storage. Finished
    // entries are only reset here and erased after the loop, so that the indices stay valid.
    for (std::size_t i = list.size(); i-- > 0;) {
        // Stays true if `doSome` throws, so a broken entry is dropped instead of failing again in
        // each tick.
        bool isOver = true;
        log.runSafely("timer", [&] { isOver = !list[i] || list[i]->doSome(); });
        if (isOver) list[i].reset();
    }
    std::erase(list, nullptr);
}

}  // namespace

// `random` and `visualRandom` start from the same seed but advance separately, so drawing a number
// for mere decoration doesn't change the course of the fight.
GameEngine::GameEngine(Game& game, Group& parent, BattleSetup given, BattleHost& host)
    : setup_(std::make_unique<BattleSetup>(withoutUnknownUnits(game, std::move(given)))),
      game(game),
      host(host),
      random(setup.seed),
      visualRandom(setup.seed),
      clock(game.log),
      showClock(game.log),
      scope(game.scope, clock),
      effects(game.log, game.pictures, game.animations, visualRandom),
      way(setup.field.roads, game.screen.INDENT_MIN),
      pathFinder(setup.field.grid),
      life_(game.scope, clock),
      pause_([this](bool isPaused) { eventPause(isPaused); }),
      money_(setup.balance.startMoney),
      lives_(setup.balance.monstersTotal) {
    game.data.isGame = true;
    game.data.score = 0;
    game.analytics.send(DataSender::LEVEL_START, {{"level", setup.level}});
    game.analytics.addProgressionEvent(DataSender::Progression::Start, setup.level);
    // The layers must exist first: the help manager gets `mcMenuContainer`, and `FieldTouches`
    // builds its zoom on `subBackModel`.
    buildLayers(parent);
    cutScene_ = std::make_unique<CutScene>(*this, life_, parent);
    smallHelps_ = std::make_unique<SmallHelpManager>(game, scope, mcMenuContainer);
    smallHelps_->inUse = [this](const Node& explained) {
        return room.takenFrom(explained, ScreenRoom::Use::Staying);
    };
    loadLevel(*this);
    touches_ = std::make_unique<FieldTouches>(*this);
    timeController_ = std::make_unique<TimeController>(*this);
    for (const Vec2 spot : setup.field.spots)
        towerArray_.push_back(std::make_unique<Tower>(*this, spot));
    waves_ = std::make_unique<Waves>(*this);
    if (setup.startGoldBonus > 0) addAdsBonusGold(*this);

    // An error in one frame is logged, and the next frame runs as usual. The loop belongs to
    // `life_`, because the clock must still advance after `scope` has ended.
    life_.every(frames(1),
                [this] { this->game.log.runSafely("frame", [this] { eventEnterFrame(); }); });
    // The observer is shared by the whole game, so units of another battle are filtered out.
    game.observer.addEventListener(scope, ENEMY_PASS, [this](GameUnit& unit) {
        if (&unit.battle == this) eventEnemyPass(unit);
    });
    heroes_ = std::make_unique<HeroManager>(*this);
    magic_ = std::make_unique<MagicManager>(*this);
    startLevel(*this);
    game.medals.eventLevelStart();
    game.observer.dispatchEvent(START_GAME, {setup.level, setup.node});
    game.sounds.playMusic(host.music().start);
}

GameEngine::~GameEngine() {
    constexpr int NO_BATTLE = -1;
    game.data.isGame = false;
    game.data.score = NO_BATTLE;
    // Errors are caught here because an exception that leaves a destructor would terminate the
    // program. `unLoadLevel` may already have run in `showResult`, so its steps must tolerate a
    // second call.
    game.log.runSafely("frame", [this] {
        game.observer.dispatchEvent(REMOVE_GAME);
        unLoadLevel();
    });
    life_.end();
    game.sounds.stopLoopSounds();
    game.sounds.stopMusic();
}

void GameEngine::buildLayers(Group& parent) {
    subBackModel = life_.own(parent.add<Group>());
    // The field's nodes follow the battle clock and so stop with a pause and change with the
    // speed. The two menu layers are separate children of `parent`, and the zoom doesn't move
    // them.
    subBackModel->setClock(clock);
    for (Ref<Group>* layer : {&mcBackContainer, &mcUnitsContainer, &mcEffectsContainer,
                              &mcMaskContainer, &mcFireBallsLevel, &mcTowersContainer}) {
        *layer = subBackModel->add<Group>();
    }
    mcMenuContainer = life_.own(parent.add<Group>());
    mcTopMenuLevel = life_.own(parent.add<Group>());
}

void GameEngine::report(std::string_view event, Facts more) const {
    // Reads the waves and the time controller, so it must not be called before the constructor has
    // created both.
    more.push_back({"level", setup.level});
    more.push_back({"wave", waves_->currentWave()});
    more.push_back({"time", timeController_->seconds()});
    game.analytics.send(event, more);
}

void GameEngine::eventEnterFrame() {
    if (isPause()) return;
    // Advances once per unpaused frame at any speed, unlike `clock`, which advances once per tick.
    showClock.step();
    if (speed_ == Speed::Slow) {
        // At slow speed, the counter goes from 1 to 4 without a tick; the fifth frame ticks and
        // resets it.
        ++idleFrames_;
        if (idleFrames_ < FRAMES_PER_SLOW_TICK) return;
    }
    idleFrames_ = 0;
    const bool isTwice = speed_ == Speed::Double;
    tick();
    // The first tick may have paused the battle, in which case the second must not happen.
    if (isTwice && !isPause()) tick();
    mcUnitsContainer->sortByY();
    testGameOwer();
}

// The order of these steps affects the fight.
void GameEngine::tick() {
    if (!scope.isEnded()) {
        // The clock advances at the end of the tick, hence the `+ 1`: the first healing comes when
        // `now()` is 29.
        if ((clock.now() + 1) % REGENERATION_PERIOD == 0) heelMyArmy();
        // Once the outcome is decided, no more enemies are generated, but those on the field fight
        // on.
        if (!isGameOwer_) waves_->generateMans();
        // The count is taken beforehand, and access is by index, because a unit may call
        // `createMan` and so enlarge the array. New units act from the next tick on.
        for (std::size_t i = 0, count = manArray_.size(); i < count; ++i) manArray_[i]->doSome();
        // Only removes the pointer. `everyUnit_` still owns the object, so references to a dead
        // unit remain valid.
        std::erase_if(manArray_, [](const GameUnit* unit) { return unit->isDead; });
        stepAndSweep(game.log, fireballsArray_);
        stepAndSweep(game.log, hpOutArray_);
        for (auto tower = towerArray_.rbegin(); tower != towerArray_.rend(); ++tower)
            (*tower)->doSome();
        heroes_->doSome();
    }
    // Outside the check above, because waiting tasks and the result still need the clock after the
    // level is unloaded.
    clock.step();
    game.observer.dispatchEvent(ENTER_FRAME);
}

// Heals the player's units, ten times as fast while there is no enemy on the field. Also sends
// events when the last enemy is gone and when the next one appears.
void GameEngine::heelMyArmy() {
    // Checked only when healing is due, so the two events can come up to 30 ticks after the
    // change. A unit with `hpRegen` 2 gets 2 points with enemies present and 20 without.
    const bool isEnemy = isEnemyHere();
    const int factor = isEnemy ? 1 : 10;
    for (std::size_t i = 0, count = manArray_.size(); i < count; ++i) {
        GameUnit& unit = *manArray_[i];
        if (unit.team == TEAM_PLAYER) unit.addHp(unit.hpRegen * factor, false);
    }
    const bool hasChanged = isEnemy != isEnemyWasHere_;
    isEnemyWasHere_ = isEnemy;
    if (hasChanged) game.observer.dispatchEvent(isEnemy ? ENEMYS_HERE : ENEMYS_NOT_HERE);
}

void GameEngine::eventPause(bool isPaused) {
    if (!isPaused) return game.sounds.resumeLoopSounds();
    game.sounds.pauseLoopSounds();
    touches_->unselected.emit();
}

void GameEngine::setSpeed(Speed speed) {
    speed_ = speed;
    timeController_->showSpeed();
}

void GameEngine::showPauseMenu() {
    if (isEnding()) return;
    smallHelps_->clearIt();
    // Cancels all touches, because a finger on the field would otherwise continue to pan or give
    // orders behind the menu.
    game.stage.cancelTouches();
    host.showPauseMenu(pauseGame());
}

GameUnit* GameEngine::createMan(const Spawn& spawn) {
    // Types below 1 give null silently, unknown ones give null and a logged error. Callers must
    // expect both.
    if (spawn.type < 1) return nullptr;
    if (!game.roster.has(spawn.type)) {
        game.log.error("There is no unit of type " + std::to_string(spawn.type));
        return nullptr;
    }
    // `everyUnit_` owns the unit, and `manArray_` only lists those in play. The unit is listed
    // after `initMan`, so loops over the array don't meet one that is half set up.
    GameUnit& unit = *everyUnit_.emplace_back(std::make_unique<GameUnit>(*this, spawn));
    unit.initMan(spawn);
    manArray_.push_back(&unit);
    return &unit;
}

void GameEngine::lendHero(HeroSetup hero) {
    const auto own = std::ranges::find(setup_->heroes, hero.name, &HeroSetup::name);
    // Replaces the setup of a hero who is already in the battle; an unknown name changes nothing.
    if (own != setup_->heroes.end()) *own = std::move(hero);
}

void GameEngine::createRocket(RocketShot shot) {
    fireballsArray_.push_back(std::make_unique<Rocket>(*this, std::move(shot)));
}

Ref<Group> GameEngine::createHpOut(Group& layer, Vec2 place, const RisingText& what) {
    const auto& text = hpOutArray_.emplace_back(std::make_unique<HpOut>(*this, layer, place, what));
    // The text object belongs to `hpOutArray_`, but its model belongs to `scope` and so disappears
    // with the level.
    return scope.own(text->model);
}

bool GameEngine::isEnemyHere() const {
    return std::ranges::any_of(manArray_,
                               [](const GameUnit* unit) { return unit->team == TEAM_ENEMY; });
}

void GameEngine::playSound(std::string_view id) const { game.sounds.playSound(id); }

void GameEngine::playMeeleSound() {
    // `testGameOwer` has stopped the loops by then, and a late blow must not start this one again.
    if (!isEndBegun_) game.sounds.playLoopSound("sndFight");
}

void GameEngine::stopMeeleSound() {
    const auto isFighting = [](const GameUnit* unit) {
        return unit->isInMeleBattle && !unit->isDead && unit->currentAnim == ANIM_ATTACK1;
    };
    // The sound is shared by all fights, so it stops only with the last one. A unit that is
    // leaving its fight must change its state before calling this, or it counts itself.
    if (std::ranges::none_of(manArray_, isFighting)) game.sounds.stopLoopSound("sndFight");
}

Ref<Sprite> GameEngine::createEffect(std::string_view name, Vec2 place, Placing how) {
    return effects.createEffect(*mcEffectsContainer, name, place, std::move(how));
}

void GameEngine::addMoney(int amount) {
    // Only income is scaled by the game mode; costs are taken as they are. Modes count from 1, and
    // `at` throws for one outside the table. With a factor of 0.75, an income of 10 becomes 8. The
    // balance stops at 0.
    if (amount > 0)
        amount = roundHalfUp(amount * GameData::gameModeMoneyArray.at(setup.gameMode - 1));
    setMoney(std::max(0, money_ + amount));
}

void GameEngine::setMoney(int amount) {
    money_ = amount;
    moneyChanged.emit();
}

void GameEngine::eventEnemyPass(const GameUnit& unit) {
    addMoney(unit.coinsCount);
    const int livesBefore = lives_;
    lives_ = std::max(0, lives_ - unit.lifeCount);
    // True just for the enemy that takes the lives down to 0, so later ones can't change
    // `hasBossPassed_`.
    const bool isLastLifeLost = livesBefore > 0 && lives_ == 0;
    if (isLastLifeLost) {
        // More than half of the starting lives: with 20 lives, an enemy that costs 11 qualifies
        // and one that costs 10 doesn't.
        const bool takesMostLives = 2 * unit.lifeCount > setup.balance.monstersTotal;
        hasBossPassed_ = game.roster.isBoss(unit.data.type) && takesMostLives;
    }
    timeController_->setLifeCount(lives_);
    game.sounds.playSound("sndStoneBossAttack");
    if (unit.lifeCount > 0) timeController_->animateLifes();
    if (lives_ == 0) decide(false);
    const InfoData& from = unit.infoData;
    game.analytics.addBalanceEvent(setup.level, from.wave, from.line, unit.data.type);
    game.analytics.send(DataSender::MONSTER_PASS, {{"type", unit.data.type},
                                                   {"level", setup.level},
                                                   {"wave", from.wave},
                                                   {"num", from.num},
                                                   {"line", from.line},
                                                   {"time", timeController_->seconds()}});
}

void GameEngine::decide(bool isWin) {
    // Until the result is settled, a later call replaces an earlier one. An enemy that takes the
    // last life shortly after a victory still turns it into a defeat.
    if (isSettled()) return;
    isGameOwer_ = true;
    isGoodEnd_ = isWin;
}

void GameEngine::testGameOwer() {
    if (!isGameOwer_ || isEndBegun_) return;
    // Makes the end start just once, although this is tested after each frame's ticks. The outcome
    // sent with `GAME_ENDED` is provisional, since `decide` can change it until `settle`.
    isEndBegun_ = true;
    setSpeed(Speed::Normal);
    game.observer.dispatchEvent(GAME_ENDED, {*this, isGoodEnd_});
    game.sounds.stopLoopSounds();
    life_.start(endSequence());
}

void GameEngine::settle() {
    if (!isEnding() || isSettled()) return;
    // A victory also requires a remaining life, whatever `decide` was told.
    settled_ = BattleResult{.isWon = isGoodEnd_ && lives_ > 0,
                            .monstersTotal = setup.balance.monstersTotal,
                            .lives = lives_};
    showSettled_ = host.settleResult(*settled_);
}

Task GameEngine::endSequence() {
    constexpr int UNTIL_SETTLED = 10, CELEBRATION = 120;
    // Leaves time for enemies and rockets that are still moving to affect the outcome. Whoever
    // holds `outcome_` extends this wait.
    co_await ticks(UNTIL_SETTLED);
    while (outcome_.isHeld()) co_await ticks(0);
    settle();
    // Sent before `end_` is checked, so a listener can hold `end_` to delay the celebration and
    // the result.
    if (settled_->isWon) won.emit();

    while (end_.isHeld()) co_await ticks(0);
    touches_->unselected.emit();
    smallHelps_->hideHelp();
    game.sounds.stopMusic();
    game.sounds.stopLoopSounds();
    if (settled_->isWon) {
        showFireWorks(*this);
        makeHappy(*this);
        game.observer.dispatchEvent(WIN_EVENT);
        co_await ticks(CELEBRATION);
        showResult();
    } else {
        // The host may call this much later or not at all. The wrapper makes it do nothing once
        // `life_` has ended.
        const Callback lose = life_.whileActive([this] { showResult(); });
        const bool isMocked = random.chance(WASTED_CHANCE);
        if (isMocked) {
            host.showWasted(lose);
        } else {
            lose();
        }
        // Without the mocking scene, `showResult` has already run, so listeners find the level
        // unloaded. `WIN_EVENT`, in contrast, is sent while the level still exists.
        game.observer.dispatchEvent(LOSE_EVENT);
    }
}

void GameEngine::showResult() {
    unLoadLevel();
    // Set later than `settled_`, which exists from the moment of saving; `result_` appears only
    // when the level is gone.
    result_ = settled_;
    game.sounds.playSound(result_->isWon ? "ui_win_jingle" : "sndLose");
    using enum DataSender::Progression;
    game.analytics.addProgressionEvent(result_->isWon ? Complete : Fail, setup.level);
    showSettled_();
}

// The scope ends first, so that no script or timer reacts to the removal of the units.
void GameEngine::unLoadLevel() {
    isGameOwer_ = true;
    scope.end();
    // Whatever has started a looped sound, for example a drone, can no longer stop it after the end
    // of the scope.
    game.sounds.stopLoopSounds();
    // If a scene was interrupted, its dark bars are still there. They would block touches on the
    // result.
    cutScene_->removeRect();
    // Includes units that died long ago, so `deleteIt` must tolerate repeated calls. The objects
    // themselves stay in `everyUnit_`, as the towers stay in `towerArray_`.
    for (std::size_t i = everyUnit_.size(); i-- > 0;) everyUnit_[i]->deleteIt();
    manArray_.clear();
    for (const auto& tower : towerArray_) tower->remove();
}

}  // namespace ravel
