// A creature on the battlefield: enemy, soldier, hero or pet; they differ only by data. The battle
// owns it until its own end. Death takes away the figure and not the object, so pointers to a unit
// stay good: before use, ask `isDead`.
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

/// Where a unit came from, for statistics.
struct InfoData {
    int wave = 0, num = 0, line = 1;
};

/// What of a hit differs from the dealer's usual one.
struct Blow {
    std::optional<double> damage{};
    std::optional<DamageType> damageType{};
    SubType subType = SubType::NONE;
};

/// An empty figure. An arena sees thousands fall, whose own figures would fill the memory.
struct Remains {
    explicit Remains(GameEngine& battle);

    Ref<Group> model;
    Ref<Group> mcGuyContainer;
    Ref<BoneSprite> mcGuy;
};

/// The figure of a unit type, in one of its variants.
struct Look {
    int type = 0;
    SkinVariants skinRandomArray{};

    bool operator==(const Look&) const = default;
};

class GameUnit {
public:
    /// Only `GameEngine::createMan` makes units, with these two.
    GameUnit(GameEngine& battle, const Spawn& spawn);
    void initMan(const Spawn& spawn);
    ~GameUnit();

    GameEngine& battle;
    const UnitDefinition& data;
    const UnitType unitType;
    const bool isCopy;
    InfoData infoData;
    Tower* parentTower = nullptr;

    /// Set when he is fielded, and not on copies of him. It ends with his fall.
    bool isHero = false;
    /// He has died or vanished while the battle is on; `HERO_DIE` follows.
    Signal<> heroFell;
    /// It was hit or healed, and lives.
    Signal<> hpChanged;

    // Companions; see CreateFriend.h.
    GameUnit* friendParent = nullptr;
    std::vector<GameUnit*> friendChildsArray;
    bool isRestartable = false;
    std::string arrivalEffect;

    // What effects change. Cards and levels raise the base; an effect adds a layer and removes it.
    Layered<int> type;  ///< what it counts as; `data.type` is what it was made as
    Layered<int> team;
    Layered<bool> isBot;  ///< it walks a road by itself
    Layered<double> damage, armor, magicArmor, speed;
    Layered<float> range;
    Layered<bool> isFlying, isInvisible;
    Layered<std::string> anim_stay, anim_run, anim_death, anim_melee, anim_dist;
    /// Orders are given to the one on top, and wait with it when another covers it. The figure
    /// stands when this changes, unless an order to walk goes on.
    Layered<std::shared_ptr<AIManager>> unitAiManager;
    /// The figure follows these at once. A corpse keeps the look that it died in.
    Layered<Look> look;
    Layered<bool> isPaused;  ///< its figure stands still, whichever clip it is given
    Layered<bool> isGrey;
    /// Takes back whatever that owner has changed of these.
    void removeLayers(const void* owner);

    double hp, maxHp, hpRegen;
    DamageType damageType;
    std::map<UnitType, double> damageBuf;
    float melee;
    int reloading, timeToAttack, coinsCount, lifeCount;
    bool isSpirit;
    std::vector<std::string> immunity;
    /// The name of the action by which it follows an order to move; equipment may change it.
    std::string moveCommand;

    /// For good; its health stays as it is. The setup's cards are in it from the start.
    void addStats(const Stats& stats);

    bool isDead = false;
    bool isInMeleBattle = false;
    /// Held by a stun: whoever aims at it must not expect it to walk on. The end of any stun ends
    /// this, even if it carries another.
    bool isFreeze = false;
    GameUnit* currentTarget = nullptr;

    /// Once a tick: spells, status effects, AI.
    void doSome();
    /// An order, or whatever else breaks in on it; without `clear` it waits its turn. One that is
    /// dead or stunned takes none.
    void addUrgentState(std::shared_ptr<StateFactory> state, bool clear = true);
    bool isStunned() const;

    // ---- spells and status effects

    void addSpells(std::span<const Record> entries);
    const std::vector<std::unique_ptr<Spell>>& spells() const { return spells_; }
    /// Runs one of the spell's hooks. One that throws is logged, and its spell does nothing from
    /// then on, so that a fault in one skill never stops a battle.
    template <class Hook>
    void call(Spell& spell, Hook hook) {
        if (!tryRun(hook)) switchOff(spell);
    }
    void addCast(std::string_view name, const CastData& data);
    bool isHaveCast(std::string_view name) const;
    void removeCast(std::string_view name);

    // ---- hits

