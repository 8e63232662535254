// Skills of the shamans: lightning that hops between enemies, and totems that fight for them.
#include "battle/commands/Beams.h"
#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"
#include "skills/VolleySkill.h"

namespace ravel {
namespace {

/// Lightning that hops between enemies and stuns them. It may hit the same enemy several times.
class ShamanKaskiSpell final : public ActiveSkill {
public:
    ShamanKaskiSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300, .castAnim = std::string(ANIM_CAST3), .attackTime = 50}),
          count_(entry.get("count", 10)),
          time_(entry.get("time", 60)),
          damage_(entry.get("damage", 10.0)) {}

private:
    // The enemy found here is the one the shaman turns to and the one from which doAttack() builds
    // the chain.
    bool hasTarget() override {
        target_ = findUnit(man.battle, visibleGroundEnemies(man, 200, 10, UnitOrder::Danger));
        return target_ != nullptr;
    }
    void onStart() override { man.rotateTo(target_->position()); }

    // The whole chain is chosen at once, but its strikes are spread out: with count_ at 10 they
    // come after 0, 20, 40 and so on up to 180 ticks. Each bolt starts at the previous victim, the
    // first one at the shaman.
    bool doAttack() override {
        constexpr int LEAP = 20;
        const GameUnit* from = &man;
        int delay = 0;
        for (GameUnit* to : getMultyEnemysKaski(man, *target_, count_, 200)) {
            // Only the units are fixed now. strike() asks for their positions when its delay is
            // over, so the lightning follows units that move in the meantime.
            man.battle.scope.after(ticks(delay), [this, from, to] { strike(*from, *to); });
            from = to;
            delay += LEAP;
        }
        return true;
    }

    void strike(const GameUnit& from, GameUnit& to) {
        GameEngine& battle = man.battle;
        const Vec2 start = from.firePoint();
        const Vec2 end = to.hartPoint();
        createLineEffect(battle, "light/YellowLight", start, end);
        createLineEffect(battle, "light/YellowLight", end, start);
        battle.createEffect("effKaski", end,
                            {.rotation = headingOf(to.position() - from.position())});
        battle.playSound("sndLight");
        // Flyers and spirits are spared the stun, but not the damage below.
        if (!to.isFlying && !to.isSpirit) to.addCast("Stun", {.time = time_});
        man.setDamage(to, {.damage = damage_});
    }

    const int count_, time_;
    const double damage_;
    GameUnit* target_ = nullptr;
};

// ---- totems

constexpr float SMALL = 0.3F;

/// How long a totem grows or shrinks. It does so even while the battle is paused.
Duration growthTime(const GameEngine& battle) {
    // These are milliseconds, not battle ticks, so the battle's speed has to be allowed for by
    // hand: five times as long when slow, half as long when doubled.
    if (battle.speed() == Speed::Slow) return ms(5000);
    return ms(battle.speed() == Speed::Double ? 500 : 1000);
}

/// The totem's clip doesn't play before the totem has grown to its full size.
Ref<BoneSprite> raiseTotem(GameEngine& battle, std::string_view skin, std::string_view clip,
                           Vec2 place) {
    Group& layer = *battle.mcUnitsContainer;
    battle.effects.createEffect(layer, "effBangTY", place + Vec2{0, 1});
    battle.effects.createEffect(layer, "effYCast", place + Vec2{0, 2});
    const Ref<BoneSprite> totem =
        battle.scope.own(battle.effects.createAnim(layer, skin, place, clip));
    // Holds the clip until the caller has waited for growthTime() and calls play().
    totem->pause();
    // The start size is relative to the figure's own scale: a totem with yScale 0.5 grows from
    // 0.15 to 0.5.
    battle.scope.tweenFrom(totem, growthTime(battle), {.scale = SMALL * totem->yScale},
                           {.ease = Ease::outElastic});
    battle.playSound("shaman_voodoo");
    return totem;
}

// Shrinks the totem and then removes it. The returned handle covers both, so a caller that awaits
// it goes on only when the totem is gone.
Handle sinkTotem(GameEngine& battle, const Ref<BoneSprite>& totem) {
    totem->stop();
    // The position is copied now, so the dust doesn't depend on the totem, which may have been
    // removed by then.
    battle.scope.after(ticks(20), [&battle, place = totem->position()] {
        battle.effects.createEffect(*battle.mcUnitsContainer, "effNinjaDustG", place + Vec2{0, 2});
    });
    // Takes the scale of this moment as full size. A totem that is still growing must have its
    // tweens stopped first, as leave() does.
    const Props small{.scale = SMALL * totem->yScale};
    return battle.scope.tween(totem, growthTime(battle), small, {.ease = Ease::inElastic})
        .then([totem] { totem->removeSelf(); });
}

