// One battle: its layers, its clock, its units and towers, its coins and lives, and its end.
// Its screen owns it; it turns the game's frames into ticks until it is destroyed. It draws only on
// its own chance, so the same setup and the same orders give the same battle, watched or not. That
// holds for screens of one shape: guests, bosses and magic may come in from the screen's edge,
// which on a wider one is farther away.
#pragma once

#include "battle/BattleHost.h"
#include "battle/PathFinder.h"
#include "battle/ScreenRoom.h"
#include "battle/Way.h"
#include "engine/Shared.h"
#include "model/Game.h"
#include "services/constants/BattleRules.h"

namespace ravel {

class CutScene;
class FieldTouches;
class GameUnit;
class HeroManager;
class HpOut;
class MagicManager;
class Rocket;
class SmallHelpManager;
class TimeController;
class Tower;
class Waves;
struct BattleSetup;
struct HeroSetup;
struct Remains;
struct RisingText;
struct RocketShot;

/// The squared distance as the eye sees it on the slanted field, where up and down count a third
/// more. Only for towers and fingers; units measure with the plain `dist2`.
constexpr float fieldDist2(Vec2 a, Vec2 b) { return dist2({a.x, a.y * 1.33F}, {b.x, b.y * 1.33F}); }

/// How a unit comes onto the field.
struct Spawn {
    int type = 0;
    int team = TEAM_ENEMY;
    Vec2 position{};
    /// The road that it walks by itself, from `currentPoint` on; without one it stays where it is
    /// put.
    std::optional<Path> way{};
    int currentPoint = 1;
    bool isTurnedByLot = false;  ///< else it faces the road's next point, or left without a road
    std::optional<SkinVariants> skinRandomArray{};  ///< none: drawn by lot
    bool isCopy = false;
};

enum class Speed { Slow, Normal, Double };

class GameEngine {
    std::unique_ptr<BattleSetup> setup_;
    Shared shared_;  // outlives the units

public:
    GameEngine(Game& game, Group& parent, BattleSetup setup, BattleHost& host);
    ~GameEngine();

    Game& game;
    const BattleSetup& setup = *setup_;
    BattleHost& host;
    /// For whatever decides the fight.
    Random random;
    /// For what only shows in it, so that one more drop of blood changes nothing.
    Random looks;
    Clock clock;
    /// Counts the frames in which the battle doesn't stand, however fast it runs: for scenes that
    /// must stay smooth in slow motion. `Scope scene(battle.scope, battle.showClock)` counts on it.
    Clock showClock;
    /// Owns what units, skills and effects start, since much of it outlives them. It ends when the
    /// level is unloaded, which is before the result is shown.
    Scope scope;
    EffectsEngine effects;
    /// The battle's one object of a type that this folder can't know, made when first asked for:
    /// what several units of a skill have in common.
    template <class T>
    T& shared() {
        return shared_.get<T>();
    }
    const Way way;
    PathFinder pathFinder;

    // The field, which pans and zooms, from back to front. What moves in it moves on the battle's
    // clock.
    Ref<Group> subBackModel;
    Ref<Group> mcBackContainer;     ///< the ground and what lies on it
    Ref<Group> mcUnitsContainer;    ///< what stands on it, sorted by y
    Ref<Group> mcEffectsContainer;  ///< effects, and the layers that take orders
    Ref<Group> mcMaskContainer;
    Ref<Group> mcFireBallsLevel;   ///< what flies
    Ref<Group> mcTowersContainer;  ///< wave icons
    // Fixed to the screen and moving on display frames, so they live on over a paused battle.
    Ref<Group> mcMenuContainer;
    Ref<Group> mcTopMenuLevel;
    ScreenRoom room;

    Waves& waves() const { return *waves_; }
    TimeController& timeController() const { return *timeController_; }
    FieldTouches& touches() const { return *touches_; }
    HeroManager& heroes() const { return *heroes_; }
    MagicManager& magic() const { return *magic_; }
    CutScene& cutScene() const { return *cutScene_; }
    /// The bubbles that explain controls.
    SmallHelpManager& smallHelps() const { return *smallHelps_; }

    /// Tells the analytics, with the level, the wave and the battle's seconds.
    void report(std::string_view event, Facts more = {}) const;

    // ---- time

    /// One tick, at once. Frames bring them by themselves; tests and benchmarks may be quicker.
    void tick();
    int tickCount() const { return clock.now(); }
    Speed speed() const { return speed_; }
    void setSpeed(Speed speed);

    /// The battle stands still until the last of these tokens is dropped.
    [[nodiscard]] Token pauseGame() { return pause_.take(); }
    bool isPause() const { return pause_.isHeld(); }
    /// Does nothing once the battle `isEnding`.
    void showPauseMenu();

