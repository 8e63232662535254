// A battle: display layers, clock, units, towers, coins, lives, and its end. Owned by its screen.
// The same setup and the same orders always give the same battle on screens of the same shape,
// because it uses only its own random numbers; on wider screens, some units come from farther away.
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

/// Squared distance on the field as the player sees it: the field is tilted, so vertical distances
/// count a third more. Only used for towers and touches; units use `dist2`.
constexpr float fieldDist2(Vec2 a, Vec2 b) { return dist2({a.x, a.y * 1.33F}, {b.x, b.y * 1.33F}); }

/// How and where a unit is created.
struct Spawn {
    int type = 0;
    int team = TEAM_ENEMY;
    Vec2 position{};
    /// The road that the unit follows, starting at `currentPoint`. Without a road, it stays at
    /// `position`.
    std::optional<Path> way{};
    int currentPoint = 1;
    bool isTurnedByLot = false;  ///< random direction; otherwise along its road, or left
    std::optional<SkinVariants> skinRandomArray{};  ///< default: chosen at random
    bool isCopy = false;
};

enum class Speed { Slow, Normal, Double };

class GameEngine {
    std::unique_ptr<BattleSetup> setup_;
    Shared shared_;  // must exist longer than the units

public:
    GameEngine(Game& game, Group& parent, BattleSetup setup, BattleHost& host);
    ~GameEngine();

    Game& game;
    const BattleSetup& setup = *setup_;
    BattleHost& host;
    /// For everything that affects the fight.
    Random random;
    /// For everything that is only visible, so that additional effects don't change the fight.
    Random looks;
    Clock clock;
    /// Counts the frames in which the battle isn't paused, at any speed. For scenes that must stay
    /// smooth in slow motion: `Scope scene(battle.scope, battle.showClock)`.
    Clock showClock;
    /// Owns everything that units, skills and effects start, because much of it continues after
    /// their end. Ends when the level is unloaded, before the result is shown.
    Scope scope;
    EffectsEngine effects;
    /// Returns the battle's single object of type T, which is created with the first call. For
    /// types that this folder doesn't know, such as data that several units with the same skill
    /// share.
    template <class T>
    T& shared() {
        return shared_.get<T>();
    }
    const Way way;
    PathFinder pathFinder;

    // The field, which can be panned and zoomed, and its layers from back to front. Their
    // animations use the battle's clock.
    Ref<Group> subBackModel;
    Ref<Group> mcBackContainer;     ///< the ground and objects that lie on it
    Ref<Group> mcUnitsContainer;    ///< units and other standing objects, sorted by y
    Ref<Group> mcEffectsContainer;  ///< effects, and the layers that get touches for orders
    Ref<Group> mcMaskContainer;
    Ref<Group> mcFireBallsLevel;   ///< projectiles
    Ref<Group> mcTowersContainer;  ///< icons of the next wave
    // These layers don't move with the field. Their animations use the clock of the display, so
    // they continue while the battle is paused.
    Ref<Group> mcMenuContainer;
    Ref<Group> mcTopMenuLevel;
    ScreenRoom room;

    Waves& waves() const { return *waves_; }
    TimeController& timeController() const { return *timeController_; }
    FieldTouches& touches() const { return *touches_; }
    HeroManager& heroes() const { return *heroes_; }
    MagicManager& magic() const { return *magic_; }
    CutScene& cutScene() const { return *cutScene_; }
    /// Speech bubbles that explain controls.
    SmallHelpManager& smallHelps() const { return *smallHelps_; }

    /// Sends an event to the analytics, together with the level, the wave and the time.
    void report(std::string_view event, Facts more = {}) const;

    // ---- time

    /// Runs one tick at once. Normally called for each frame; tests and benchmarks call it
    /// directly.
    void tick();
    int tickCount() const { return clock.now(); }
    Speed speed() const { return speed_; }
    void setSpeed(Speed speed);

    /// The battle is paused until all of these tokens are gone.
    [[nodiscard]] Token pauseGame() { return pause_.take(); }
    bool isPause() const { return pause_.isHeld(); }
    /// Does nothing if `isEnding`.
    void showPauseMenu();

    // ---- units and towers

    /// The object exists until the end of the battle, even if the unit dies. Returns null if the
    /// type is below 1 or unknown.
    GameUnit* createMan(const Spawn& spawn);
    /// Replaces the player's hero of the same name for this battle, for example by a guest.
    void lendHero(HeroSetup hero);
    /// All living units, in the order of their creation, and those that died in this tick. Almost
    /// any call can add units, so use an index to iterate, or `findUnits`.
    const std::vector<GameUnit*>& manArray() const { return manArray_; }
    /// One tower for each spot, even if nothing is built there.
    const std::vector<std::unique_ptr<Tower>>& towerArray() const { return towerArray_; }
    /// The figure that is shared by all units that have been dead for a while.
    std::shared_ptr<Remains> remains;
    /// Enemies that fight for another side at the moment don't count.
    bool isEnemyHere() const;

    void createRocket(RocketShot shot);
    /// Returns the group of the text, which can be scaled.
    Ref<Group> createHpOut(Vec2 place, const RisingText& what);

    // ---- sounds and effects

    void playSound(std::string_view id) const;
    void playMeeleSound();
    void stopMeeleSound();
    /// Plays an effect once above the units, then removes it.
    Ref<Sprite> createEffect(std::string_view name, Vec2 place, Placing how = {});

    // ---- coins and lives

    int money() const { return money_; }
    /// Gains are multiplied by a factor of the game mode. Negative amounts are subtracted, but the
    /// result is never below 0.
    void addMoney(int amount);
    void setMoney(int amount);
    int lives() const { return lives_; }
    /// True if the last lives were lost to a single boss who takes more than half of all lives.
    bool hasBossPassed() const { return hasBossPassed_; }
    Signal<> moneyChanged;

    // ---- the end: decided, final 10 ticks later, then shown

    /// Ends the arrival of enemies and starts the end of the battle after this frame. Until the
    /// result is final, it can still change: by another call, or if an enemy takes the last life.
    void decide(bool isWin);
    bool isGameOwer() const { return isGameOwer_; }
    /// For events that can still change the result, such as a duel. The result isn't final until
    /// all of these tokens are gone.
    [[nodiscard]] Token holdOutcome() { return outcome_.take(); }
    /// True if the battle is decided and nothing holds its result. The player can't pause any more,
    /// because leaving now would cost him a win. He can't buy help either, because it would come
    /// too late.
    bool isEnding() const { return isGameOwer_ && !outcome_.isHeld(); }
    /// True if the result is final and saved. After that, it is only shown.
    bool isSettled() const { return settled_.has_value(); }
    /// Makes the result of a battle that `isEnding` final at once. Called when the program may be
    /// closed.
    void settle();
    /// Sent when the battle is won and the result is final. Scenes about the win start now.
    Signal<> won;
    /// For scenes that must be shown before the end sequence, which waits until all of these tokens
    /// are gone.
    [[nodiscard]] Token holdEnd() { return end_.take(); }
    /// Empty until the result is shown, which happens later than `isSettled`.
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

    Scope life_;  // exists as long as the battle; runs its end after `scope` has ended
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
