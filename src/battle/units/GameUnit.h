// A unit on the battlefield: an enemy, soldier, hero or pet. These differ only by their data. The
// object exists until the end of the battle, even if the unit dies, so pointers to it stay valid;
// check `isDead` before using one.
#pragma once

#include "battle/GameEngine.h"
#include "battle/units/Cast.h"
#include "engine/Audio.h"
#include "engine/Layered.h"
#include "model/units/Roster.h"
#include "services/constants/DamageType.h"
#include "services/constants/UnitType.h"

namespace ravel {

class AIManager;
class StateFactory;
class Stats;
class Tower;

/// Tells in which wave and on which road a unit came, for statistics.
struct InfoData {
    int wave = 0, num = 0, line = 1;
};

/// Overrides the usual values of the attacking unit for one hit.
struct Blow {
    std::optional<double> damage{};
    std::optional<DamageType> damageType{};
    SubType subType = SubType::NONE;
};

/// An empty figure that replaces those of dead units. Otherwise the thousands of dead in an arena
/// would fill the memory.
struct Remains {
    explicit Remains(GameEngine& battle);

    Ref<Group> model;
    Ref<Group> mcGuyContainer;
    Ref<BoneSprite> mcGuy;
};

/// The unit type whose figure is shown, and the variant of the figure.
struct Look {
    int type = 0;
    SkinVariants skinRandomArray{};

    bool operator==(const Look&) const = default;
};

class GameUnit {
public:
    /// Only `GameEngine::createMan` creates units. It calls these two functions.
    GameUnit(GameEngine& battle, const Spawn& spawn);
    void initMan(const Spawn& spawn);
    ~GameUnit();

    GameEngine& battle;
    const UnitDefinition& data;
    const UnitType unitType;
    const bool isCopy;
    InfoData infoData;
    Tower* parentTower = nullptr;

    /// True from the hero's arrival until his death; false for copies of a hero.
    bool isHero = false;
    /// Sent when the hero dies or disappears during the battle, just before `HERO_DIE`.
    Signal<> heroFell;
    /// Sent when the unit was hit or healed and is still alive.
    Signal<> hpChanged;

    // Companions; see CreateFriend.h.
    GameUnit* friendParent = nullptr;
    std::vector<GameUnit*> friendChildsArray;
    bool isRestartable = false;
    std::string arrivalEffect;

    // Values that status effects change. Cards and levels change the base value; an effect adds a
    // layer and removes it when it ends.
    Layered<int> type;  ///< may be changed by effects; `data.type` is the original type
    Layered<int> team;
    Layered<bool> isBot;  ///< the unit follows a road by itself
    Layered<double> damage, armor, magicArmor, speed;
    Layered<float> range;
    Layered<bool> isFlying, isInvisible;
    Layered<std::string> anim_stay, anim_run, anim_death, anim_melee, anim_dist;
    /// The topmost AI controls the unit and receives its orders. The orders of an AI that is
    /// covered by another one wait until it is on top again. After a change the figure stands,
    /// unless an order to walk continues.
    Layered<std::shared_ptr<AIManager>> unitAiManager;
    /// When this value changes, the figure changes at once. A dead unit keeps its last look.
    Layered<Look> look;
    Layered<bool> isPaused;  ///< stops the figure, even if another clip is started
    Layered<bool> isGrey;
    /// Removes the layers that `owner` has added to any of these values.
    void removeLayers(const void* owner);

    /// Only code that has just created the unit sets `hp` itself. Everything else calls
    /// `haveDemage` or `addHp`, which also update the health bars.
    double hp, maxHp, hpRegen;
    DamageType damageType;
    std::map<UnitType, double> damageBuf;
    float melee;
    int reloading, timeToAttack, coinsCount, lifeCount;
    bool isSpirit;
    std::vector<std::string> immunity;
    /// Name of the action with which the unit follows orders to move: `ActMoveTo` or `ActTpTo`.
    /// Equipment can change it.
    std::string moveCommand;

    /// Changes the unit's values permanently, but not its current health. The stats of the player's
    /// cards are added when the unit is created.
    void addStats(const Stats& stats);

