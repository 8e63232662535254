// Skills of the forest's enemies: they hide, block arrows, call others, tear off heads, change
// their shape, and throw boulders.
#include "battle/ai/Actions.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/Summons.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"
#include "skills/enemies/AllySkill.h"
#include "skills/enemies/Strikes.h"

namespace ravel {
namespace {

/// Shooters can't see the unit while it walks.
class InvisibleMoveSpell final : public Spell {
public:
    InvisibleMoveSpell(GameUnit& man, const Record& /*entry*/) : Spell(man) {}

    // Any clip other than the run clip shows the unit again, so it can be seen as soon as it stops
    // to strike.
    void changeAnim(std::string_view clip) override { hide(clip == ANIM_RUN); }
    // Gives back full alpha and a white tint too. Without this, a unit that loses the skill while
    // it walks would stay half transparent.
    void remove() override { hide(false); }

private:
    /// Without a tint, a half transparent unit can't be told from the forest's ground.
    static constexpr Color GHOSTLY = Color::hex(0x7fd4ff);

    void hide(bool isHidden) {
        // The flag is stored under `this` as its key, while alpha and tint are plain values that
        // every call here overwrites.
        man.isInvisible.set(this, isHidden);
        man.mcGuyContainer->alpha = isHidden ? 0.5F : 1;
        man.mcGuyContainer->tint = isHidden ? GHOSTLY : WHITE;
    }
};

// The armour is a percentage that counts against arrows alone. With armor 40, an arrow of 50 does
// 50 * (1 - 0.4) = 30 damage; with the default of 100 it does none. Hits of other subtypes pass
// unchanged. The result isn't clamped, so the entry has to keep within 0 and 100.
class ArrowBlockSpell final : public Spell {
public:
    ArrowBlockSpell(GameUnit& man, const Record& entry)
        : Spell(man), armor_(entry.get("armor", 100.0)) {}

    double haveDamage(const Hit& hit) override {
        return hit.subType == SubType::ARROW ? hit.damage * (1 - armor_ / 100) : hit.damage;
    }

private:
    const double armor_;
};

// Only fills in the settings of AllySkill, which does the work. By default the cast lasts 150 and
// gives 100 magic armour. It is open to allies of other kinds, and `minAllies` is raised to 2.
class AntimageSpell final : public AllySkill {
public:
    AntimageSpell(GameUnit& man, const Record& entry)
        : AllySkill(man, entry,
                    {.cast = "AddMagicArmor",
                     .data = {.time = entry.get("time", 150),
                              .magicArmor = entry.get("magicArmor", 100.0)},
                     .isForOwnKindOnly = false,
                     .minAllies = 2}) {}
};

/// The mage strikes an enemy nearby with lightning. His normal blows show lightning, too, but that
/// lightning does no damage.
class WolfMageAttackSpell final : public ActiveSkill {
public:
    WolfMageAttackSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 240,
                       .castAnim = std::string(ANIM_ATTACK2),
                       .attackTime = DELAY,
                       .cancel = Cancel::Nothing}),
          range_(entry.get("range", 200.F)) {}

    // `feet` is worked out when the blow begins, not when the lightning appears, so the flash
    // falls where the blow was aimed even if the mage has turned since. The callback keeps a plain
    // `this`, so the skill has to exist until it runs.
    void changeAnim(std::string_view clip) override {
        if (clip != ANIM_ATTACK1) return;
        man.battle.scope.after(ticks(DELAY),
                               [this, feet = meleePoint(man)] { showLightning(feet); });
    }

private:
    // Serves both the cast and the normal blows, so lightning appears 17 ticks after the start of
    // either clip.
    static constexpr int DELAY = 17;

