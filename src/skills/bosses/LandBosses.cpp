// Skills of the walking tree, the sea captain and the big devil.
#include "battle/ai/Actions.h"
#include "battle/ai/AttackCommands.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/Summons.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/SayText.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundManager.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// From time to time, and after each blow, the tree stops to speak, laugh or rustle. The ground
/// shakes under its steps.
class TrentAnimationSpell final : public Spell {
public:
    // `steps_` is a scope of its own within the battle's, so that clearing it stops the steps and
    // nothing else.
    TrentAnimationSpell(GameUnit& man, const Record& entry)
        : Spell(man), reloading_(entry.get("reloading", 120)), steps_(man.battle.scope) {}

    void update() override {
        // Compares with `==`, so the wish to stop comes once per count. The counter then runs on
        // until `execute` resets it, which also happens after a blow; the pause is counted from
        // the last stop.
        if (++counter_ == reloading_) wantsToStop_ = true;
    }
    void changeAnim(std::string_view clip) override {
        // Cleared at each change of clip, or the steps would go on while the tree stands, and a
        // second run clip would double them.
        steps_.clear();
        if (clip == ANIM_ATTACK1) wantsToStop_ = true;
        if (clip == ANIM_RUN) steps_.every(ticks(50), [this] { step(); });
    }
    void remove() override { steps_.clear(); }

    bool isSelect() override { return wantsToStop_; }
    // The first call starts the show and the later ones only ask whether its clip is over. `show`
    // has to come before `ActWaitEndAnimation`, which is to wait for the clip that `show` loads.
    bool execute() override {
        if (wantsToStop_) {
            wantsToStop_ = false;
            counter_ = 0;
            show();
            isClipOver_ = ActWaitEndAnimation(man);
        }
        return isClipOver_();
    }

private:
    void step() const {
        shaker(man.battle);
        man.battle.playSound("minotaur_land");
    }
    void show() {
        GameEngine& battle = man.battle;
        // The second chance applies only to the remaining 70 percent, so he speaks in 30 percent
        // of the cases and rustles or laughs in 35 percent each.
        if (battle.random.chance(0.3)) {
            sayText(battle, man, battle.game.texts.getText("trent_say_my_treasure"));
            man.loadSkin("say");
        } else if (battle.random.chance(0.5)) {
            battle.playSound("trent_leaf");
            man.loadSkin(ANIM_WAIT);
        } else {
            battle.playSound("orc_boss_laugh");
            man.loadSkin("lol");
        }
    }

    const int reloading_;
    Scope steps_;
    int counter_ = 0;
    bool wantsToStop_ = false;
    Action isClipOver_;
};

// A blow that fells its target sprays blood three times and throws the body off in the direction
// the tree faces.
class TrentLegHitSpell final : public Spell {
public:
    TrentLegHitSpell(GameUnit& man, const Record& /*entry*/) : Spell(man) {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        // A target that still stands is left alone, and so is one whose model has been removed, as
        // there is no figure left to throw.
        if (!isFelled(target) || target.model->isRemoved()) return;
        Random& random = man.battle.visualRandom;
        for (int i = 0; i < 3; ++i) {
            const float rotation = random.offset(-30, 10);
            const float scale = 0.5F + static_cast<float>(random.real()) / 2;
            AddBlood(target).newR(man.firePoint(), man.leftOrRight(), rotation,
                                  {.scale = scale, .withStain = true});
        }
        bangManUpDown(target,
                      {.direction = man.leftOrRight(), .time = 10, .distance = 250, .rotation = 0});
    }
};

/// Base class: the boss marks his target and aims for a while, so that the player can see who the
/// target is.
class MarkingSkill : public ActiveSkill {
public:
    // The mark has to go on each way out of the aiming: here, in `remove`, and in the `doAttack`
    // of the derived classes, which must call `unmark` themselves.
    void cancel() override {
        ActiveSkill::cancel();
        unmark();
    }
    void remove() override {
        ActiveSkill::remove();
        unmark();
    }

protected:
    MarkingSkill(GameUnit& man, const Record& entry, Rules rules)
        : ActiveSkill(man, entry, std::move(rules)), range_(entry.get("range", man.range.get())) {}

    void unmark() {
        // `enemy` is null until a first target has been found, and `cancel` or `remove` may come
        // before that. A dead enemy's effects are left alone.
        if (enemy && !enemy->isDead) enemy->removeEffect(MARK);
    }

    GameUnit* enemy = nullptr;

private:
    static constexpr std::string_view MARK = "anim/Danger";

    // Chooses at random and stores the choice, so that the enemy who gets the mark is also the one
    // who is shot at. `onStart` relies on this and doesn't check for null.
    bool hasTarget() override {
        enemy = randomEnemy(man, range_);
        return enemy != nullptr;
    }
    void onStart() override {
        man.rotateTo(enemy->position());
        // The result may be empty, so it is tested before the mark is scaled.
        if (const Ref<Sprite> mark = enemy->addEffect(MARK, {}, true)) mark->setScale(0.4F);
    }

    const float range_;
};

