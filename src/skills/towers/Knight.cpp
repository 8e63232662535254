// Skills of the knights: blows with the shield, protection for friends nearby, and a sword that the
// tower throws.
#include "battle/commands/Beams.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/towers/Tower.h"
#include "model/heroes/ItemsManager.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// After a melee swing, the knight hits his target with the shield and stuns it.
class KnightStunSpell final : public ActiveSkill {
public:
    KnightStunSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST3),
                       .attackTime = 12,
                       .isAfterSwing = true}),
          damage_(damageOf(entry, man)),
          time_(entry.get("time", 150)) {}

private:
    // There is no search beforehand: the target is whoever the knight is fighting at the moment of
    // the blow. He may have none by then, or a dead one, and then the attack reports failure.
    bool doAttack() override {
        GameUnit* target = man.currentTarget;
        if (!target || target->isDead) return false;
        // The stun is applied while the target is known to be alive, since the damage after it may
        // kill.
        target->addCast("Stun", {.time = time_});
        man.setDamage(*target, {.damage = damage_});
        return true;
    }

    const double damage_;
    const int time_;
};

/// When enemies are near, the knight protects himself and the friends around him against blows for
/// a while.
class KnightArmorSpell final : public ActiveSkill {
public:
    // Unlike the other skills here, this one gives no fallback values, so its record has to
    // contain both range and time.
    KnightArmorSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.cancel = Cancel::Restarts}),
          range_(entry.get<float>("range")),
          time_(entry.get<int>("time")) {}

private:
    // Only the presence of an enemy matters, and the one found isn't kept. The same range_ later
    // decides which friends are protected.
    bool hasTarget() override {
        return findUnit(man.battle, groundEnemies(man, range_, 10)) != nullptr;
    }
    bool doAttack() override {
        createFlash(man.battle, man.position(), {.scale = 2, .color = {1, 1, 0}});
        // The query doesn't exclude the knight, so he gets the protection along with his friends.
        const UnitQuery friends{.centre = man.position(),
                                .radius = range_,
                                .team = man.team,
                                .isFriend = true,
                                .order = UnitOrder::Shuffled,
                                .count = 100};
        for (GameUnit* unit : findUnits(man.battle, friends))
            unit->addCast("AddProtection", {.time = time_});
        return true;
    }

    const float range_;
    const int time_;
};

/// After some melee swings, the knight deals a critical blow to the enemies in front of him.
class KnightSplashSpell final : public ActiveSkill {
public:
    KnightSplashSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 30,
                       .attackTime = 15,
                       .sound = "sndHero8Blade2",
                       .cancel = Cancel::Nothing,
                       .isAfterSwing = true}),
          chance_(entry.get("chance", 0.2)),
          crit_(entry.get("crit", 2.0)) {}

private:
    // This is a roll of the dice, not a search, and it is made anew at each call. With the default
    // of 0.2, about one call in five succeeds, even if nobody stands in front of the knight.
    bool hasTarget() override { return man.battle.random.chance(chance_); }
    bool doAttack() override {
        createFlash(man.battle, man.firePoint(), {.color = {1, 1, 0}});
        UnitQuery inFront = groundEnemies(man, 70);
        // Moving the centre to the fire point puts the circle of 70 in front of the knight instead
        // of around him.
        inFront.centre = man.firePoint();
        bigBumCommand(man.battle, inFront, [this](GameUnit& unit) {
            // The damage is asked for again for each unit hit. A normal damage of 40 with a crit
            // of 2 gives 80.
            man.setDamage(unit, {.damage = man.getDemage() * crit_});
        });
        return true;
    }

    const double chance_, crit_;
};

/// A fallen warrior sometimes rises again where he fell.
class WarriorRiseSpell final : public Spell {
public:
    WarriorRiseSpell(GameUnit& man, const Record& entry)
        : Spell(man), chance_(entry.get("chance", 0.2)) {}