    // The choice is random, so the enemy is kept in `enemy_` for doAttack(). Searching again there
    // could strike somebody else.
    bool hasTarget() override {
        enemy_ = randomEnemy(man, range_);
        return enemy_ != nullptr;
    }
    bool doAttack() override {
        // The enemy may die in the 17 ticks between choice and strike. The cast then ends like a
        // successful one, but without lightning or damage.
        if (enemy_->isDead) return true;
        showLightning(enemy_->position());
        man.setDamage(*enemy_);
        return true;
    }
    // The effect is placed 100 above the feet and turned by 180, so it reaches down to the given
    // point. It is shared by the real strike and the harmless flash of normal blows, so a change
    // here shows in both.
    void showLightning(Vec2 feet) const {
        man.battle.createEffect("effLightF", feet - Vec2{0, 100}, {.rotation = 180});
    }

    const float range_;
    GameUnit* enemy_ = nullptr;
};

/// Other units join the mage, a little ahead of him on his road.
class SummonUnitsSpell final : public ActiveSkill {
public:
    SummonUnitsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 240, .attackTime = 20, .cancel = Cancel::Nothing}),
          count_(entry.get("count", 3)),
          type_(entry.get("type", 41)) {}

private:
    // Near the end of the road nobody is called: with 11 points left the mage still summons, with
    // 10 he doesn't.
    bool hasTarget() override { return man.pointsLeft() > 10; }
    bool doAttack() override {
        // With the default count of 3, the units come 30, 60 and 90 ticks after the cast. Each
        // call of summon() reads the mage's place on the road at its own time, so the later ones
        // appear further along if he has walked on.
        for (int i = 1; i <= count_; ++i)
            man.battle.scope.after(ticks(30 * i), [this] { summon(); });
        return true;
    }
    void summon() {
        GameEngine& battle = man.battle;
        const int ahead = man.currentPoint + 4;
        // If four points ahead would lie beyond the road, the mage's own point is used. On a road
        // of 20 points, a mage at 15 summons at 19, but a mage at 17 would need 21 and so summons
        // at 17.
        const int point = ahead > man.pointToGo->size() ? man.currentPoint : ahead;
        // The scatter keeps the units from standing on one spot. It comes from `battle.random`
        // because the place matters to the fight; `visualRandom` is used in this code for mere
        // looks.
        const Vec2 place = man.pointToGo->point(point) + battle.random.scatter(30);
        battle.createEffect(TELEPORT_EFFECT, place - Vec2{0, 30}, {.scale = 0.8F});
        battle.playSound("sndTp");
        summonWalker(man, {.type = type_, .position = place});
    }

    const int count_, type_;
};

/// Tears off the head of an enemy right in front of the unit.
class WolfWereSpell final : public ActiveSkill {
public:
    WolfWereSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 150,
                       .attackTime = 18,
                       .firstCount = FirstCount::Reloaded,
                       .cancel = Cancel::Restarts,
                       .isStubborn = true}) {}

private:
    bool hasTarget() override { return findInReach(man) != nullptr; }
    bool doAttack() override {
        // The search is repeated because 18 ticks have passed since hasTarget(). The victim can be
        // a different enemy from the one that started the attack, and if nobody is in reach any
        // more, the attack ends without effect.
        if (GameUnit* victim = findInReach(man)) bangManHead(*victim, {.isLong = true});
        return true;
    }
};

