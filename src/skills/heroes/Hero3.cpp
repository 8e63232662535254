// Skills of Mirro: copies of himself, critical hits, hits that finish wounded enemies, and a storm
// of blows all over the field.
#include "battle/commands/AddBlood.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/UnitQueries.h"
#include "engine/ScreenGeometry.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Blink.h"
#include "skills/CritSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// Copies, finishing blows and a storm of leaps, each built from a record. The copy and finishing
// skills are passive: they wait in `changeAnim` or `setDamage` and roll their chance when called.
// The storm is an active skill that takes the hero out of the fight, lets a chain of timers strike
// one victim after another, and ends when `blink_` brings him back. `NINJA_HIT` links two of them:
// the storm appears with this clip, and the copy skill accepts it beside the melee swings.
constexpr std::string_view NINJA_HIT = "ninjaHit";

void showDust(const GameUnit& man) {
    man.battle.effects.createEffect(*man.battle.mcUnitsContainer, "effNinjaDust",
                                    man.position() + Vec2{0, 2});
}

/// Some of the hero's blows create a weaker, paler copy of him, which fights for a while. A copy
/// has all his skills.
class TwoFaceCopySpell final : public Spell {
public:
    // Below level 4 only the hero himself (generation 0) can make copies. From level 4 his copies
    // (generation 1) can do so, too, but theirs (generation 2) can't. A record without a level
    // counts as level 1.
    TwoFaceCopySpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          share_(entry.get<double>("hp")),
          time_(entry.get<int>("time")),
          lastGeneration_(entry.get("level", 1) < 4 ? 1 : 2) {}

    // The trigger is the start of a blow's clip, not a hit, so a blow that does no harm can create
    // a copy, too.
    void changeAnim(std::string_view clip) override {
        if (!isMeleeSwing(clip) && clip != NINJA_HIT) return;
        // The chance is rolled before the generation is checked, so the battle's random numbers
        // are used up even by a copy that can't have copies of its own.
        if (man.battle.random.chance(chance_) && generation_ < lastGeneration_) addCopy();
    }

private:
    void addCopy() const {
        const int generation = generation_ + 1;
        GameEngine& battle = man.battle;
        GameUnit& copy = *battle.createMan({.type = man.data.type,
                                            .team = man.team,
                                            .position = man.position() + Vec2{0, 2},
                                            .isCopy = true});
        // The copy has its own instance of this skill, which starts at generation 0. Without this
        // step each copy would count as the hero, and copies could multiply without end.
        for (const auto& spell : copy.spells()) {
            if (auto* own = dynamic_cast<TwoFaceCopySpell*>(spell.get()))
                own->generation_ = generation;
        }
        copy.rotateUnit(man.leftOrRight());
        // A first copy gets an alpha of 0.7, a copy of a copy 0.4.
        copy.mcGuyContainer->alpha = 1 - 0.3F * static_cast<float>(generation);
        // The shares are taken from the one who makes the copy, as he is now. With a share of 0.5,
        // a hero with 101 of 301 health points makes a copy with 50 of 150. A copy's copy gets a
        // share of a share.
        copy.damage.setBase(std::floor(man.damage * share_));
        copy.maxHp = std::floor(man.maxHp * share_);
        copy.hp = std::floor(man.hp * share_);
        copy.haveDemage({});  // costs one health point, so that the health bar is updated
        showDust(copy);
        // The timer belongs to the battle and not to the hero, so the copy leaves on time even if
        // he has died. A copy that was killed earlier is left alone.
        battle.scope.after(ticks(time_), [&copy] {
            if (copy.isDead) return;
            showDust(copy);
            copy.deleteIt();
        });
    }

    const double chance_, share_;
    const int time_, lastGeneration_;
    int generation_ = 0;  ///< 0 for the hero himself, 1 for his copies, 2 for theirs
};

/// Some of the hero's hits kill a badly wounded enemy at once.
class TwoFaceKillSpell final : public Spell {
public:
    TwoFaceKillSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          hpLevel_(entry.get<double>("hpLevel")) {}

    // The size of the hit plays no part. The roll comes first, and then the target must pass
    // `canFinish`.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (!man.battle.random.chance(chance_) || !canFinish(target)) return;
        GameEngine& battle = man.battle;
        // The skeleton is a separate figure in the battle's scope, not a part of the victim, so it
        // needs its own timer to disappear.
        const Ref<BoneSprite> skeleton = battle.scope.own(
            battle.effects.createAnim(*battle.mcUnitsContainer, "SkeletonBig",
                                      target.position() + Vec2{0, target.data.hartPoint.y}));
        battle.scope.after(ticks(skeleton->numFrames() - 2),
                           [skeleton] { skeleton->removeSelf(); });
        battle.playSound("2face_deathpunch");
        bloodFountain(target, {.step = 3, .scale = 1.5F});
        bangManHead(target);
    }