/// The shaman dances, and meanwhile a totem on the road throws fire at enemies.
class ShamanTotemSpell final : public ActiveSkill {
public:
    // The cast goes through hasTarget(), which picks the place, onStart(), which sets isDancing_,
    // and doAttack(), which raises the totem and starts fight(). It lasts until endCast() clears
    // isDancing_, either at the end of fight() or through cancel() or remove().
    ShamanTotemSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 150,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 10,
                       .restart = Restart::AtEnd,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true}),
          count_(entry.get("count", 10)),
          damage_(entry.get("damage", 10.0)) {}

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
        UnitQuery query = visibleGroundEnemies(man, 150, 10, UnitOrder::Shuffled);
        // The place is taken from the enemy's path, so only units that walk along one will do.
        query.onlyWalkers = true;
        const GameUnit* target = findUnit(man.battle, query);
        if (!target) return false;
        const Path& way = *target->pointToGo;
        // This is the point of the enemy's road nearest to the shaman, not to the enemy. The totem
        // therefore stands close to him, however far away the enemy is.
        place_ = way.point(way.nearest(man.position()));
        return true;
    }
    void onStart() override { isDancing_ = true; }
    bool isOver() override { return !isDancing_; }
    bool doAttack() override {
        man.loadSkin("dance");
        man.loopClip();
        totem_ = raiseTotem(man.battle, "Totem", "open", place_);
        pending.start(fight(*this));
        return true;
    }

    // Waits until the totem has grown, lets it open, throws count_ fireballs, and finally lets the
    // shaman end his dance before the totem leaves.
    static Task fight(ShamanTotemSpell& self) {
        constexpr int AIMING = 5;
        BoneSprite& totem = *self.totem_;
        co_await growthTime(self.man.battle);
        totem.play();
        co_await ticks(totem.numFrames() - 1);
        for (int i = 0; i < self.count_; ++i) {
            totem.setSequence("fire");
            totem.play();
            co_await ticks(AIMING);
            self.throwFire();
            // Waits for the rest of the clip after the throw. A fire clip of 20 frames gives 5
            // ticks of aiming and 14 more, so 19 a round. The clip needs at least 6 frames, or
            // this wait would be negative.
            co_await ticks(totem.numFrames() - 1 - AIMING);
        }
        self.man.loadSkin("endDance");
        co_await ticks(self.man.mcGuy->numFrames() - 1);
        self.endCast();
    }

    void throwFire() {
        constexpr int FLIGHT = 25;
        GameEngine& battle = man.battle;
        // Drawn even if an enemy is found and the value goes unused, so this draw doesn't depend
        // on the search.
        const Vec2 aside = battle.random.scatter(40);
        const GameUnit* enemy =
            findUnit(battle, visibleGroundEnemies(man, 300, 10, UnitOrder::Shuffled));
        // Leads the target: the ball is in the air for FLIGHT ticks, so it aims where the enemy
        // should be by then. Without an enemy it lands somewhere near the totem.
        const Vec2 aim = enemy ? enemy->getNextPosition(FLIGHT) : place_ + aside;
        const Ref<Sprite> ball = battle.effects.createAnimation(
            *battle.mcEffectsContainer, "anim/TotemBall", place_ - Vec2{4, 40});
        battle.playSound("shaman_spirits");
        // The flight belongs to the battle's scope and not to `pending`, where the dance runs. The
        // callback holds a reference to the ball, so its position can still be read after
        // removeSelf().
        upDownMove(battle.scope, ball, aim, FLIGHT, {.isScale = true}).then([this, ball] {
            ball->removeSelf();
            burn(ball->position());
        });
    }
    void burn(Vec2 place) {
        GameEngine& battle = man.battle;
        UnitQuery near = visibleGroundEnemies(man, 50, 100);
        // The query is made for the shaman, so its centre must be moved to where the ball came
        // down. Each enemy within 50 of it takes the full damage; it isn't shared out.
        near.centre = place;
        bigBumCommand(battle, near,
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
        Group& layer = *battle.mcUnitsContainer;
        battle.effects.createEffect(layer, "effFlameSham", place + Vec2{0, 1},
                                    {.facing = battle.visualRandom.sign()});
        battle.effects.createEffect(layer, "effBangTRed", place,
                                    {.facing = battle.visualRandom.sign()});
        battle.playSound("sndBarrelExplosion");
    }

    // May be called repeatedly. A cast that ends before doAttack() has no totem, so only the flag
    // is cleared. Otherwise totem_ is emptied before leave() starts, so that a second call can't
    // send the same totem away twice.
    void endCast() {
        isDancing_ = false;
        if (!totem_) return;
        const Ref<BoneSprite> totem = totem_;
        totem_ = nullptr;
        man.battle.scope.start(leave(*this, totem));
    }
    /// The reload time begins when the totem has disappeared.
    static Task leave(ShamanTotemSpell& self, Ref<BoneSprite> totem) {
        // The cast may end while the totem is still growing. Without this, the growing and the
        // shrinking would both change its scale.
        totem->stopTweens();
        totem->setSequence("close");
        totem->play();
        co_await ticks(totem->numFrames() - 2);
        co_await sinkTotem(self.man.battle, totem);
        // Set only now, so that the time spent closing and sinking doesn't count towards the
        // reload.
        self.counter = 0;
    }

    const int count_;
    const double damage_;
    Vec2 place_;
    Ref<BoneSprite> totem_;
    bool isDancing_ = false;
};