// Shoots at the marked enemy. Pace and timing are the unit's own unless the entry gives others,
// and a missing `damage` is rolled once for the whole battle.
class DistAttackBotSpell final : public MarkingSkill {
public:
    DistAttackBotSpell(GameUnit& man, const Record& entry)
        : MarkingSkill(man, entry,
                       {.reloading = man.reloading,
                        .castAnim = entry.get("anim", std::string(ANIM_ATTACK2)),
                        .attackTime = entry.get("timeToAttack", man.timeToAttack),
                        .isDroppedWithUnit = true}),
          damage_(damageOf(entry, man)) {
        // An entry without `command` is allowed: the boss then marks and aims, but no shot
        // follows.
        if (entry.find("command")) command_.emplace(entry);
    }

private:
    bool doAttack() override {
        // Before the shot, because that may kill the enemy, and `unmark` skips the dead.
        unmark();
        if (command_) command_->execute(man, enemy, damage_);
        return true;
    }

    const double damage_;
    std::optional<AttackCommand> command_;
};

/// The captain aims at somebody, but then only laughs.
class DavyJonesJokeSpell final : public MarkingSkill {
public:
    // Doubles the pause from the data: a `reloading` of 300 becomes 600. `with` makes the changed
    // copy that the base class reads.
    DavyJonesJokeSpell(GameUnit& man, const Record& entry)
        : MarkingSkill(man, entry.with("reloading", 2 * entry.get<double>("reloading")),
                       {.castAnim = entry.get("anim", std::string(ANIM_CAST)),
                        .attackTime = 60,
                        .isDroppedWithUnit = true}) {
        entry.ignore("range");  // `MarkingSkill` has read it from a copy
    }

private:
    bool doAttack() override {
        unmark();
        // Sets the counter to a random point of the pause, so that the jokes don't come at regular
        // intervals.
        counter = man.battle.random.integer(1, rules.reloading);
        return false;
    }
};

/// The devil eats the enemies whom he kills, and this heals him.
class Dl_EatHealSpell final : public Spell {
public:
    Dl_EatHealSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          heal_(entry.get("heal", 0.5)),
          move_(entry.get("move", std::string(ANIM_CAST2))) {}

    // The victim disappears at once, the clip changes in the same call, and the healing follows 30
    // ticks later.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (!isFelled(target) || target.model->isRemoved()) return;
        SoundManager& sounds = man.battle.game.sounds;
        sounds.playSound("sndBrutalDeath");
        target.deleteIt();
        // Changes to the eating clip at the same frame, so that the blow turns into the meal. If
        // the devil is a sheep at the moment, he has no such clip.
        if (BoneSprite& figure = *man.mcGuy; figure.hasClip(move_)) {
            // Read before `setSequence`, which may change the frame. The eating clip can be
            // shorter: from frame 40, a clip of 30 frames continues at 30.
            const int frame = figure.frame();
            figure.setSequence(move_);
            figure.setFrame(std::min(frame, figure.numFrames()));
        }
        sounds.playSound("sndEat");
        man.battle.scope.after(ticks(30), [this] { digest(); });
    }

private:
    void digest() {
        // The devil may have died in the 30 ticks since the meal, and must not be healed then.
        if (man.isDead) return;
        // A share of the full health, not of what is missing: with 0.5 and a `maxHp` of 1000, he
        // gets 500.
        man.addHp(heal_ * man.maxHp, false);
        showHearts(man);
        man.battle.playSound("ogre_ham_heal");
    }

    const double heal_;
    const std::string move_;
};

class Dl_SummonUnitsSpell final : public ActiveSkill {
public:
    // `Cancel::Nothing` is passed as for `SpiritSpell1`. The entry may set the time of the call
    // and the type of the unit; 16 and 501 apply otherwise.
    Dl_SummonUnitsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(
              man, entry,
              {.reloading = 90, .attackTime = entry.get("time", 16), .cancel = Cancel::Nothing}),
          type_(entry.get("type", 501)) {}

private:
    /// Near the end of the road, the devil calls no units, because they would only run off the
    /// field.
    bool hasTarget() override { return man.pointsLeft() > 10; }
    bool doAttack() override {
        // Picks one of the sounds `B1` to `B5`.
        const int sound = man.battle.visualRandom.integer(1, 5);
        man.battle.playSound("B" + std::to_string(sound));
        // Takes only x from the fire point. Its height is that of the devil's weapon and not of
        // the ground, so y comes from his own position.
        const Vec2 place{man.firePoint().x, man.position().y + 2};
        summonWalker(man, {.type = type_, .position = place});
        return true;
    }

    const int type_;
};

}  // namespace

// `MarkingSkill` isn't registered, since it is only a base and leaves `doAttack` to others.
void skills::addLandBosses(BattleKinds& kinds) {
    kinds.spells.add("TrentAnimationSpell", makes<TrentAnimationSpell>);
    kinds.spells.add("TrentLegHitSpell", makes<TrentLegHitSpell>);
    kinds.spells.add("DistAttackBotSpell", makes<DistAttackBotSpell>);
    kinds.spells.add("DavyJonesJokeSpell", makes<DavyJonesJokeSpell>);
    kinds.spells.add("Dl_EatHealSpell", makes<Dl_EatHealSpell>);
    kinds.spells.add("Dl_SummonUnitsSpell", makes<Dl_SummonUnitsSpell>);
}

}  // namespace ravel