/// Base class of skills with which a unit comes out of the ground. The unit is invisible until
/// then, even if it strikes first.
class Risen : public Spell {
public:
    /// If something keeps the unit from rising, for instance a stun, it still becomes visible after
    /// a moment.
    void update() override {
        constexpr int LONGEST_WAIT = 5;
        // Counts idle updates in a row; a single busy one starts again from 0. Idle, idle, busy,
        // idle gives 1, 2, 0, 1, and the unit is shown when the count reaches 5. `hasRisen_` stays
        // untouched, so a unit shown this way can still play its rising clip later.
        idleTime_ = man.isIdle() ? idleTime_ + 1 : 0;
        if (idleTime_ == LONGEST_WAIT) man.model->isVisible = true;
    }
    // Asks to be executed until execute() has run for the first time. Nothing resets `hasRisen_`,
    // so a unit rises only once.
    bool isSelect() override { return !hasRisen_; }
    bool execute() override {
        // The first call starts the clip, and the later ones only ask whether it is over. The clip
        // is loaded before the unit is made visible; the other way round, the unit could be seen
        // in its former pose. `isClipOver_` is empty until this block has run, so it mustn't be
        // called earlier.
        if (!hasRisen_) {
            hasRisen_ = true;
            man.loadSkin(clip_);
            isClipOver_ = ActWaitEndAnimation(man);
            man.model->isVisible = true;
            onRise();
        }
        return isClipOver_();
    }
    /// A unit that is killed before it has risen becomes visible for its fall.
    void remove() override { man.model->isVisible = true; }

protected:
    // Hides the unit at once, so derived classes needn't. From then on one of execute(), update()
    // or remove() has to show it again; a new way to skip rising needs the same care.
    explicit Risen(GameUnit& man, std::string clip = "up") : Spell(man), clip_(std::move(clip)) {
        man.model->isVisible = false;
    }

    // Called once, from the first execute(), when the clip is loaded and the unit is already
    // visible.
    virtual void onRise() {}

private:
    const std::string clip_;
    int idleTime_ = 0;
    bool hasRisen_ = false;
    Action isClipOver_;
};

// Rises with a clip chosen by the entry, and can show an effect some ticks after the start of that
// clip.
class UpAnimationSpell final : public Risen {
public:
    UpAnimationSpell(GameUnit& man, const Record& entry)
        : Risen(man, entry.get<std::string>("move", "up")),
          time_(entry.get("time", 0)),
          effect_(entry.get<std::string>("effect", "")) {}

private:
    void onRise() override {
        // The effect is optional: an entry without one gives an empty name, and no timer is
        // started.
        if (effect_.empty()) return;
        man.battle.scope.after(ticks(time_), [this] {
            // The position is read when the timer fires, not when the unit begins to rise. Only
            // the height of the heart point is used, so the effect stays centred above the feet.
            man.battle.createEffect(effect_, man.position() + Vec2{0, man.data.hartPoint.y});
        });
    }

    const int time_;
    const std::string effect_;
};

/// When the werewolf is killed, the beast inside it takes its place.
class WerewolfSpell final : public DeathSkill {
public:
    WerewolfSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), type_(entry.get("type", 41)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        // The order matters: the beast is made from `man` after 1 tick, and the body is deleted
        // after 3. If the body went first, summonWalker() would work from a unit that has already
        // been deleted.
        man.battle.scope.after(ticks(1), [this] { summonWalker(man, {.type = type_}); });
        man.battle.scope.after(ticks(3), [this] { man.deleteIt(); });
    }

    const int type_;
};

/// Throws a boulder that crushes everybody under it, friends too.
class StoneDropSpell final : public ActiveSkill {
public:
    StoneDropSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = entry.get<int>("reloading"),
                       .attackTime = 30,
                       .cancel = Cancel::Nothing}),
          damage_(entry.get("damage", 9999.0)) {
        entry.ignore("range");  // the boulder flies as far as the unit's shots
    }

