// Skills of spiders, which multiply and burst.
#include "battle/commands/Impacts.h"
#include "battle/commands/Summons.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundManager.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// Serves both as the default young of the egg skill and as the unit in its preload entry, so the
// two can't drift apart.
constexpr int SMALL_SPIDER = 81;

/// The spider bites once and disappears.
class DeathHitSpell final : public Spell {
public:
    DeathHitSpell(GameUnit& man, const Record& entry) : Spell(man) {
        entry.ignore("damage");  // the bite does the spider's normal damage
    }

    // The spider's end is timed by its attack clip and not by the hit: other clips leave it alone.
    void changeAnim(std::string_view clip) override {
        if (clip != ANIM_ATTACK1) return;
        GameEngine& battle = man.battle;
        battle.game.sounds.tPlaySound(battle.scope, popSound(battle), 15);
        // The delay in ticks is three less than the number of frames, so 20 frames give 17 ticks.
        battle.scope.after(ticks(man.mcGuy->numFrames() - 3), [this] { man.deleteIt(); });
    }
};

class SpiderEggSpell final : public ActiveSkill {
public:
    SpiderEggSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = entry.get<int>("reloading"),
                       .attackTime = 10,
                       .cancel = Cancel::Nothing}),
          count_(entry.get("count", 3)),
          type_(entry.get("type", SMALL_SPIDER)) {}

private:
    bool doAttack() override {
        // The task runs on in the battle's scope while the attack already counts as done.
        man.battle.scope.start(breed(man, count_, type_));
        return true;
    }
    // Static, with its own copies of `count` and `type`, so it doesn't read the spell after a
    // pause. It does read `mother` until the last young spider is summoned.
    static Task breed(const GameUnit& mother, int count, int type) {
        GameEngine& battle = mother.battle;
        // Taken before the first pause: egg and young stay where the mother stood, even if she
        // walks on.
        const Vec2 place = mother.position() - Vec2{0, 2};
        const auto egg = battle.scope.own(
            battle.effects.createAnim(*battle.mcUnitsContainer, "EggSpider", place));
        egg->pause();
        // The egg lies still for 60 ticks, and the young come 38 ticks into its clip, so 98 ticks
        // after it was laid.
        co_await ticks(60);
        egg->play();
        co_await ticks(38);
        for (int i = 0; i < count; ++i) {
            const Vec2 beside = battle.random.scatter(10) - Vec2{0, 10};
            summonWalker(mother, {.type = type, .position = place + beside});
        }
        battle.playSound("sndBrutalDeath");
        co_await clipEnd(egg);
        egg->removeSelf();
    }

    const int count_, type_;
};

/// Infects everybody whom the spider bites. When an infected unit is killed, young spiders hatch
/// from it.
class ParasiteSpell final : public Spell {
public:
    ParasiteSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          brood_{.time = entry.maybe<int>("time"),
                 .perDamage = entry.maybe<double>("perDamage"),
                 .count = entry.maybe<double>("count"),
                 .type = entry.maybe<int>("type"),
                 .giver = &man} {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        // The constructor leaves the team out. It is read at each bite, so a spider that has
        // changed sides passes on its present team.
        brood_.team = man.team;
        target.addCast("Parasite", brood_);
    }

private:
    CastData brood_;
};

class SpiderDeathSpell final : public DeathSkill {
public:
    SpiderDeathSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), count_(entry.get("count", 3)), type_(entry.get("type", 41)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        // The delays aren't staggered: with a count of 3, all three hatch 5 ticks after the death.
        // A count of 0 hatches nothing.
        for (int i = 0; i < count_; ++i) man.battle.scope.after(ticks(5), [this] { hatch(); });
    }
    void hatch() const {
        GameEngine& battle = man.battle;
        const Vec2 place = man.position() + battle.random.scatter(10);
        GameUnit* young = summonWalker(man, {.type = type_, .position = place});
        // Without a new unit there is neither blood nor sound.
        if (!young) return;
        // Replaces the whole record and keeps only the wave; the other fields go back to their
        // defaults.
        young->infoData = {.wave = young->infoData.wave};
        for (const int side : {-1, 1}) {
            // Sizes draw on `visualRandom`, places on `random`, so that a change to the looks
            // doesn't shift the draws that place units. A draw of 0.4 gives a scale of 0.7.
            const float scale = 0.5F + static_cast<float>(battle.visualRandom.real()) / 2;
            battle.createEffect("effGBlood", place + Vec2{0, young->data.hartPoint.y},
                                {.scale = scale, .facing = side});
        }
        battle.playSound("sndBrutalDeath");
    }

    const int count_, type_;
};

/// The dying spider bursts and hurts friend and foe. If this kills other spiders, they may burst,
/// too.
class BangHitSpell final : public DeathSkill {
public:
    // The damage is worked out once, when the skill is created, and not at the moment of death.
    BangHitSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), damage_(damageOf(entry, man)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        popBlast(man.battle, man.position());
        bigBumCommand(man.battle,
                      {.centre = man.position(), .radius = 60, .team = UnitQuery::EVERYBODY},
                      [this](GameUnit& unit) {
                          // The query takes in both sides and so may find the dying spider itself,
                          // which must not be hurt again by its own blast.
                          if (&unit != &man) man.setDamage(unit, {.damage = damage_});
                      });
    }

    const double damage_;
};

}  // namespace

void skills::addSpiders(BattleKinds& kinds) {
    kinds.spells.add("DeathHitSpell", makes<DeathHitSpell>);
    kinds.spells.add("SpiderEggSpell", makes<SpiderEggSpell>);
    kinds.spells.add("ParasiteSpell", makes<ParasiteSpell>);
    kinds.spells.add("SpiderDeathSpell", makes<SpiderDeathSpell>);
    kinds.spells.add("BangHitSpell", makes<BangHitSpell>);
    // Covers the default young only; a record that sets another `type` gets no preload for it from
    // here.
    kinds.preloads["SpiderEggSpell"] = {.figures = {"EggSpider"}, .units = {SMALL_SPIDER}};
}

}  // namespace ravel
