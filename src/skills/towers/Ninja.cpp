// Skills of the ninjas: surprise attacks that cost heads, coins knocked out of enemies, and
// dodging.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Blink.h"
#include "skills/CritSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

constexpr int VANISHING = 4;  ///< ticks between the puff of dust and the first blow

/// Strikes beside the victim, `blows` times in a row, and then sends the ninja back. He returns
/// early if the victim is dead.
void strike(Blink& blink, Scope& steps, GameUnit& victim, int blows,
            const std::function<void(GameUnit& victim)>& hit) {
    if (victim.isDead) {
        blink.showDust();
        return blink.comeBack();
    }
    const int frames = blink.appear(victim.position() + Vec2{0, 5}, ANIM_CAST3);
    const int end = frames - 3;
    steps.after(ticks(frames / 2), [&victim, hit] { hit(victim); });
    if (blows > 1) {
        steps.after(ticks(end), [&blink, &steps, &victim, blows, hit] {
            strike(blink, steps, victim, blows - 1, hit);
        });
        return;
    }
    steps.after(ticks(end - 3), [&blink] { blink.showDust(); });
    steps.after(ticks(end), [&blink] { blink.comeBack(); });
}

/// When the ninja attacks an enemy whom his next blow would kill, he may vanish and behead this
/// enemy instead.
class NinjaFatalitySpell final : public Spell {
public:
    NinjaFatalitySpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get("chance", 1.0)),
          blood_(entry.get("blood", 5)),
          pending_(man.battle.scope) {}

    /// The ninja's normal blow goes on while he is away, because this skill isn't cast. If he
    /// starts to walk, he gives up the surprise attack.
    void changeAnim(std::string_view clip) override {
        const bool startsToWalk = clip == man.anim_run.get();
        if (startsToWalk && blink_.isAway()) {
            pending_.clear();
            return blink_.stayAway();
        }
        if (clip != ANIM_ATTACK1 || blink_.isAway() || !canBehead(man.currentTarget)) return;
        if (!man.battle.random.chance(chance_)) return;
        blink_.vanish();
        pending_.after(ticks(VANISHING), [this, &victim = *man.currentTarget] {
            strike(blink_, pending_, victim, 1, [this](GameUnit& unit) { behead(unit); });
        });
    }
    void cancel() override {
        pending_.clear();
        blink_.comeBack();
    }
    void remove() override { pending_.clear(); }

private:
    bool canBehead(const GameUnit* unit) {
        if (!unit || unit->isDead) return false;
        const bool wouldDie = unit->hp < man.getDemage();
        return wouldDie && !unit->isFlying && !unit->isSpirit &&
               !man.battle.game.roster.isSpecial(unit->type);
    }
    void behead(GameUnit& unit) const {
        bloodFountain(unit, {.count = blood_});
        const bool hasGivenCoins = unit.isDead;
        bangManHead(unit, {.isLong = true, .isPaid = hasGivenCoins});
    }

    const double chance_;
    const int blood_;
    Scope pending_;
    Blink blink_{man};
};

/// Some of the ninja's hits knock coins out of the enemy.
class NinjaMonetSpell final : public Spell {
public:
    NinjaMonetSpell(GameUnit& man, const Record& entry)
        : Spell(man), chance_(entry.get("chance", 0.1)), count_(entry.get("count", 1)) {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        GameEngine& battle = man.battle;
        if (!battle.random.chance(chance_)) return;
        const Vec2 feet = target.position();
        const Vec2 heart = feet + Vec2{0, target.data.hartPoint.y};
        battle.createEffect("effDrumSpark", heart,
                            {.rotation = battle.visualRandom.offset(1, 360)});
        battle.addMoney(count_);
        tossCoins(battle, heart, feet,
                  {.count = count_,
                   .spread = {100, 30},
                   .fall = 15,
                   .height = heart.y - feet.y + 100,
                   .isThrown = true});
        battle.playSound("ninja_coin");
    }

private:
    const double chance_;
    const int count_;
};

/// The unit sometimes dodges a hit, which then does no damage. Cards can give this skill to
/// warriors and heroes.
class DodgeAttackSpell final : public Spell {
public:
    DodgeAttackSpell(GameUnit& man, const Record& entry)
        : Spell(man), chance_(entry.get("chance", 0.2)), images_(man.battle.scope) {}

    double haveDamage(const Hit& hit) override {
        if (!man.battle.random.chance(chance_)) return hit.damage;
        for (const int delay : {0, 5, 10}) {
            images_.after(ticks(delay), [this] { showImage(); });
        }
        return 0;
    }
    void remove() override { images_.clear(); }

private:
    void showImage() {
        const Ref<BoneSprite> image =
            images_.own(man.createFigure(*man.mcGuyContainer, man.battle.visualRandom));
        image->toBack();
        image->setSequence(man.currentAnim);
        image->setFrame(man.mcGuy->frame());
        image->play();
        images_
            .tween(image, ticks(6), {.x = -15, .y = -10, .alpha = 0.3F},
                   {.runs = 2, .isPingPong = true})
            .then([image = image.get()] { image->removeSelf(); });
    }

    const double chance_;
    Scope images_;
};

/// The ninja appears beside a random enemy nearby and deals it two critical blows.
class NinjaAttackSpell final : public ActiveSkill {
public:
    NinjaAttackSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = "",
                       .attackTime = VANISHING,
                       .restart = Restart::AtEnd,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true}),
          crit_(entry.get("crit", 2.0)) {}

    void cancel() override {
        ActiveSkill::cancel();
        blink_.comeBack();
    }

private:
    bool hasTarget() override {
        return findUnit(man.battle, groundEnemies(man, RANGE, 100)) != nullptr;
    }
    /// The cast only begins when an enemy on the ground is near, but the victim may also be a
    /// flyer.
    void onStart() override {
        const std::vector<GameUnit*> units = findUnits(man.battle, {.centre = man.position(),
                                                                    .radius = RANGE,
                                                                    .team = man.team,
                                                                    .order = UnitOrder::Shuffled,
                                                                    .count = 100});
        victim_ = units.empty() ? nullptr : units.front();
        if (!victim_) return;
        man.freeFromTarget();
        blink_.vanish();
    }
    bool doAttack() override {
        if (victim_)
            strike(blink_, pending, *victim_, 2,
                   [this](GameUnit& unit) { blink_.hit(unit, man.getDemage() * crit_); });
        return true;
    }
    bool isOver() override { return !blink_.isAway(); }

    static constexpr float RANGE = 100;

    const double crit_;
    GameUnit* victim_ = nullptr;
    Blink blink_{man};
};

}  // namespace

void skills::addNinja(BattleKinds& kinds) {
    kinds.spells.add("NinjaFatalitySpell", makes<NinjaFatalitySpell>);
    kinds.spells.add("NinjaMonetSpell", makes<NinjaMonetSpell>);
    kinds.spells.add("DodgeAttackSpell", makes<DodgeAttackSpell>);
    kinds.spells.add("NinjaCritSpell", makes<CritSkill>);
    kinds.spells.add("NinjaAttackSpell", makes<NinjaAttackSpell>);
}

}  // namespace ravel
