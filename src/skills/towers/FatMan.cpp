// Skills of the bomb throwers: bombs full of smaller ones, and rockets that follow their target.
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/Rocket.h"
#include "battle/commands/UnitQueries.h"
#include "battle/towers/Tower.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

constexpr Arc BOMB_ARC{.isRotate = true, .isScale = true, .scale = 1};
// Both rocket skills pass this radius to createRocket, so a change affects the unit's rocket and
// the tower's alike.
constexpr float ROCKET_RADIUS = 100;

/// While idle, the unit throws a bomb full of smaller ones at an enemy nearby.
class BombSkill : public ActiveSkill {
protected:
    BombSkill(GameUnit& man, const Record& entry, int candidates)
        : ActiveSkill(man, entry, {.reloading = 300, .attackTime = 30}),
          count(entry.get("count", 6)),
          damage_(damageOf(entry, man)),
          candidates_(candidates) {}

    // A unit that plays any other animation than ANIM_STAY refuses before the search, and target
    // keeps its old value. onStart and doAttack dereference target without a check, so they rely
    // on this having returned true first.
    bool hasTarget() final {
        if (man.currentAnim != ANIM_STAY) return false;
        target =
            findUnit(man.battle, visibleGroundEnemies(man, 200, candidates_, UnitOrder::Shuffled));
        return target != nullptr;
    }
    // Turns the unit at the start of the cast, before throwBomb reads its fire point and facing.
    void onStart() final { man.rotateTo(target->position()); }

    // Returns as soon as the bomb is on its way. When the flight of the given time ends, burst is
    // called once with the place where the bomb is then, and the subclass decides there what the
    // bomb does.
    void throwBomb(std::string_view sheet, Vec2 aim, int time, std::function<void(Vec2)> burst) {
        GameEngine& battle = man.battle;
        Group& layer = *battle.mcEffectsContainer;
        const Ref<Sprite> bomb = battle.effects.createAnimation(layer, sheet, man.firePoint(),
                                                                {.facing = man.leftOrRight()});
        battle.playSound("sndBarrel");
        upDownMove(battle.scope, bomb, aim, time, BOMB_ARC)
            .then([&battle, bomb, burst = std::move(burst)] {
                battle.createEffect("effBMBang", bomb->position(),
                                    {.facing = battle.visualRandom.sign()});
                // The captured Ref still holds the sprite after its removal, so its position can
                // be read for burst.
                bomb->removeSelf();
                burst(bomb->position());
            });
    }
    void hurt(Vec2 place) {
        UnitQuery near = visibleGroundEnemies(man, 80, 100);
        // The blast is measured from where the bomb bursts, not from the unit that threw it.
        near.centre = place;
        bigBumCommand(man.battle, near,
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }
    // Used for the small bombs of both skills. The large bomb of FatStunSpell calls hurt alone and
    // has its own sound.
    void explode(Vec2 place) {
        hurt(place);
        bombBlast(man.battle, place, "effBBang");
    }

    const int count;
    GameUnit* target = nullptr;

private:
    // Dealt by each blast separately, so an enemy within reach of several bombs is hurt several
    // times.
    const double damage_;
    const int candidates_;
};

/// The bomb bursts high above the target, and the small bombs come down along the target's road.
class FatBoomSpell final : public BombSkill {
public:
    FatBoomSpell(GameUnit& man, const Record& entry) : BombSkill(man, entry, 5) {}

private:
    bool doAttack() override {
        // Serves both as the look-ahead for the target's position and as the flight time. The two
        // must stay equal, or the bomb arrives where the target isn't expected at that moment.
        constexpr int FLIGHT = 25;
        constexpr Vec2 HEIGHT{0, 200};
        // Y grows downwards, so subtracting HEIGHT raises the aim: a target expected at (300, 400)
        // gives a burst at (300, 200). The lambda binds the unit itself, not the member target, so
        // a later search can't switch the rain to another enemy.
        throwBomb("arrows/Bomb2", target->getNextPosition(FLIGHT) - HEIGHT, FLIGHT,
                  [this, &target = *target](Vec2 place) { rain(place, target); });
        return true;
    }