    // Runs when the spell is removed from the unit. The chance is rolled only if there is a tower
    // with a card. The current animation's frame count becomes the delay, so the body finishes
    // falling before it rises.
    void remove() override {
        Tower* tower = man.parentTower;
        if (!tower || !tower->card() || !man.battle.random.chance(chance_)) return;
        man.battle.scope.start(rise(man, *tower, man.mcGuy->numFrames()));
    }

private:
    // Static, and given all it needs as arguments, because it runs on in the battle's scope after
    // the spell has been removed. With a fall of 30 frames, the beam appears after 30 ticks and
    // the old model goes after 37, just before the tower raises the man.
    static Task rise(GameUnit& man, Tower& tower, int delay) {
        GameEngine& battle = man.battle;
        co_await ticks(delay);
        createSkyBeam(battle, man.position());
        co_await ticks(7);
        man.removeModel();
        tower.riseMan(man);
    }

    const double chance_;
};

/// The tower throws the knight a sword. Lightning strikes the enemies around him as he catches it,
/// and he fights with it for a while.
class KnightSwordSpell final : public ActiveSkill {
public:
    KnightSwordSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 90,
                       .sound = "knight_excalibur",
                       .restart = Restart::AtEnd,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true,
                       .isOfTower = true}),
          damage_(entry.get("damage", 300.0)),
          time_(entry.get("time", 60)),
          itemName_(entry.get<std::string>("itemName", "knightTSword")),
          sword_(man.battle.game.itemParts.getItemParts(itemName_).front()) {}

    // The base class ends its part first, then endCast restores the knight's look and flag. remove
    // does the same.
    void cancel() override {
        ActiveSkill::cancel();
        endCast();
    }
    void remove() override {
        ActiveSkill::remove();
        endCast();
    }