    bool isDead = false;
    bool isInMeleBattle = false;
    /// True while the unit is stunned, so projectiles don't aim ahead of it. Set to false when any
    /// stun ends, even if another one continues.
    bool isFreeze = false;
    GameUnit* currentTarget = nullptr;

    /// Called once a tick: updates skills, status effects and AI.
    void doSome();
    /// Interrupts the unit with an order, a stun or a scene. Without `clear`, the state waits until
    /// the current one is over. Does nothing if the unit is dead or stunned.
    void addUrgentState(std::shared_ptr<StateFactory> state, bool clear = true);
    bool isStunned() const;

    // ---- skills and status effects

    void addSpells(std::span<const Record> entries);
    const std::vector<std::unique_ptr<Spell>>& spells() const { return spells_; }
    /// Calls a function of the skill. If it throws, the error is logged and the skill is disabled,
    /// so that the battle continues.
    template <class Hook>
    void call(Spell& spell, Hook hook) {
        if (!tryRun(hook)) switchOff(spell);
    }
    void addCast(std::string_view name, const CastData& data);
    bool isHaveCast(std::string_view name) const;
    void removeCast(std::string_view name);

    // ---- hits

    /// Returns a new random damage of the unit's attack.
    int getDemage();
    /// Hits `target`, then tells the unit's own skills and status effects about it.
    void setDamage(GameUnit& target, const Blow& blow = {});
    /// Called when the unit is hit.
    void haveDemage(Hit hit);
    void addHp(double amount, bool showHeart = true);
    /// Kills the unit: sends `MONSTER_DIE`, pays the coins and leaves a corpse.
    void death();
    void giveMoney();
    /// Removes the unit without `MONSTER_DIE`, coins or corpse.
    void deleteIt();
    /// Ends the unit's part in the battle. Its figure stays until `removeModel`.
    void remove();
    void removeModel();
    void freeFromTarget();

    // ---- position

    Vec2 position() const { return position_; }
    void setPosition(Vec2 place);
    /// Moves the unit by one step, or to `goal` if that is nearer.
    void doMoveTo(Vec2 goal);
    /// Returns the position after `ticks` ticks if the unit keeps walking.
    Vec2 getNextPosition(int ticks) const;
    /// Turns the unit to the right if `place` is right of it, otherwise to the left.
    void rotateTo(Vec2 place);
    void rotateUnit(int facing);
    int leftOrRight() const { return leftOrRight_; }
    Vec2 hartPoint() const { return mirrored(data.hartPoint); }
    Vec2 firePoint() const { return mirrored(data.firePoint); }
    /// Position for health bars and speech bubbles, above hats and helmets. It doesn't move with
    /// the animation.
    Vec2 overHead() const { return {hartPoint().x, position_.y + headTop_}; }
    void copyMansPosition(const GameUnit& other);

    Vec2 pointToStay;
    std::optional<Path> pointToGo;
    int currentPoint;
    int pointsLeft() const { return pointToGo ? pointToGo->size() - currentPoint : 0; }
    /// Offset from the middle of the road, so that the units of a wave don't walk in a single line.
    Vec2 randomPoint;

    // ---- display

    /// Placed at the unit's feet. Objects that are added to this group move with the unit.
    Ref<Group> model;
    /// A group in `model` that is mirrored when the unit faces left.
    Ref<Group> mcGuyContainer;
    /// Replaced when `look` changes. Objects that were attached to the old figure must then be
    /// attached again; see `figureChanged`.
    Ref<BoneSprite> mcGuy;
    Signal<> figureChanged;
    std::string currentAnim;

    /// Starts a clip, unless it is already playing. A clip that doesn't loop is followed by
    /// `anim_stay`. ANIM_RUN stands for the current `anim_run`; if `anim_run` changes while the
    /// unit walks, the figure changes to the new clip.
    void loadSkin(std::string_view clip);
    /// Repeats the current clip until the next `loadSkin`.
    void loopClip() { isClipLooping_ = true; }
    /// Makes clips shorter by leaving out frames at their end; a higher factor leaves out more
    /// frames. The playing speed of the clips stays the same. Factors are multiplied, so undo one
    /// by passing its inverse.
    void setAnimationSpeed(double factor) { animationSpeed_ *= factor; }
    bool isIdle() const { return currentAnim == anim_stay.get() || currentAnim == anim_run.get(); }
    /// Changes the unit's figure permanently. Effects add a layer to `look` instead.
    void setSkin(int type, const SkinVariants& variants) { look.setBase({type, variants}); }
    /// Creates another figure with the unit's look and size. The new figure doesn't play any clip
    /// yet.
    Ref<BoneSprite> createFigure(Group& parent, Random& clipRandom) const;