    /// A fresh roll of its damage.
    int getDemage();
    /// Deals a hit, and lets its own spells and effects know.
    void setDamage(GameUnit& target, const Blow& blow = {});
    /// Takes a hit.
    void haveDemage(Hit hit);
    void addHp(double amount, bool showHeart = true);
    /// Dies properly: with the event, the coins and a corpse.
    void death();
    void giveMoney();
    /// Vanishes, without any of these.
    void deleteIt();
    /// Leaves the fight; the figure stays until `removeModel`.
    void remove();
    void removeModel();
    void freeFromTarget();

    // ---- place

    Vec2 position() const { return position_; }
    void setPosition(Vec2 place);
    /// One step of `speed`, or what is left of the way.
    void doMoveTo(Vec2 goal);
    /// Where it will be after that number of ticks if it keeps walking.
    Vec2 getNextPosition(int ticks) const;
    /// Faces right if `place` lies to its right, else left.
    void rotateTo(Vec2 place);
    void rotateUnit(int facing);
    int leftOrRight() const { return leftOrRight_; }
    Vec2 hartPoint() const { return mirrored(data.hartPoint); }
    Vec2 firePoint() const { return mirrored(data.firePoint); }
    /// Above whatever it wears there: for health bars and speech. It doesn't hop with the pose.
    Vec2 overHead() const { return {hartPoint().x, position_.y + headTop_}; }
    void copyMansPosition(const GameUnit& other);

    Vec2 pointToStay;
    std::optional<Path> pointToGo;
    int currentPoint;
    int pointsLeft() const { return pointToGo ? pointToGo->size() - currentPoint : 0; }
    /// How far beside the road it walks, so that a wave doesn't come in single file.
    Vec2 randomPoint;

    // ---- looks

    /// At its feet, in field units: what is put in it goes along with the unit.
    Ref<Group> model;
    /// The same, mirrored as it faces.
    Ref<Group> mcGuyContainer;
    /// A new look replaces it, and what was attached to it has to be put on again: `figureChanged`.
    Ref<BoneSprite> mcGuy;
    Signal<> figureChanged;
    std::string currentAnim;

    /// Switches to a clip, unless it is playing. Clips that don't loop end in `anim_stay`. ANIM_RUN
    /// means `anim_run`, and a unit that is walking follows when that changes: it goes on only in a
    /// walk of its own.
    void loadSkin(std::string_view clip);
    /// Lets the clip that is playing go round until the next `loadSkin`.
    void loopClip() { isClipLooping_ = true; }
    /// Clips keep their pace, since their length decides fights; the higher this is, the more
    /// frames are cut off their end. It multiplies, so take it back with the inverse.
    void setAnimationSpeed(double factor) { animationSpeed_ *= factor; }
    bool isIdle() const { return currentAnim == anim_stay.get() || currentAnim == anim_run.get(); }
    /// Gives it the figure of that unit type for good; an effect adds a layer to `look` instead.
    void setSkin(int type, const SkinVariants& variants) { look.setBase({type, variants}); }
    /// A figure that looks as it does and is as large, without a clip and not playing.
    Ref<BoneSprite> createFigure(Group& parent, Random& clips) const;

    /// Shows the health bar for a moment, and with it the range of a shooter if asked. While the
    /// bar shows, a further call only updates it.
    void showHp(bool withCircle = false);
    void showCircle();
    void hideCircle();
    void setSelected(bool isSelected = true);
    void setUnSelected() { setSelected(false); }
    /// A line in a small white bubble, unless it is speaking already. Only skills that no unit has
    /// yet use it; scripts call `ravel::sayText`.
    void sayText(std::string text);

    /// An effect that plays once, or one that goes round until it is removed, at an offset from the
    /// feet. Null on a dead unit. A loop replaces one of the same name.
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
    /// Whether it has come to its end. If it throws, that is logged, and the battle goes on.
    template <class Work>
    bool tryRun(Work&& work) {
        bool hasFinished = false;
        battle.game.log.guard("timer", [&] {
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
    /// After every step of the figure: ends a clip in time.
    void eventSpriteStop();
    void playUnlessPaused();
    /// Adds the health bar; the figure itself comes with `look`.
    void loadGuy();
    void removeMarks();
    /// Gives up its figure and its will, for `GameEngine::remains`.
    void replaceFigureWithRemains();

    Vec2 position_;
    Vec2 heading_;
    int leftOrRight_ = 1;
    float movedBackwards_ = 0;  ///< how far it has gone without turning round
    float headTop_ = 0;         ///< from its feet
    Look shownLook_;
    std::string walkClip_;  ///< the clip that `anim_run` named last
    std::shared_ptr<AIManager> will_;
    std::vector<std::unique_ptr<Spell>> spells_;
    std::vector<Carried> casts_;
    // Their timers may still run, and the AI may be casting one.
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
