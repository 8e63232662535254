#include "battle/commands/AddBlood.h"

#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "services/constants/UnitType.h"

namespace ravel {

AddBlood::AddBlood(GameEngine& battle, UnitType category)
    : battle_(battle), colour_(battle.game.roster.hasGreenBlood(category) ? 'g' : 'r') {}

AddBlood::AddBlood(const GameUnit& unit) : AddBlood(unit.battle, unit.unitType) {}

std::string AddBlood::drawName(std::string_view stem, int looks) const {
    return std::string(stem) + colour_ + std::to_string(battle_.looks.integer(1, looks));
}

void AddBlood::newR(Vec2 place, int side, float rotation, const Spill& spill) const {
    constexpr float REACH = 40;
    const auto sign = static_cast<float>(side);
    if (spill.withStain)
        newBot(place + Vec2{REACH * sign * spill.scale, spill.height}, spill.scale);
    const Ref<Sprite> spray = battle_.effects.createEffect(
        spill.parent ? *spill.parent : *battle_.mcEffectsContainer, drawName("blood/", 7), place,
        {spill.scale, rotation * sign, side});
    spray->xScale *= spill.width;
}

void AddBlood::newTop(Vec2 place, const Spill& spill) const {
    if (spill.withStain) newBot(place, spill.scale);
    const std::string name = drawName("blood/t", 3);
    battle_.effects.createEffect(spill.parent ? *spill.parent : *battle_.mcUnitsContainer, name,
                                 place, {.scale = spill.scale, .facing = battle_.looks.sign()});
}

void AddBlood::newBot(Vec2 place, float scale, Group* parent) const {
    const std::string name = drawName("blood/b", 3);
    battle_.effects.createEffect(parent ? *parent : *battle_.mcBackContainer, name, place,
                                 {.scale = scale, .facing = battle_.looks.sign()});
}

void AddBlood::newPart(Vec2 from, Vec2 to, float scale, int time) const {
    const Picture& picture =
        battle_.game.pictures.get(drawName("images/small/BloodPart_", 3) + ".png");
    const Ref<Image> drop = battle_.mcEffectsContainer->addAt<Image>(from, picture, 0.4F * scale);
    const float swollen = 1.2F * drop->yScale;
    const Toss toss{.isRotate = true, .maxScale = swollen, .height = static_cast<float>(time) / 20};
    upDownMoveNew(battle_.scope, drop, to, time, toss).then([blood = *this, drop, swollen] {
        blood.add(drop->position(), swollen);
        drop->removeSelf();
    });
}

void AddBlood::add(Vec2 place, float scale) const {
    newTop(place, {.scale = scale, .withStain = true});
    for (const int side : {-1, 1, -1, 1, -1, 1}) {
        const float rotation = battle_.looks.offset(-30, 10);
        const float size = 0.5F + static_cast<float>(battle_.looks.real());
        newR(place, side, rotation, {.scale = size * scale, .withStain = true});
    }
}

void AddBlood::addOnwards(Vec2 place, int side) const {
    newTop(place, {.withStain = true});
    for (int i = 0; i < 3; ++i) {
        const float rotation = battle_.looks.offset(-30, 10);
        const float scale = 0.5F + static_cast<float>(battle_.looks.real());
        newR(place, side, rotation, {.scale = scale, .withStain = true});
    }
}

void AddBlood::squash(Vec2 feet) const {
    Random& random = battle_.looks;
    newTop(feet, {.withStain = true});
    for (const int side : {-1, 1}) {
        for (int splash = random.integer(1, 4); splash > 0; --splash) {
            const float rotation = random.offset(-30, 10);
            const float scale = 0.5F + static_cast<float>(random.real());
            newR(feet, side, rotation, {.scale = scale, .withStain = true});
            const Vec2 from = feet + random.scatter(10);
            const Vec2 landing =
                feet + Vec2{80.F * static_cast<float>(side), 0} + random.scatter(40);
            newPart(from, landing, random.offset(3, 6) / 10, random.integer(12, 30));
        }
    }
}

void bloodFountain(const GameUnit& unit, const Fountain& fountain) {
    GameEngine& battle = unit.battle;
    const AddBlood blood(unit);
    const Vec2 heart = unit.hartPoint();
    for (const int side : {1, -1}) {
        blood.newR(heart, side, battle.looks.offset(-20, 20),
                   {.withStain = true, .height = -unit.data.hartPoint.y});
    }
    for (int i = 1; i <= fountain.count; ++i) {
        battle.scope.after(ticks(fountain.step * i), [&battle, blood, heart, fountain] {
            const Spill upwards{.scale = fountain.scale, .parent = battle.mcUnitsContainer.get()};
            for (const int side : {1, -1})
                blood.newR(heart, side, battle.looks.offset(-100, -80), upwards);
        });
    }
}

void addBlood(const GameUnit& unit, const GameUnit& attacker, float scale) {
    AddBlood(unit).newR(unit.hartPoint(), attacker.position().x > unit.position().x ? -1 : 1,
                        unit.battle.looks.offset(-20, 20),
                        {.scale = scale, .withStain = true, .height = -unit.data.hartPoint.y});
}

}  // namespace ravel