/// Raises a totem that weakens all enemies around it.
class ShamanVoodooSpell final : public ActiveSkill {
public:
    ShamanVoodooSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 300, .attackTime = 10}),
          sight_(man.range),
          range_(entry.get("range", 100.F)),
          time_(entry.get("time", 150)),
          castTime_(entry.get("castTime", 90)),
          damage_(entry.get("damage", 0.0)) {}

private:
    bool hasTarget() override {
        const GameUnit* target = findUnit(man.battle, {.centre = man.position(),
                                                       .radius = sight_,
                                                       .team = man.team,
                                                       .order = UnitOrder::Danger,
                                                       .count = 1,
                                                       .noInvisible = true});
        // Aims 30 ticks ahead, because the enemy walks on during the cast and while the totem
        // grows.
        if (target) place_ = target->getNextPosition(30);
        return target != nullptr;
    }
    bool doAttack() override {
        // Passes a copy of the place, so that a later search, which overwrites place_, doesn't
        // move the power of a totem that already stands.
        man.battle.scope.start(stand(*this, place_));
        return true;
    }

    static Task stand(ShamanVoodooSpell& self, Vec2 place) {
        GameEngine& battle = self.man.battle;
        const Ref<BoneSprite> totem = raiseTotem(battle, "Totem2", ANIM_STAY, place);
        co_await growthTime(battle);
        totem->play();
        // Weakens the enemies after each round of the clip except the last. With time_ at 150 and
        // a clip of 40 frames, `left` runs 150, 110, 70, 30, which makes four rounds and three
        // weakenings. If time_ isn't longer than one clip, nobody is weakened.
        for (int left = self.time_; left > 0; left -= totem->numFrames()) {
            co_await ticks(totem->numFrames() - 1);
            if (left > totem->numFrames()) self.weaken(place);
        }
        sinkTotem(battle, totem);
    }
    void weaken(Vec2 place) {
        // Unlike the search in hasTarget(), this query doesn't ask to leave out invisible units.
        const UnitQuery near{.centre = place, .radius = range_, .team = man.team, .count = 100};
        bigBumCommand(man.battle, near, [this](GameUnit& unit) {
            unit.addCast("Voodoo", {.time = castTime_});
            // The default of 0 means no damage at all. A share is taken from the health the enemy
            // has at this moment, so it is worked out anew in each round.
            if (damage_ > 0) man.setDamage(unit, {.damage = amountAboveAll(damage_, unit.hp)});
        });
    }

    const float sight_, range_;
    const int time_, castTime_;
    const double damage_;  ///< above 1: health points; else a share of the enemy's health
    Vec2 place_;
};

/// Weakens the enemies once, without a totem. No shaman has this skill yet.
class ShamanVoodooSpellOld final : public ActiveSkill {
public:
    ShamanVoodooSpellOld(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 180, .attackTime = 10}),
          time_(entry.get("time", 150)) {}

private:
    bool hasTarget() override {
        const GameUnit* target = findUnit(man.battle, {.centre = man.position(),
                                                       .radius = 200,
                                                       .team = man.team,
                                                       .order = UnitOrder::Danger,
                                                       .count = 1});
        // Uses the place where the enemy is now, without looking ahead as ShamanVoodooSpell does.
        if (target) place_ = target->position();
        return target != nullptr;
    }
    bool doAttack() override {
        const UnitQuery near{.centre = place_, .radius = 100, .team = man.team};
        for (GameUnit* unit : findUnits(man.battle, near)) unit->addCast("Voodoo", {.time = time_});
        return true;
    }

    const int time_;
    Vec2 place_;
};

}  // namespace

void skills::addShaman(BattleKinds& kinds) {
    kinds.spells.add("ShamanKaskiSpell", makes<ShamanKaskiSpell>);
    kinds.spells.add("ShamanTotemSpell", makes<ShamanTotemSpell>);
    kinds.spells.add("ShamanVoodooSpell", makes<ShamanVoodooSpell>);
    kinds.spells.add("ShamanVoodooSpellOld", makes<ShamanVoodooSpellOld>);
    kinds.spells.add("ShamanNearTargetsAttackSpell", makes<VolleySkill>);
    // These figures must be the skins that the two skills pass to raiseTotem().
    kinds.preloads["ShamanTotemSpell"] = {.figures = {"Totem"}};
    kinds.preloads["ShamanVoodooSpell"] = {.figures = {"Totem2"}};
}

}  // namespace ravel
