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
    /// The road that the unit follows, starting at `currentPoint`. Without it, units that walk by
    /// themselves take the nearest road, and all others stay at `position`.
    std::optional<Path> way{};
    int currentPoint = 1;
    /// If true, the unit faces a random direction. Otherwise it faces along its road, or left if it
    /// has no road.
    bool isTurnedByLot = false;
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
    /// Random numbers for everything that affects the fight.
    Random random;
    /// Random numbers for everything that is only visible, so that additional effects don't change
    /// the fight.
    Random visualRandom;
    Clock clock;
    /// Counts one for each frame in which the battle isn't paused, whatever the battle's speed. For
    /// scenes that must stay smooth in slow motion: `Scope scene(battle.scope, battle.showClock)`.
    Clock showClock;
    /// Owns the tasks and timers that units, skills and effects start, because many of them
    /// continue after the unit, skill or effect has ended. This scope ends when the level is
    /// unloaded, before the result is shown.
    Scope scope;
    EffectsEngine effects;
    /// Returns the battle's single object of type T, which is created with the first call. Used for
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
    Ref<Group> mcTowersContainer;  ///< icons of the next wave, and a giant's hands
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

    /// Pauses the battle until all tokens that this function has returned are gone.
    [[nodiscard]] Token pauseGame() { return pause_.take(); }
    bool isPause() const { return pause_.isHeld(); }
    /// Pauses the battle and opens the menu, unless `isEnding`.
    void showPauseMenu();

    // ---- units and towers

    /// Creates a unit. The object exists until the end of the battle, even if the unit dies.
    /// Returns null if the type is below 1 or unknown.
    GameUnit* createMan(const Spawn& spawn);
    /// Replaces the hero of this name in this battle only, for example by a guest. A unit that
    /// this hero already has doesn't change.
    void lendHero(HeroSetup hero);
    /// All living units, in the order of their creation, and those that have just died. Almost
    /// any call can add units, so use an index to iterate, or `findUnits`.
    const std::vector<GameUnit*>& manArray() const { return manArray_; }
    /// One tower for each spot, even if nothing is built there.
    const std::vector<std::unique_ptr<Tower>>& towerArray() const { return towerArray_; }
    /// The figure that is shared by all units that have been dead for a while.
    std::shared_ptr<Remains> remains;
    /// Returns true if there are enemies on the field. Those that fight for another side at the
    /// moment don't count.
    bool isEnemyHere() const;

    void createRocket(RocketShot shot);
    /// Shows a text that rises from `place`. Returns its group, which the caller can scale.
    Ref<Group> createHpOut(Group& layer, Vec2 place, const RisingText& what);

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
    /// result is final, another call of this function can still change it, and so can the loss of
    /// the last life.
    void decide(bool isWin);
    bool isGameOwer() const { return isGameOwer_; }
    /// Keeps the result open for events that can still change it, such as a duel. The result
    /// becomes final when all tokens that this function has returned are gone.
    [[nodiscard]] Token holdOutcome() { return outcome_.take(); }
    /// True if the battle is decided and nothing holds its result. The player can't pause any more,
    /// because leaving now would cost him a win. He can't buy help either, because it would come
    /// too late.
    bool isEnding() const { return isGameOwer_ && !outcome_.isHeld(); }
    /// True if the result is final and saved. The player may not have seen it yet.
    bool isSettled() const { return settled_.has_value(); }
    /// Makes the result final at once if the battle `isEnding`. Also called when the system might
    /// close the program.
    void settle();
    /// Sent when the battle is won and the result is final. Scenes about the win start now.
    Signal<> won;
    /// Delays the end sequence, for scenes that must be shown before it. The sequence starts when
    /// all tokens that this function has returned are gone.
    [[nodiscard]] Token holdEnd() { return end_.take(); }
    /// Empty until the result is shown. `isSettled` returns true earlier.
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

    Scope life_;  // ends with this object; the end sequence needs it after the end of `scope`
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