    // Runs when the bomb bursts, so the places depend on where the target is by then, not on where
    // it was at the throw.
    void rain(Vec2 from, const GameUnit& target) {
        GameEngine& battle = man.battle;
        Group& layer = *battle.mcEffectsContainer;
        createFlash(battle, from, {.parent = &layer});
        battle.playSound("sndBarrelBoom");
        int number = 0;
        for (const Vec2 place : randomPlaces(target)) {
            // The first half of the lines faces one way and the rest the other. With a count of 6,
            // numbers 0 to 2 get -1 and 3 to 5 get 1; with 5, two get -1 and three get 1.
            const int side = number < count / 2 ? -1 : 1;
            ++number;
            battle.effects.createEffect(layer, "effFMLine", from,
                                        {.rotation = headingOf(place - from), .facing = side});
            // The random factor staggers the explosions: a factor of 1 gives 9 ticks and a factor
            // of 5 gives 21.
            battle.scope.after(ticks(6 + 3 * battle.random.integer(1, 5)),
                               [this, place] { explode(place); });
        }
    }

    /// Random places along the target's road, before and behind the target. If the target walks no
    /// road, they are around it.
    std::vector<Vec2> randomPlaces(const GameUnit& target) const {
        // firstBombPoint and the loop below dereference pointToGo, so they may run only when this
        // is true.
        const bool isOnRoad = target.isBot && target.pointToGo;
        // On a road the middles are already spread out, and a small scatter is enough. Off the
        // road every bomb has the same middle, so the wide scatter alone separates them.
        const int reach = isOnRoad ? 20 : 200;
        std::vector<Vec2> places;
        for (int i = 0; i < count; ++i) {
            const Vec2 middle = isOnRoad
                                    ? target.pointToGo->point(firstBombPoint(target) + APART * i)
                                    : target.position();
            places.push_back(middle + man.battle.random.scatter(reach));
        }
        return places;
    }
    static constexpr int APART = 4;  ///< points of the road between two bombs

    // Centres the row of bombs on the target, but shifts it near the ends of the road. With 6
    // bombs the row is 24 points long and half of it is 12. On a road of 100 points, a target at
    // point 50 gives 38, so the bombs fall around points 38, 42 and so on up to 58. A target at 95
    // is past 88 and gives 76, and one at 10 gives 5.
    int firstBombPoint(const GameUnit& target) const {
        const int last = target.pointToGo->size();
        const int length = APART * count;
        const int half = length / 2;
        // On a road shorter than the row, last - length is negative, and the lower limit of 1
        // applies.
        if (target.currentPoint > last - half) return std::max(1, last - length);
        return target.currentPoint > half ? target.currentPoint - half : 5;
    }
};

/// The small bombs lie on the ground for a while before they explode.
class FatStunSpell final : public BombSkill {
public:
    FatStunSpell(GameUnit& man, const Record& entry) : BombSkill(man, entry, 10) {}

private:
    bool doAttack() override {
        constexpr int FLIGHT = 30;
        // Unlike FatBoomSpell, this aims at the ground position itself. The large bomb hurts at
        // once where it lands, and then the small ones fly out from the same place.
        throwBomb("arrows/Bomb1", target->getNextPosition(FLIGHT), FLIGHT, [this](Vec2 place) {
            hurt(place);
            man.battle.playSound("sndBarrelExplosion");
            for (int i = 0; i < count; ++i) scatter(place);
        });
        return true;
    }

    // Throws one small bomb to a random place around the burst. The shadow gets the same start,
    // end and flight time as the bomb, so that the two stay together.
    void scatter(Vec2 from) {
        constexpr int FLIGHT = 25;
        GameEngine& battle = man.battle;
        const Vec2 to = from + battle.random.scatter(80);
        const Ref<Sprite> bomb =
            battle.effects.createAnimation(*battle.mcEffectsContainer, "arrows/Bomb", from,
                                           {.rotation = battle.visualRandom.offset(-360, 360)});
        flyingShadow(battle.scope, *battle.mcBackContainer, from, to, FLIGHT, 8);
        // The spin takes 23 ticks and the flight 25, so the bomb has stopped turning shortly
        // before it lands.
        battle.scope.tween(bomb, ticks(23), {.rotation = battle.visualRandom.offset(-60, 60)});
        upDownMove(battle.scope, bomb, to, FLIGHT, {.isScale = true, .scale = 0.7F})
            .then([this, bomb] { lieInWait(bomb); });
    }