private:
    // The enemy found here is used twice more: onStart() turns the unit towards it, and doAttack()
    // aims at it. Both rely on `enemy_` being set, so they may run only after this has returned
    // true.
    bool hasTarget() override {
        enemy_ =
            findUnit(man.battle, {.centre = man.position(), .radius = man.range, .team = man.team});
        return enemy_ != nullptr;
    }
    // The turn comes before the throw because doAttack() uses leftOrRight() for the facing and the
    // spin of the boulder.
    void onStart() override { man.rotateTo(enemy_->position()); }

    bool doAttack() override {
        GameEngine& battle = man.battle;
        const Ref<Sprite> stone =
            battle.effects.createAnimation(*battle.mcEffectsContainer, "arrows/Stone",
                                           man.firePoint(), {.facing = man.leftOrRight()});
        // The turn is 180 plus a random part, so even the smallest one is more than half a turn.
        // Multiplying by the side makes the boulder spin the other way when the unit faces left.
        const float turn = 180 + battle.visualRandom.offset(1, 360);
        battle.scope.tween(stone, ticks(38),
                           {.rotation = turn * static_cast<float>(man.leftOrRight())});
        // The boulder is aimed at where the enemy is expected next, not at where it stands. That
        // place is fixed at the throw, so an enemy that turns or stops can escape. The spin takes
        // 38 ticks and so is done just before the flight of 40.
        upDownMove(battle.scope, stone, enemy_->getNextPosition(1), 40,
                   {.isScale = true, .scale = 1, .coef = 0.005F})
            .then([this, stone] {
                // The sprite has left the screen here, but the captured reference keeps the object
                // alive, so its position can still be read for the landing.
                stone->removeSelf();
                land(stone->position());
            });
        return true;
    }
    // Nobody is singled out here: whoever is within 30 of the landing place is hit, even if the
    // enemy that was aimed at has gone. Flying units and spirits are left out.
    void land(Vec2 place) {
        GameEngine& battle = man.battle;
        const UnitQuery below{.centre = place,
                              .radius = 30,
                              .team = UnitQuery::EVERYBODY,
                              .count = 100,
                              .noFlying = true,
                              .noSpirits = true};
        bigBumCommand(battle, below, [this](GameUnit& unit) {
            man.setDamage(unit, {.damage = damage_});
            // Damage comes first, because only units that it kills are crushed. A unit with enough
            // health or armour survives and keeps its body.
            if (unit.isDead) crush(unit);
        });
        bombBlast(battle, place);
        battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", place,
                                    {.facing = battle.visualRandom.sign()});
        battle.effects.createEffect(*battle.mcUnitsContainer, "casts/StoneFall", place,
                                    {.facing = battle.visualRandom.sign()});
    }
    // All the blood has to be made before deleteIt(), since it takes its position and its battle
    // from the unit. Callers mustn't use the unit afterwards.
    static void crush(GameUnit& unit) {
        const AddBlood blood(unit);
        blood.newTop(unit.position() - Vec2{0, 2}, {.scale = 1.5F, .withStain = true});
        for (const int side : {-1, 1}) {
            blood.newR(
                unit.position(), side, unit.battle.visualRandom.offset(1, 20),
                {.withStain = true, .width = 1.5F, .parent = unit.battle.mcUnitsContainer.get()});
        }
        unit.deleteIt();
    }

    const double damage_;
    GameUnit* enemy_ = nullptr;
};

/// The orc's club explodes with every blow, and the orc himself when he is killed.
class OrkBomberSpell final : public DeathSkill {
public:
    OrkBomberSpell(GameUnit& man, const Record& /*entry*/) : DeathSkill(man) {}

    void changeAnim(std::string_view clip) override {
        if (clip != ANIM_ATTACK1) return;
        // The place is fixed when the blow begins, so the explosion comes 22 ticks later at that
        // spot, even if the orc has moved or turned.
        man.battle.scope.after(ticks(22), [this, place = meleePoint(man)] { splash(place); });
    }

private:
    // Used for the club and for the orc's own death, so a change of the radius of 80 alters both.
    // No damage is given, so setDamage() uses the unit's normal one. Only enemies are hit, unlike
    // with the boulder of StoneDropSpell.
    void splash(Vec2 place) {
        const UnitQuery near{.centre = place, .radius = 80, .team = man.team, .count = 100};
        bigBumCommand(man.battle, near, [this](GameUnit& unit) { man.setDamage(unit); });
        createGroundDust(man.battle, place);
        shaker(man.battle);
    }
    void onKilled(const Hit& /*hit*/) override {
        GameEngine& battle = man.battle;
        const Vec2 feet = man.position();
        splash(feet);
        for (const int side : {-1, 1}) {
            const float scale = 0.5F + static_cast<float>(battle.visualRandom.real()) / 2;
            battle.createEffect("effGBlood", feet + Vec2{0, man.data.hartPoint.y},
                                {.scale = scale, .facing = side});
        }
        // Multiplies the height that `.scale` has set, so that no two blasts look quite alike. If
        // real() gives 0.4, the factor is 0.75 + 0.2 = 0.95, and the height goes from 0.6 to 0.57.
        battle
            .createEffect("effFMBang", feet, {.scale = 0.6F, .facing = battle.visualRandom.sign()})
            ->yScale *= 0.75F + static_cast<float>(battle.visualRandom.real()) / 2;
        battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", feet);
    }
};