private:
    bool hasTarget() override {
        return findUnit(man.battle, groundEnemies(man, 200, 10)) != nullptr;
    }
    // The cast lasts until land has seen the sword caught and the rest of the animation has
    // played, or until endCast breaks it off.
    bool isOver() override { return !isCasting_; }

    void onStart() override {
        isCasting_ = true;
        // Kept for doAttack, which comes much later and takes the sword's starting place from it.
        tower_ = man.parentTower;
        tower_->building().playOnce("cast");
        man.addCast("AddProtection", {.time = 90});
        pending.start(waitForSword(man));
    }

    /// The knight holds up his shield until the sword arrives.
    static Task waitForSword(GameUnit& man) {
        constexpr int RAISED = 9;  ///< the frame in which the shield is up
        co_await ticks(man.mcGuy->numFrames());
        man.loadSkin(SHIELD_UP);
        // Loads the skin again and returns to the raised frame at each step, so the shield stays
        // up. The waits add up to 56 ticks after the first animation. setFrame has to come after
        // loadSkin to act on the newly loaded skin.
        for (const int wait : {16, 8, 8, 8, 8, 8}) {
            co_await ticks(wait);
            man.loadSkin(SHIELD_UP);
            man.mcGuy->setFrame(RAISED);
        }
    }

    // The new sword flies for 30 ticks. After 20 of them the knight throws his own away, so his
    // hand is empty for the last 10.
    bool doAttack() override {
        GameEngine& battle = man.battle;
        const auto facing = static_cast<float>(man.leftOrRight());
        const Vec2 roof = tower_->spot - Vec2{0, 100};
        const Ref<Sprite> sword = battle.mcFireBallsLevel->addAt<Sprite>(
            roof, battle.game.pictures.sequence("items", sword_.picture));
        sword->rotation = 90;
        // A full turn is added to the final angle, so the sword spins on its way and still ends at
        // the angle of the hand. That angle is -77 for a facing of 1 and -103 for -1.
        const float turn = man.position().x <= roof.x ? -360 : 360;
        const float rotationInHand = -90 + 13 * facing;
        battle.scope.tween(sword, ticks(28), {.rotation = rotationInHand + turn});
        // The flight runs in the battle's scope and goes on even if the cast is broken off, which
        // is why land checks isCasting_.
        upDownMove(battle.scope, sword, man.position() + Vec2{-7 * facing, -7}, 30,
                   {.isScale = true, .scale = 1})
            .then([this, sword] { land(sword); });
        pending.after(ticks(20), [this] { throwOwnSwordAway(); });
        return true;
    }

    void throwOwnSwordAway() {
        man.loadSkin("swordUp");
        const std::optional<Affine> hand = man.mcGuy->getPart(sword_.part);
        // Hides the sword in the hand, as a loose copy takes its place below. land or endCast
        // shows the part again.
        man.mcGuy->setPartVisible(sword_.part, false);
        GameEngine& battle = man.battle;
        const Ref<Sprite> own =
            getManPart(battle, *battle.mcFireBallsLevel, man.data.skin, sword_.part);
        if (!own || !hand) return;
        const auto facing = static_cast<float>(man.leftOrRight());
        // Combines the model's own transform with that of the part to find the hand. The result
        // ignores the facing, so x and the angle are mirrored: an offset of 12 lies 12 to the left
        // of the knight when the facing is -1.
        const Affine place = man.mcGuy->transform() * *hand;
        own->setPosition(man.position() + Vec2{place.tx * facing, place.ty});
        own->xScale = facing;
        own->rotation = angleOf({place.a, place.b}) * facing;
        battle.scope.start(dropOwnSword(battle, own, man.position(), facing));
    }

    // Takes the Ref and the position by value, since the coroutine outlives the caller's local
    // variables across its waits.
    static Task dropOwnSword(GameEngine& battle, Ref<Sprite> own, Vec2 feet, float facing) {
        const float x = 20 + battle.visualRandom.offset(1, 50);
        const float y = battle.visualRandom.offset(1, 20);
        co_await upDownMove(battle.scope, own, feet + Vec2{x * facing, y}, 15);
        own->moveTo(*battle.mcBackContainer);
        co_await battle.scope.tween(own, ticks(60), {.alpha = 0.1F}, {.delay = 90});
        own->removeSelf();
    }

    // isCasting_ is false here if the cast was broken off while the sword was in the air. Then
    // nobody catches it, and neither the item nor the lightning follows.
    void land(const Ref<Sprite>& sword) {
        if (!isCasting_) return dropUncaught(sword);
        sword->removeSelf();
        man.addCast("AddItem", {.time = time_, .damage = damage_, .item = itemName_});
        man.mcGuy->setPartVisible(sword_.part, true);
        // Keeps the cast going until the current animation ends: at frame 25 of 40, that is 15
        // more ticks.
        const int framesLeft = man.mcGuy->numFrames() - man.mcGuy->frame();
        pending.after(ticks(framesLeft), [this] { isCasting_ = false; });
        strike();
    }

    void dropUncaught(const Ref<Sprite>& sword) {
        Scope& scope = man.battle.scope;
        // The goal is the sword's own position, so it hops up and falls back to the same place
        // while it turns and fades.
        upDownMove(scope, sword, sword->position(), 15);
        scope.tween(sword, ticks(28), {.rotation = sword->rotation + 90});
        scope.tween(sword, ticks(60), {.alpha = 0.1F}).then([sword] { sword->removeSelf(); });
    }

    void strike() {
        GameEngine& battle = man.battle;
        callLightning(battle, man.position());
        // The enemies are looked up when the 10 ticks are over, so those who have come near since
        // the flash are hit too. setDamage gets no amount here, as damage_ goes to the item
        // instead.
        battle.scope.after(ticks(10), [&man = man] {
            bigBumCommand(man.battle, groundEnemies(man, 60), [&man](GameUnit& unit) {
                man.setDamage(unit);
                unit.addCast("StunElectric", {.time = 60});
            });
        });
    }

    // Also reached when no cast is running. Clearing the flag makes a sword still in flight drop,
    // and showing the part undoes throwOwnSwordAway.
    void endCast() {
        isCasting_ = false;
        man.mcGuy->setPartVisible(sword_.part, true);
    }

    static constexpr std::string_view SHIELD_UP = "sheildBang";

    const double damage_;
    const int time_;
    // Must stay declared before sword_, because members are initialised in the order of
    // declaration and sword_ is looked up by this name.
    const std::string itemName_;
    // A reference to the item's first picture, not a copy, so the item needs at least one picture
    // and the item parts have to outlive the spell.
    const WornPicture& sword_;
    Tower* tower_ = nullptr;
    bool isCasting_ = false;
};

}  // namespace

void skills::addKnight(BattleKinds& kinds) {
    kinds.spells.add("KnightStunSpell", makes<KnightStunSpell>);
    kinds.spells.add("KnightSwordSpell", makes<KnightSwordSpell>);
    kinds.spells.add("KnightArmorSpell", makes<KnightArmorSpell>);
    kinds.spells.add("WarriorRiseSpell", makes<WarriorRiseSpell>);
    kinds.spells.add("KnightSplashSpell", makes<KnightSplashSpell>);
}

}  // namespace ravel