    void lieInWait(const Ref<Sprite>& bomb) {
        GameEngine& battle = man.battle;
        battle.mcUnitsContainer->insert(bomb);
        // Each bomb draws its own wait, so they don't all go off together: a draw of 1 gives 61
        // ticks and a draw of 30 gives 90.
        battle.scope.after(ticks(60 + battle.random.integer(1, 30)), [this, bomb] {
            bomb->removeSelf();
            explode(bomb->position());
        });
    }
};

/// Fires a rocket at the most dangerous enemy, even if it is far away.
class FatRocketSpell final : public ActiveSkill {
public:
    FatRocketSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 150, .castAnim = std::string(ANIM_CAST2), .attackTime = 25}),
          damage_(damageOf(entry, man)) {}

private:
    bool hasTarget() override {
        UnitQuery query = visibleGroundEnemies(man, 1000, 1, UnitOrder::Danger);
        // The helper's query leaves out flying enemies. Clearing the flag lets the rocket pick
        // them too.
        query.noFlying = false;
        target_ = findUnit(man.battle, query);
        return target_ != nullptr;
    }
    bool doAttack() override {
        man.battle.createRocket(
            {.kind = 16,
             .from = man.position() - Vec2{0, 50},
             .target = target_,
             .team = man.team,
             .radius = ROCKET_RADIUS,
             .onHit = [this](GameUnit& unit, Vec2 burst) { hit(unit, burst); }});
        man.battle.playSound("sndDragon");
        return true;
    }
    // Called when the rocket hits, which is well after doAttack has returned.
    void hit(GameUnit& unit, Vec2 burst) {
        man.setDamage(unit, {.damage = damage_});
        // Has to follow setDamage, because it asks whether this very hit has finished the unit.
        if (isFinished(unit)) bangManParts(unit, burst, /*isPaid=*/true);
        for (const char* sound : {"sndBarrelBoom", "sndBarrelExplosion"})
            man.battle.playSound(sound);
    }

    const double damage_;
    GameUnit* target_ = nullptr;
};

/// The unit's tower fires a rocket of its own, while the unit goes on with what it does.
class FatManTowerSpell final : public ActiveSkill {
public:
    FatManTowerSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 450,
                       .castAnim = "",
                       .attackTime = 18,
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Nothing}),
          damage_(damageOf(entry, man)) {}

private:
    bool hasTarget() override {
        if (!man.parentTower) return false;
        UnitQuery query = visibleGroundEnemies(man, 400, 10, UnitOrder::Danger);
        // The range of 400 counts from the tower, which is where the rocket starts, and not from
        // the unit.
        query.centre = man.parentTower->spot;
        target_ = findUnit(man.battle, query);
        return target_ != nullptr;
    }
    // Relies on hasTarget having just found a parentTower.
    void onStart() override { man.parentTower->building().playOnce("cast"); }

    bool doAttack() override {
        if (!man.parentTower) return false;  // the unit has died, or its tower is gone
        GameEngine& battle = man.battle;
        Group& layer = *battle.mcEffectsContainer;
        // The rocket starts 78 above the tower's spot and slightly to the right: a spot at (500,
        // 300) gives (502, 222). Its picture is the "Rocket" part of the tower's own skin.
        battle.createRocket(
            {.kind = 17,
             .from = man.parentTower->spot + Vec2{2, -78},
             .target = target_,
             .team = man.team,
             .radius = ROCKET_RADIUS,
             .onHit = [this](GameUnit& unit,
                             Vec2 /*burst*/) { man.setDamage(unit, {.damage = damage_}); },
             .image = getManPart(battle, layer, man.data.towerSkin, "Rocket"),
             .parent = &layer});
        battle.playSound("sndDragon");
        return true;
    }

    const double damage_;
    GameUnit* target_ = nullptr;
};

}  // namespace

// BombSkill is only a base with a protected constructor, so it has no entry here.
void skills::addFatMan(BattleKinds& kinds) {
    kinds.spells.add("FatBoomSpell", makes<FatBoomSpell>);
    kinds.spells.add("FatStunSpell", makes<FatStunSpell>);
    kinds.spells.add("FatRocketSpell", makes<FatRocketSpell>);
    kinds.spells.add("FatManTowerSpell", makes<FatManTowerSpell>);
}

}  // namespace ravel
