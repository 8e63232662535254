// Skills of creatures that explode.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// The rabbit bursts when it swings at an enemy, or when it is killed.
class RabitSuiside final : public DeathSkill {
public:
    // Without a damage in the record, damage_ stays empty and is handed to setDamage like that.
    RabitSuiside(GameUnit& man, const Record& entry)
        : DeathSkill(man), damage_(entry.maybe<double>("damage")) {}

    void changeAnim(std::string_view clip) override {
        if (clip == ANIM_ATTACK1) burst();
    }

private:
    void onKilled(const Hit& /*hit*/) override { burst(); }
    // Both the swing and the death lead here. The flag is set before any damage is dealt, so a
    // second call, even one that comes during the blast, returns at once.
    void burst() {
        if (hasBurst_) return;
        hasBurst_ = true;
        showPop(man.battle, man.position());
        bigBumCommand(man.battle, groundEnemies(man, 80),
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
        // The rabbit is removed a little later, because it may be in the middle of its own blow.
        man.battle.scope.after(ticks(0), [this] { man.deleteIt(); });
    }

    const std::optional<double> damage_;
    bool hasBurst_ = false;
};

/// The sheep counts down and then explodes, even if it is dead by then.
class SheepBangSpell final : public Spell {
public:
    SheepBangSpell(GameUnit& man, const Record& entry)
        : Spell(man), damage_(entry.get("damage", 0.0)), range_(entry.get("range", 80.F)) {
        // The time is at least 2, so at least one number is shown before the blast.
        man.battle.scope.start(countDown(*this, std::max(2, entry.get("time", 5))));
    }

    // Changes no damage and only watches for the deadly hit. The dynamite appears 90 ticks after
    // it, unless the sheep has exploded by then.
    double haveDamage(const Hit& hit) override {
        const bool isDeadly = man.hp <= hit.damage;
        if (isDeadly && !hasBurst_) man.battle.scope.after(ticks(90), [this] { showDynamite(); });
        return hit.damage;
    }

private:
    // Shows a number every 30 ticks, from count - 1 down to 1. With the default 5 these are 4, 3,
    // 2 and 1, and the blast comes after 120 ticks.
    static Task countDown(SheepBangSpell& sheep, int count) {
        GameUnit& man = sheep.man;
        const Vec2 head = man.data.hartPoint - Vec2{0, man.data.unitHeight + 10};
        for (int left = count - 1; left > 0; --left) {
            // Started without waiting for its end: a number lives for 90 ticks and the next one
            // comes after 30, so up to three are seen at once.
            man.battle.scope.start(showNumber(man.battle, man.position() + head, left));
            co_await ticks(30);
        }
        sheep.burst();
        man.deleteIt();
    }
    // Three steps of 30 ticks, each 20 higher: the number fades in, stays bright, then fades out.
    // In all it rises by 60.
    static Task showNumber(GameEngine& battle, Vec2 place, int number) {
        constexpr float RISE = 20;
        Localization& texts = battle.game.texts;
        const auto text = battle.scope.own(battle.mcEffectsContainer->addAt<Text>(
            place, std::to_string(number),
            texts.light(texts.getSize(20), Face::Title).colored(RED)));
        text->alpha = 0.1F;
        for (const float alpha : {1.F, 1.F, 0.1F}) {
            place.y -= RISE;
            co_await battle.scope.tween(text, ticks(30), {.y = place.y, .alpha = alpha});
        }
        text->removeSelf();
    }
    /// Shows the dynamite, which is all that is left of a dead sheep.
    void showDynamite() {
        // Several deadly hits may each have scheduled this call, so a second dynamite is prevented
        // here.
        if (hasBurst_ || dynamite_) return;
        const Vec2 beside{-8 * static_cast<float>(man.leftOrRight()), -5};
        dynamite_ = man.battle.effects.createAnimation(
            *man.battle.mcUnitsContainer, "anim/Dinamit", man.position() + beside,
            {.scale = 0.25F, .facing = man.leftOrRight()});
    }
    // Called once, at the end of the countdown and before deleteIt, because the blast still needs
    // the unit's place, team and facing. The flag keeps a dynamite that is still due from
    // appearing afterwards.
    void burst() {
        hasBurst_ = true;
        if (dynamite_) dynamite_->removeSelf();
        GameEngine& battle = man.battle;
        const Vec2 feet = man.position();
        battle.playSound("bang");
        battle.createEffect("effFMBang", feet,
                            {.scale = 1.5F, .facing = battle.visualRandom.sign()});
        createFlash(battle, feet);
        shaker(battle, {.dy = 10});
        createGroundDust(battle, feet, 1.5F);
        AddBlood(man).add(feet);
        battle.createEffect(
            "effGBSmoke", feet + Vec2{0, man.data.hartPoint.y},
            {.scale = 1 + static_cast<float>(battle.visualRandom.real()) / 2, .facing = -1});
        bigBumCommand(battle, {.centre = feet, .radius = range_, .team = man.team},
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }

    static constexpr Color RED = Color::hex(0xff3b30);

    const double damage_;
    const float range_;
    bool hasBurst_ = false;
    Ref<Sprite> dynamite_;
};

}  // namespace

void skills::addBursting(BattleKinds& kinds) {
    kinds.spells.add("RabitSuiside", makes<RabitSuiside>);
    kinds.spells.add("SheepBangSpell", makes<SheepBangSpell>);
}

}  // namespace ravel