private:
    // The limit itself doesn't count as wounded enough: with `hpLevel_` 0.2 and 200 health points
    // at most, an enemy with 39 can be finished, one with 40 can't. Special types are never
    // finished, however weak they are.
    bool canFinish(const GameUnit& unit) const {
        return !unit.isDead && !unit.isFlying && !unit.isSpirit &&
               !man.battle.game.roster.isSpecial(unit.type) && unit.hp / unit.maxHp < hpLevel_;
    }

    const double chance_, hpLevel_;
};

/// The hero leaps from enemy to enemy, all over the field, and then returns to his place.
class TwoFaceBladeStormSpell final : public ActiveSkill {
public:
    // The damage of a blow is worked out once, when the skill is created. Later changes of the
    // hero's damage don't reach `damage_`.
    TwoFaceBladeStormSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.castAnim = "",
                       .attackTime = 4,
                       .restart = Restart::AtEnd,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true}),
          damage_(man.getDemage() * entry.get<double>("crit")),
          count_(entry.get<int>("count")) {}

    // This may be called at any time, because `comeBack` does nothing if the hero isn't away.
    void cancel() override {
        ActiveSkill::cancel();
        comeBack();
    }
    // During the storm the model is in the effects container. If the skill is removed then, the
    // model must go back among the units.
    void remove() override {
        ActiveSkill::remove();
        if (blink_.isAway()) man.battle.mcUnitsContainer->insert(man.model);
    }

private:
    std::vector<GameUnit*> victims() const {
        return findUnits(man.battle, groundEnemies(man, 2 * GW, 100));
    }
    // The storm needs at least three enemies to begin, but once begun it goes on until none is
    // left or all blows are struck.
    bool hasTarget() override { return victims().size() > 2; }
    void onStart() override {
        man.freeFromTarget();
        blink_.vanish();
    }
    // There is no fixed duration: the skill lasts until `comeBack` has run, so each way out of
    // `strike` must lead there.
    bool isOver() override { return !blink_.isAway(); }
    bool doAttack() override {
        man.battle.mcEffectsContainer->insert(man.model);
        strike(1);
        return true;
    }

    // Strikes one blow and sets the timers for the next. The victims are looked up anew each time,
    // so enemies who died or left are skipped, and the same enemy can be picked twice in a row.
    void strike(int number) {
        const std::vector<GameUnit*> left = victims();
        if (left.empty()) {
            blink_.showDust();
            return comeBack();
        }
        GameUnit& victim = *man.battle.random.pick(left);
        const int frames = blink_.appear(victim.hartPoint(), NINJA_HIT);
        // With a clip of 20 frames the blow lands at tick 10 and the next leap starts at tick 17.
        // After the last blow the dust rises at tick 14 and the hero returns at tick 17.
        const int end = frames - 3;
        pending.after(ticks(frames / 2),
                      [this, &victim] { blink_.hit(victim, damage_, /*paysTwice=*/true); });
        if (number < count_) {
            pending.after(ticks(end), [this, number] { strike(number + 1); });
        } else {
            pending.after(ticks(end - 3), [this] { blink_.showDust(); });
            pending.after(ticks(end), [this] { comeBack(); });
        }
    }
    void comeBack() {
        // Both the storm's own end and `cancel` come here, so a second call must change nothing.
        if (!blink_.isAway()) return;
        man.battle.mcUnitsContainer->insert(man.model);
        blink_.comeBack();
    }

    const double damage_;
    const int count_;
    Blink blink_{man};
};

}  // namespace

void skills::addHero3(BattleKinds& kinds) {
    kinds.spells.add("2FaceCopySpell", makes<TwoFaceCopySpell>);
    kinds.spells.add("2FaceCritSpell", makes<CritSkill>);
    kinds.spells.add("2FaceKillSpell", makes<TwoFaceKillSpell>);
    kinds.spells.add("2FaceBladeStormSpell", makes<TwoFaceBladeStormSpell>);
    // The skeleton appears in the middle of a hit, so its figure is named here to be loaded
    // beforehand.
    kinds.preloads["2FaceKillSpell"] = {.figures = {"SkeletonBig"}};
}

}  // namespace ravel
