/*
 * Moves an invisible centre across the field and strikes around it at a fixed rhythm. A tween
 * moves the centre while the task `blow` calls `strike`, and both share the node, so each strike
 * happens where the tornado is at that moment. A strike throws up a trinket, damages the units
 * around and may tear some apart. Trinkets and torn parts both end in `whirl`, which removes them.
 */
#include "battle/commands/Tornado.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"

namespace ravel {
namespace {

constexpr int STRIKES = 90, PERIOD = 5;  ///< PERIOD: ticks between two strikes
constexpr int WHIRLING = 150;

/// Moves the object upwards and around `centre` in a widening spiral, until it has faded.
void whirl(GameEngine& battle, const Ref<Node>& object, Vec2 centre) {
    constexpr float STEP = 10, FLATNESS = 0.6F;
    const Vec2 start = object->position() - centre;
    const float startRadius = start.length();
    const float startAngle = angleOf(start);
    const float spin = battle.visualRandom.offset(-20, 20);
    const float climb = 0.08F * (1 + static_cast<float>(battle.visualRandom.real()) / 2);
    const auto move = [=](float share) {
        // Over the whole flight this makes 1500 degrees, a little more than four turns. The radius
        // grows by 1500 / 30 = 50, and the object climbs at least 1500 * 0.08 = 120.
        const float turned = share * WHIRLING * STEP;
        const float radius = startRadius + turned / 30;
        const Vec2 round = direction(startAngle + turned) * radius;
        object->setPosition(centre + Vec2{round.x, round.y * FLATNESS - turned * climb});
        object->rotation += spin;
        // Stays opaque for the first two thirds, then fades evenly to nothing.
        object->alpha = std::min(1.F, 3 * (1 - share));
    };
    battle.scope.animate(ticks(WHIRLING), move).then([object] { object->removeSelf(); });
}

// Replaces the unit with a copy taken to pieces, which jump aside and then whirl. The unit is
// deleted last, because the blood and the copy are still made from it.
void tearApart(GameUnit& man, const Ref<Node>& centre) {
    GameEngine& battle = man.battle;
    AddBlood(man).newTop(man.position(),
                         {.withStain = true, .parent = battle.mcEffectsContainer.get()});
    const Ref<BoneSprite> copy = createManCopy(man, *battle.mcUnitsContainer);
    for (const Ref<Image>& part : getParts(*copy, *battle.mcEffectsContainer)) {
        const Vec2 size = part->bounds().size();
        // Drops scraps with an area under 25, such as 4 by 6.
        const bool isTiny = size.x * size.y < 25;
        if (part->name == "Shadow" || isTiny) {
            part->removeSelf();
            continue;
        }
        const float x = part->x + battle.visualRandom.offset(-40, 40);
        const float y = part->y - battle.visualRandom.offset(1, 80);
        // The centre is read after the jump, so the part circles the place the tornado has reached
        // by then and doesn't follow it further.
        battle.scope.tween(part, ticks(5), {.x = x, .y = y}).then([&battle, part, centre] {
            whirl(battle, part, centre->position());
        });
    }
    man.deleteIt();
}

void strike(GameEngine& battle, const Ref<Node>& centre, double damage) {
    Random& random = battle.visualRandom;
    Group& layer = *battle.mcEffectsContainer;
    const Vec2 place = centre->position();
    const Vec2 near = random.scatter(20);
    whirl(battle, battle.effects.createAnimation(layer, random.pick(TRINKETS), place + near),
          place);

    const UnitQuery around{.centre = place, .radius = 80};
    bigBumCommand(battle, around, [&](GameUnit& unit) {
        const bool canBeTornApart =
            !unit.isFlying && !unit.isSpirit && !battle.game.roster.isSpecial(unit.data.type);
        // Compares the plain damage with the remaining health. A unit torn apart doesn't go
        // through `haveDemage`; flying units, spirits and special types do, even if the blow is
        // deadly.
        if (unit.hp <= damage && canBeTornApart) return tearApart(unit, centre);
        unit.haveDemage({.damage = damage, .damageType = DamageType::MAGIC});
    });

    const Vec2 nearer = random.scatter(5);
    battle.effects.createEffect(layer, random.chance(0.5) ? "effYFlame" : "effGornSpark",
                                place + nearer, {.facing = random.sign()});
}

Task blow(GameEngine& battle, Ref<Node> centre, double damage) {
    for (int i = 0; i < STRIKES; ++i) {
        // The tick of the strike itself counts too, so waiting 4 ticks puts strikes 5 apart. After
        // 90 of them, 450 ticks have passed, just as long as the centre's tween in `raiseTornado`.
        co_await ticks(PERIOD - 1);
        strike(battle, centre, damage);
    }
    centre->removeSelf();
}

}  // namespace

Ref<Node> raiseTornado(GameEngine& battle, Vec2 from, Vec2 to, double damage) {
    const Ref<Node> centre = battle.scope.own(battle.mcEffectsContainer->addAt<Group>(from));
    centre->name = "tornado";
    battle.scope.tween(centre, ticks(STRIKES * PERIOD), {.x = to.x, .y = to.y});
    battle.scope.start(blow(battle, centre, damage));
    battle.playSound("mage_tornado");
    return centre;
}

}  // namespace ravel
