/*
 * Turns attack records into functions that carry out the attack. The constructor of AttackCommand
 * looks up the kind in COMMANDS, and the function found there copies its settings from the record
 * into a Strike. Later, execute fills in a missing target or damage and calls that Strike. Some
 * strikes hit at once; others start a flight or a delayed hit that ends ticks later. These late
 * hits hold references to the attacker, so the unit object must still exist then, even if the unit
 * is dead.
 */
#include "battle/ai/AttackCommands.h"

#include "battle/ai/Actions.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Arrows.h"
#include "battle/commands/Beams.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/Rocket.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

using Strike = AttackCommand::Strike;

/// Wraps an attack that needs a target, so that it does nothing without one.
template <class Work>
Strike aimed(Work work) {
    return [work = std::move(work)](GameUnit& man, GameUnit* target, double damage) {
        if (target) work(man, *target, damage);
    };
}

// A factor for x offsets and angles, so that they follow the side to which the unit is turned.
float facingOf(const GameUnit& man) { return static_cast<float>(man.leftOrRight()); }

// ---- melee

/// Hits the target. Ignores the given damage and uses a new random one for each blow.
Strike AtMelle(const Record& /*record*/) {
    return aimed([](GameUnit& man, GameUnit& target, double /*damage*/) {
        addBlood(target, man);
        man.setDamage(target);
    });
}

// Needs no target, since the blow is centred on the unit's fire point. Unlike AtMelle, it uses the
// given damage, the same amount for each enemy it hits.
Strike AtMelleSplash(const Record& record) {
    return [range = record.get("range", 100.F)](GameUnit& man, GameUnit*, double damage) {
        const UnitQuery around{
            .centre = man.firePoint(), .radius = range, .team = man.team, .isHarts = false};
        // The callback refers to local variables, so it may only be called before bigBumCommand
        // returns.
        bigBumCommand(man.battle, around, [&](GameUnit& enemy) {
            addBlood(enemy, man);
            man.setDamage(enemy, {.damage = damage});
        });
    };
}

/// Shows one of three remarks in a bubble. Causes no damage.
Strike SayText(const Record& /*record*/) {
    return [](GameUnit& man, GameUnit*, double /*damage*/) {
        GameEngine& battle = man.battle;
        const Vec2 place = man.position() + Vec2{65 * facingOf(man), -92};
        const Ref<Group> bubble = battle.mcEffectsContainer->addAt<Group>(place);
        // In this file visualRandom decides only about pictures, rotations and sounds, not about
        // damage. A draw of 2 shows Say2.png.
        const std::string remark = std::to_string(battle.visualRandom.integer(1, 3));
        bubble->add<Image>(battle.game.pictures.get("images/other/SayBack2.png"));
        bubble->add<Image>(battle.game.pictures.get("images/other/Say" + remark + ".png"));
        bubble->setScale(0.5F);

        // For a unit at (300, 400) with facing 1, the mouth is at (320, 340) and the bubble's
        // final place at (365, 308).
        const Vec2 mouth = man.position() + Vec2{20 * facingOf(man), -60};
        // The bubble grows out of the mouth to the place and scale it was given above, so both
        // have to be set before this call.
        battle.scope.tweenFrom(bubble, ms(200),
                               {.x = mouth.x, .y = mouth.y, .scale = 0.1F, .alpha = 0.1F});
        // Fades the bubble out after a pause and removes it only when the fade has ended.
        battle.scope.tween(bubble, ms(200), {.alpha = 0.1F}, {.delay = 1000}).then([bubble] {
            bubble->removeSelf();
        });
    };
}

// ---- projectiles

Ref<Sprite> launch(GameUnit& man, std::string_view skin) {
    // Only creates the sprite. The caller has to move it and see to its removal, which explode
    // does for bombs.
    return man.battle.effects.createAnimation(*man.battle.mcEffectsContainer, skin, man.firePoint(),
                                              {.facing = man.leftOrRight()});
}

Strike AtDistArrow(const Record& record) {
    // The settings are copied out of the record, because the strike is used long after the record
    // has been read.
    return aimed(
        [skin = record.get<std::string>("skin", "arrows/Arrow"),
         isAxe = record.get("isAxe", false)](GameUnit& man, GameUnit& target, double damage) {
            shootArrow(man, target, skin, {.damage = damage}, isAxe);
            const int sound = man.battle.visualRandom.integer(1, 3);
            man.battle.playSound("archer_shoot" + std::to_string(sound));
        });
}