/// The unit's blows poison all enemies in front of it.
class PoisonSplashSpell final : public Spell {
public:
    PoisonSplashSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          perDamage_(entry.find("perDamage") ? entry.get<double>("perDamage") : man.getDemage()),
          time_(entry.get("time", 150)) {}

    void changeAnim(std::string_view clip) override {
        if (clip == ANIM_ATTACK1) man.battle.scope.after(ticks(15), [this] { splash(); });
    }

private:
    // The point in front is worked out here, 15 ticks after the blow began, so it follows a unit
    // that has turned meanwhile. The blow itself does its damage elsewhere; this only adds the
    // poison.
    void splash() const {
        const UnitQuery inFront{.centre = meleePoint(man), .radius = 40, .team = man.team};
        for (GameUnit* unit : findUnits(man.battle, inFront))
            unit->addCast("Poison", {.time = time_, .perDamage = perDamage_});
    }

    const double perDamage_;
    const int time_;
};

/// Everybody whom the zombie has hit rises as a zombie after death.
class ZombieSpell final : public Risen {
public:
    // Uses the default rising clip of Risen. "time" and "perDamage" have no fallback, so each
    // entry has to give them.
    ZombieSpell(GameUnit& man, const Record& entry)
        : Risen(man), time_(entry.get<int>("time")), perDamage_(entry.get<double>("perDamage")) {}

    // Marks the target with a cast at every hit instead of waiting for its death. The zombie's
    // team goes along in the cast, because the target itself belongs to the other side.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        target.addCast("Zombie", {.time = time_, .perDamage = perDamage_, .team = man.team});
    }

private:
    const int time_;
    const double perDamage_;
};

}  // namespace

// The strings are the names under which the skills are looked up, so a class can be renamed
// freely, but a changed string has to be changed in the data too.
void skills::addForest(BattleKinds& kinds) {
    kinds.spells.add("InvisibleMoveSpell", makes<InvisibleMoveSpell>);
    kinds.spells.add("ArrowBlockSpell", makes<ArrowBlockSpell>);
    kinds.spells.add("AntimageSpell", makes<AntimageSpell>);
    kinds.spells.add("WolfMageAttackSpell", makes<WolfMageAttackSpell>);
    kinds.spells.add("SummonUnitsSpell", makes<SummonUnitsSpell>);
    kinds.spells.add("WolfWereSpell", makes<WolfWereSpell>);
    kinds.spells.add("UpAnimationSpell", makes<UpAnimationSpell>);
    kinds.spells.add("WerewolfSpell", makes<WerewolfSpell>);
    kinds.spells.add("StoneDropSpell", makes<StoneDropSpell>);
    kinds.spells.add("OrkBomberSpell", makes<OrkBomberSpell>);
    kinds.spells.add("PoisonSplashSpell", makes<PoisonSplashSpell>);
    kinds.spells.add("ZombieSpell", makes<ZombieSpell>);
    // ZombieSpell doesn't name any unit itself, so this link to unit 58 exists only here and has
    // to be kept up by hand.
    kinds.preloads["ZombieSpell"] = {.units = {58}};
}

}  // namespace ravel