    /// Shows the health bar for a moment and, with `withCircle`, the range of a shooter. If the bar
    /// is already visible, this only updates it.
    void showHp(bool withCircle = false);
    void showCircle();
    void hideCircle();
    void setSelected(bool isSelected = true);
    void setUnSelected() { setSelected(false); }
    /// Shows a text in a small white bubble, unless the unit is already speaking. Skills
    /// and scripts call `ravel::sayText` instead.
    void sayText(std::string text);

    /// `showEffect` plays an effect once. `addEffect` repeats it until it is removed, and replaces
    /// an effect of the same name. `offset` is measured from the feet. Both functions return null
    /// if the unit is dead.
    Ref<Sprite> showEffect(std::string_view name, Vec2 offset, float scale = 1,
                           bool toBack = false);
    Ref<Sprite> addEffect(std::string_view name, Vec2 offset, bool toBack = false);
    Ref<Sprite> getEffect(std::string_view name) const;
    void removeEffect(std::string_view name);

private:
    struct Carried {
        std::string name;
        std::unique_ptr<Cast> cast;
        bool isStun = false;
        bool isDropped = false;
    };

    Vec2 mirrored(Vec2 offset) const {
        return position_ + Vec2{offset.x * static_cast<float>(leftOrRight_), offset.y};
    }
    /// Returns false if `work` has thrown an error. The error is logged, and the battle continues.
    template <class Work>
    bool tryRun(Work&& work) {
        bool hasFinished = false;
        battle.game.log.runSafely("timer", [&] {
            work();
            hasFinished = true;
        });
        return hasFinished;
    }
    void switchOff(const Spell& spell);
    Cast* findCast(std::string_view name) const;
    void dropCast(std::size_t index);
    template <class Hook>
    void forEachHook(Hook hook);
    void think();
    void addGain();
    void setHp(double amount);
    void reportHeroDeath();
    float stepLength() const;
    void turnIfMovingBackwards(float sideways);
    void onWillChanged();
    void onLookChanged();
    void updatePace();
    void onWalkChanged();
    /// Called after each frame of the figure; ends a clip that has played long enough.
    void eventSpriteStop();
    void playUnlessPaused();
    /// Adds the health bar. The figure itself is created when `look` is set.
    void loadGuy();
    void removeMarks();
    /// Releases the figure and AI of a unit that has been dead for a while. The figure is replaced
    /// by `GameEngine::remains`, which all such units share.
    void replaceFigureWithRemains();

    Vec2 position_;
    Vec2 heading_;
    int leftOrRight_ = 1;
    float movedBackwards_ = 0;  ///< distance that it has moved backwards without turning round
    float headTop_ = 0;         ///< height of the head above the feet
    Look shownLook_;
    std::string walkClip_;  ///< the last value of `anim_run`
    std::shared_ptr<AIManager> will_;
    std::vector<std::unique_ptr<Spell>> spells_;
    std::vector<Carried> casts_;
    // Ended skills and effects are kept, since their timers may still run and the AI may still be
    // casting a skill.
    std::vector<std::unique_ptr<Spell>> endedSpells_;
    std::vector<std::unique_ptr<Cast>> endedCasts_;
    bool isDying_ = false;

    bool isClipLooping_ = false;
    double animationSpeed_ = 1;
    Audio::Channel clipSound_ = Audio::NONE;
    Ref<Sprite> hpCounter_;
    Ref<Node> mcFireRange_;
    Ref<Group> bubble_;
    Handle hpCycle_;
    std::vector<Ref<Sprite>> effectsArray_;
};

}  // namespace ravel