// Ends the flight of a bomb. The blast is centred on the bomb and not on the target, so a target
// that has walked away may escape. The damage doesn't shrink with the distance.
void explode(GameUnit& man, Node& bomb, double damage) {
    GameEngine& battle = man.battle;
    const Vec2 place = bomb.position();
    const UnitQuery blast{.centre = place,
                          .radius = 80,
                          .team = man.team,
                          .count = 100,
                          .noFlying = true,
                          .noSpirits = true};
    bigBumCommand(battle, blast,
                  [&](GameUnit& enemy) { man.setDamage(enemy, {.damage = damage}); });

    bombBlast(battle, place);
    bomb.removeSelf();
}

/// Throws a bomb at the target's current position, not ahead of it. A moving target can still be
/// hit by the explosion.
Strike AtDistBomb(const Record& record) {
    return aimed([skin = record.get<std::string>("skin", "arrows/Bomb")](
                     GameUnit& man, GameUnit& target, double damage) {
        GameEngine& battle = man.battle;
        const Ref<Sprite> bomb = launch(man, skin);
        battle.scope.tween(bomb, ticks(28), {.rotation = 180 + battle.visualRandom.offset(1, 540)});
        // The damage was settled at the throw and is copied into the callback, which runs when the
        // flight ends.
        upDownMove(battle.scope, bomb, target.getNextPosition(1), 30, {.isScale = true, .scale = 1})
            .then([&man, bomb, damage] { explode(man, *bomb, damage); });
        battle.playSound("sndBarrel");
    });
}

/// The unit throws the bomb that its figure holds.
Strike AtDistGirlBomb(const Record& record) {
    return aimed([part = record.get<std::string>("part", "Bomb")](GameUnit& man, GameUnit& target,
                                                                  double damage) {
        constexpr int FLIGHT = 25;
        GameEngine& battle = man.battle;
        // Takes the part from the unit's own skin, with the same random skin choices, so that the
        // flying bomb matches the figure.
        const Ref<Sprite> bomb = getManPart(battle, *battle.mcEffectsContainer, man.data.skin, part,
                                            man.look.base().skinRandomArray);
        // The part depends on the unit's skin, so a wrong name shows up with the first throw and
        // not when the record is read.
        if (!bomb) throw DataError(man.data.skin + " has no part " + part);
        bomb->setPosition(man.firePoint());
        bomb->play();
        battle.scope.tween(bomb, ticks(28),
                           {.rotation = battle.visualRandom.offset(360, 720) * facingOf(man)});
        // FLIGHT is used twice: as the look-ahead for the target's position and as the duration.
        // Both must agree, or the bomb lands before or behind a walking target.
        upDownMoveNew(battle.scope, bomb, target.getNextPosition(FLIGHT), FLIGHT,
                      {.maxScale = bomb->yScale * 2})
            .then([&man, bomb, damage] { explode(man, *bomb, damage); });
    });
}

/// Fires a rocket at the target. If there is no target, the rocket searches for one.
Strike AtDistRocket(const Record& record) {
    // Isn't wrapped in aimed, because a rocket may start without a target. Without a "type" in the
    // record, the unit's own type chooses the rocket. The start angle is 90 for facing 1 and -90
    // for facing -1.
    return [kind = record.maybe<int>("type")](GameUnit& man, GameUnit* target, double damage) {
        man.battle.createRocket({.kind = kind.value_or(man.data.type),
                                 .from = man.firePoint(),
                                 .startAngle = 90 * facingOf(man),
                                 .target = target,
                                 .team = man.team,
                                 .radius = 30,
                                 .onHit = [&man, damage](GameUnit& enemy, Vec2 /*burst*/) {
                                     man.setDamage(enemy, {.damage = damage});
                                 }});
    };
}

// ---- lightning

Strike AtDistLight(const Record& /*record*/) {
    // The damage is dealt at once; the line is only a picture and has no flight time.
    return aimed([](GameUnit& man, GameUnit& target, double damage) {
        createLineEffect(man.battle, "light/YellowLight", man.firePoint(), target.hartPoint());
        target.showEffect("effLightY", {});
        man.setDamage(target, {.damage = damage});
        man.battle.playSound("sndLight");
    });
}

// Waits twice for 5 ticks: the bolt appears after the first wait, the damage follows after the
// second. The target is hit wherever it is by then.
Task strikeFromTheSky(GameUnit& man, GameUnit& target, double damage) {
    GameEngine& battle = man.battle;
    co_await ticks(5);
    // Read after the first wait, so that the bolt meets a walking target. Dust and flash stay at
    // this place even if the target moves on.
    const Vec2 place = target.position();
    createLineEffect(battle, "eff/25YLight", place - Vec2{0, 200}, place, {.length = 180});
    co_await ticks(5);
    man.setDamage(target, {.damage = damage});
    battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", place, {.scale = 0.8F});
    createFlash(battle, place);
}

