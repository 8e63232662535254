/*
 * Builds blood effects from sprays, bursts, stains and flying drops. Sprays and bursts can add a
 * stain through `newBot`, a drop ends in a full splash of its own, and the larger splashes are
 * random mixtures of these. An object holds only the battle and a colour letter, so it can be
 * copied into callbacks that run later.
 */
#include "battle/commands/AddBlood.h"

#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "services/constants/UnitType.h"

namespace ravel {

AddBlood::AddBlood(GameEngine& battle, UnitType category)
    : battle_(battle), colourLetter_(battle.game.roster.hasGreenBlood(category) ? 'g' : 'r') {}

AddBlood::AddBlood(const GameUnit& unit) : AddBlood(unit.battle, unit.unitType) {}

std::string AddBlood::randomName(std::string_view stem, int variants) const {
    return std::string(stem) + colourLetter_ +
           std::to_string(battle_.visualRandom.integer(1, variants));
}

void AddBlood::newR(Vec2 place, int side, float rotation, const Spill& spill) const {
    constexpr float STAIN_DISTANCE = 40;
    const auto sign = static_cast<float>(side);
    if (spill.withStain) {
        // With side -1, scale 0.5 and height 15, the stain lies 20 to the left and 15 below. It
        // goes to the usual ground layer even if `parent` is set.
        const Vec2 toStain{STAIN_DISTANCE * sign * spill.scale, spill.height};
        newBot(place + toStain, spill.scale);
    }
    Group& layer = spill.parent ? *spill.parent : *battle_.mcEffectsContainer;
    // Multiplying the rotation by the side mirrors the tilt: -90 points up for a spray to the
    // right, and so does +90 for a flipped one.
    const Ref<Sprite> spray = battle_.effects.createEffect(
        layer, randomName("blood/", 7), place,
        {.scale = spill.scale, .rotation = rotation * sign, .facing = side});
    spray->xScale *= spill.width;
}

void AddBlood::newTop(Vec2 place, const Spill& spill) const {
    if (spill.withStain) newBot(place, spill.scale);
    Group& layer = spill.parent ? *spill.parent : *battle_.mcUnitsContainer;
    const std::string name = randomName("blood/t", 3);
    battle_.effects.createEffect(layer, name, place,
                                 {.scale = spill.scale, .facing = battle_.visualRandom.sign()});
}

void AddBlood::newBot(Vec2 place, float scale, Group* parent) const {
    Group& layer = parent ? *parent : *battle_.mcBackContainer;
    const std::string name = randomName("blood/b", 3);
    battle_.effects.createEffect(layer, name, place,
                                 {.scale = scale, .facing = battle_.visualRandom.sign()});
}

void AddBlood::newPart(Vec2 from, Vec2 to, float scale, int time) const {
    const std::string name = randomName("images/small/BloodPart_", 3) + ".png";
    const Picture& picture = battle_.game.pictures.get(name);
    const Ref<Image> drop = battle_.mcEffectsContainer->addAt<Image>(from, picture, 0.4F * scale);
    // The drop starts at 0.4 of `scale`. With 0.5, that is 0.2, and the largest scale is 0.24,
    // which is also the scale of its splash.
    const float largestScale = 1.2F * drop->yScale;
    const Toss toss{
        .isRotate = true, .maxScale = largestScale, .height = static_cast<float>(time) / 20};
    // Captures a copy of this object, because a temporary AddBlood is gone when the drop lands.
    upDownMoveNew(battle_.scope, drop, to, time, toss).then([blood = *this, drop, largestScale] {
        blood.add(drop->position(), largestScale);
        drop->removeSelf();
    });
}

void AddBlood::add(Vec2 place, float scale) const {
    newTop(place, {.scale = scale, .withStain = true});
    // Each turn draws its own tilt and a size from 0.5 to 1.5 times `scale`, so sprays to the same
    // side differ. Together with the burst, one call adds seven effects and seven stains.
    for (const int side : {-1, 1, -1, 1, -1, 1}) {
        const float rotation = battle_.visualRandom.offset(-30, 10);
        const float size = 0.5F + static_cast<float>(battle_.visualRandom.real());
        newR(place, side, rotation, {.scale = size * scale, .withStain = true});
    }
}

void AddBlood::addOnwards(Vec2 place, int side) const {
    // The burst keeps its normal scale; only the sprays vary in size.
    newTop(place, {.withStain = true});
    for (int i = 0; i < 3; ++i) {
        const float rotation = battle_.visualRandom.offset(-30, 10);
        const float scale = 0.5F + static_cast<float>(battle_.visualRandom.real());
        newR(place, side, rotation, {.scale = scale, .withStain = true});
    }
}

void AddBlood::squash(Vec2 feet) const {
    Random& random = battle_.visualRandom;
    newTop(feet, {.withStain = true});
    for (const int side : {-1, 1}) {
        // The number is drawn once for each side, from 1 to 4. Each splash is a spray and a drop.
        for (int splashes = random.integer(1, 4); splashes > 0; --splashes) {
            const float rotation = random.offset(-30, 10);
            const float scale = 0.5F + static_cast<float>(random.real());
            newR(feet, side, rotation, {.scale = scale, .withStain = true});
            const Vec2 from = feet + random.scatter(10);
            const Vec2 far{80.F * static_cast<float>(side), 0};
            const Vec2 landing = feet + far + random.scatter(40);
            newPart(from, landing, random.offset(3, 6) / 10, random.integer(12, 30));
        }
    }
}

void bloodFountain(const GameUnit& unit, const Fountain& fountain) {
    GameEngine& battle = unit.battle;
    const AddBlood blood(unit);
    const Vec2 heart = unit.hartPoint();
    // The heart's y is negative above the feet: -15 means that the stain lies 15 below the heart.
    const float heartHeight = -unit.data.hartPoint.y;
    for (const int side : {1, -1}) {
        blood.newR(heart, side, battle.visualRandom.offset(-20, 20),
                   {.withStain = true, .height = heartHeight});
    }
    for (int i = 1; i <= fountain.count; ++i) {
        // By default, the pairs come after 2, 4, 6, 8 and 10 ticks. The callback holds the place
        // and not the unit, so it doesn't need the unit to exist by then.
        battle.scope.after(ticks(fountain.step * i), [&battle, blood, heart, fountain] {
            const Spill upwards{.scale = fountain.scale, .parent = battle.mcUnitsContainer.get()};
            for (const int side : {1, -1})
                blood.newR(heart, side, battle.visualRandom.offset(-100, -80), upwards);
        });
    }
}

void addBlood(const GameUnit& unit, const GameUnit& attacker, float scale) {
    // An attacker at x = 200 and a unit at 150 give -1, a spray to the left. With equal x, it goes
    // to the right.
    const int awayFromAttacker = attacker.position().x > unit.position().x ? -1 : 1;
    const float heartHeight = -unit.data.hartPoint.y;
    AddBlood(unit).newR(unit.hartPoint(), awayFromAttacker,
                        unit.battle.visualRandom.offset(-20, 20),
                        {.scale = scale, .withStain = true, .height = heartHeight});
}

}  // namespace ravel