    // ---- units and towers

    /// The unit lives as long as the battle does, dead or not. Null for a type below 1.
    GameUnit* createMan(const Spawn& spawn);
    /// From now on the hero of that name is this one, whatever the player has made of his own. It
    /// is for guests, and ends with the battle.
    void lendHero(HeroSetup hero);
    /// In the order of their creation. Those that have died in this tick are still in it; new ones
    /// may be appended by almost any call, so walk it by index or ask `findUnits`.
    const std::vector<GameUnit*>& manArray() const { return manArray_; }
    /// One for each spot, built or not.
    const std::vector<std::unique_ptr<Tower>>& towerArray() const { return towerArray_; }
    /// The one figure that all units share which have long been dead.
    std::shared_ptr<Remains> remains;
    /// Whoever fights for another side just now doesn't count.
    bool isEnemyHere() const;

    void createRocket(RocketShot shot);
    /// Answers its group, which may be scaled.
    Ref<Group> createHpOut(Vec2 place, const RisingText& what);

    // ---- sounds and effects

    void playSound(std::string_view id) const;
    void playMeeleSound();
    void stopMeeleSound();
    /// Plays once above the units and removes itself.
    Ref<Sprite> createEffect(std::string_view name, Vec2 place, Placing how = {});

    // ---- coins and lives

    int money() const { return money_; }
    /// Gains are scaled by the game mode; a negative amount spends, down to 0.
    void addMoney(int amount);
    void setMoney(int amount);
    int lives() const { return lives_; }
    /// The last lives went with one giant, who takes most of them alone.
    bool hasBossPassed() const { return hasBossPassed_; }
    Signal<> moneyChanged;

    // ---- the end: decided, settled 10 ticks later, then told

    /// No more enemies come, and the end begins after this frame's ticks. Until it is settled a
    /// later call may turn it, and so does an enemy who takes the last life.
    void decide(bool isWin);
    bool isGameOwer() const { return isGameOwer_; }
    /// For what can still turn the outcome, a duel for instance: nothing is settled until the last
    /// token is dropped.
    [[nodiscard]] Token holdOutcome() { return outcome_.take(); }
    /// The battle is decided and nothing holds its outcome: from now on the player can neither
    /// pause and leave, which would cost him a win, nor buy help, which would come too late.
    bool isEnding() const { return isGameOwer_ && !outcome_.isHeld(); }
    /// The outcome is certain, and all that it brings is saved; the rest is only told.
    bool isSettled() const { return settled_.has_value(); }
    /// Settles a battle that `isEnding` at once, as it stands: the program may not come back.
    void settle();
    /// It is settled, and won: scenes about a win begin now.
    Signal<> won;
    /// For what must be shown before the end sequence, which waits until the last token is dropped.
    [[nodiscard]] Token holdEnd() { return end_.take(); }
    /// Empty until the result is shown, which is later than `isSettled`.
    const std::optional<BattleResult>& result() const { return result_; }

private:
    void buildLayers(Group& parent);
    void eventEnterFrame();
    void heelMyArmy();
    void eventEnemyPass(const GameUnit& unit);
    void eventPause(bool isPaused);
    void testGameOwer();
    Task endSequence();
    void showResult();
    void unLoadLevel();

    Scope life_;  // as long as the battle itself: it carries the end, when `scope` is over
    Hold pause_;
    Hold outcome_;
    Hold end_;
    Speed speed_ = Speed::Normal;
    int idleFrames_ = 0;

    std::vector<std::unique_ptr<GameUnit>> everyUnit_;
    std::vector<GameUnit*> manArray_;
    std::vector<std::unique_ptr<Rocket>> fireballsArray_;
    std::vector<std::unique_ptr<HpOut>> hpOutArray_;
    std::vector<std::unique_ptr<Tower>> towerArray_;
    std::unique_ptr<TimeController> timeController_;
    std::unique_ptr<FieldTouches> touches_;
    std::unique_ptr<Waves> waves_;
    std::unique_ptr<HeroManager> heroes_;
    std::unique_ptr<MagicManager> magic_;
    std::unique_ptr<CutScene> cutScene_;
    std::unique_ptr<SmallHelpManager> smallHelps_;

    int money_ = 0;
    int lives_ = 0;
    bool hasBossPassed_ = false;
    bool isEnemyWasHere_ = false;
    bool isGameOwer_ = false;
    bool isGoodEnd_ = true;
    bool isEndBegun_ = false;
    std::optional<BattleResult> settled_, result_;
    Callback showSettled_;
};

}  // namespace ravel