Strike AtDistLightUp(const Record& record) {
    return aimed([isShowEffect = record.get("isShowEffect", false)](GameUnit& man, GameUnit& target,
                                                                    double damage) {
        if (isShowEffect) {
            // An additional beam that rises from the attacker. It causes no damage.
            createLineEffect(man.battle, "light/16YLight", man.firePoint(),
                             man.firePoint() + Vec2{50 * facingOf(man), -200});
        }
        man.battle.playSound("magic_lightning");
        man.battle.scope.start(strikeFromTheSky(man, target, damage));
    });
}

// `from` is only the start of the picture. The damage is dealt in the name of `man`, also on later
// hops.
void strikeWithLightning(GameUnit& man, const GameUnit& from, GameUnit& to, double damage) {
    createLightJump("light/MageLight", from, to);
    man.setDamage(to, {.damage = damage});
}

/// Lightning that hops from enemy to enemy. All targets are chosen at the start, and each hop
/// causes a tenth less damage.
Strike AtDistMultyLight(const Record& record) {
    constexpr int TICKS_PER_HOP = 5;
    constexpr double LEFT_AFTER_HOP = 0.9;
    constexpr float LONGEST_HOP = 200;
    return aimed([count = record.get("count", 1)](GameUnit& man, GameUnit& target, double damage) {
        const GameUnit* from = &man;
        int delay = 1;
        for (GameUnit* to : getMultyEnemys(man, target, count, LONGEST_HOP)) {
            // Copies the pointers and the damage, because the loop changes all three before the
            // callback runs. The hops follow after 1, 6 and 11 ticks, and so on.
            man.battle.scope.after(ticks(delay), [&man, from, to, damage] {
                strikeWithLightning(man, *from, *to, roundUp(damage));
            });
            from = to;
            delay += TICKS_PER_HOP;
            // Carries on the unrounded value: a damage of 15 gives 15, 13.5 and 12.15, and roundUp
            // is applied to each hop separately.
            damage *= LEFT_AFTER_HOP;
        }
    });
}

// Connects the value of "command" in a record with the function that reads the other keys of that
// kind.
struct Kind {
    std::string_view name;
    Strike (*read)(const Record&);
};
// A new kind of attack needs an entry here. The names occur in the data, so renaming one makes the
// records that use it fail.
constexpr Kind COMMANDS[]{
    {"AtMelle", AtMelle},
    {"AtMelleSplash", AtMelleSplash},
    {"SayText", SayText},
    {"AtDistArrow", AtDistArrow},
    {"AtDistBomb", AtDistBomb},
    {"AtDistGirlBomb", AtDistGirlBomb},
    {"AtDistRocket", AtDistRocket},
    {"AtDistLight", AtDistLight},
    {"AtDistLightUp", AtDistLightUp},
    {"AtDistMultyLight", AtDistMultyLight},
};

}  // namespace

AttackCommand::AttackCommand(Record record)
    : sound(record.maybe<std::string>("sound")), soundTime(record.get("soundTime", 0)) {
    const Kind* kind = std::ranges::find(COMMANDS, record.get<std::string>("command"), &Kind::name);
    // This has to throw, since `kind` points past the end of the table here and is used in the
    // next line.
    if (kind == std::end(COMMANDS)) record["command"].fail("there is no such command");
    strike_ = kind->read(record);
    // Must come last, when all known keys have been read. It reports a misspelt key, which would
    // otherwise go unnoticed: with "rnge" instead of "range", a splash would quietly keep its
    // default of 100.
    record.expectNoMoreKeys();
}

// The target can still be null if the unit has no current one; strikes made with aimed then do
// nothing. A given damage of 0 stays 0, because only a missing value is replaced.
void AttackCommand::execute(GameUnit& man, GameUnit* target, std::optional<double> damage) const {
    strike_(man, target ? target : man.currentTarget, damage ? *damage : man.getDemage());
}

// Reads the record anew with each call, so callers such as ShootingState keep the result.
AttackCommand distAttackOf(const GameUnit& man) {
    if (man.data.distAttackCommand) return AttackCommand(*man.data.distAttackCommand);
    throw DataError("Man" + std::to_string(man.data.type) + " has nothing to shoot with");
}

Action ActAttack(GameUnit& man, const AttackCommand& command, GameUnit& target) {
    // The damage is stored in the action itself, so a copy made before the first call chooses its
    // own. AtMelle ignores the value.
    return act([&man, &command, &target, damage = std::optional<double>()]() mutable {
        if (!damage) damage = man.getDemage();
        command.execute(man, &target, damage);
    });
}

}  // namespace ravel
