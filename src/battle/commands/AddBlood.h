// What creatures spill, red or green by their category. Every piece plays once and goes by itself.
// An AddBlood is a light value, made where it is needed: `AddBlood(orc).add(orc.position())`.
#pragma once

#include "engine/Geometry.h"
#include "services/constants/UnitType.h"

namespace ravel {

class GameEngine;
class GameUnit;
class Group;

struct Spill {
    float scale = 1;
    bool withStain = false;
    float height = 0;         ///< of a spray above the ground, on which its stain lies
    float width = 1;          ///< of a spray, as a share of its own
    Group* parent = nullptr;  ///< none: the layer in which such a piece usually lies
};

class AddBlood {
public:
    AddBlood(GameEngine& battle, UnitType category);
    explicit AddBlood(const GameUnit& unit);

    /// A spray to the right (1) or left (-1).
    void newR(Vec2 place, int side, float rotation = 0, const Spill& spill = {}) const;
    /// A burst upwards.
    void newTop(Vec2 place, const Spill& spill = {}) const;
    /// A stain on the ground.
    void newBot(Vec2 place, float scale = 1, Group* parent = nullptr) const;
    /// A drop that flies for `time` ticks and gushes where it lands.
    void newPart(Vec2 from, Vec2 to, float scale, int time) const;
    /// A full gush: a burst, and three sprays to either side.
    void add(Vec2 place, float scale = 1) const;
    /// A gush where something thrown has landed: all sprays go on to that side.
    void addOnwards(Vec2 place, int side) const;
    /// All that is left of somebody who was squashed there: it flies far to either side.
    void squash(Vec2 feet) const;

private:
    /// `stem`, the colour's letter, and a number from 1 to `looks`.
    std::string randomName(std::string_view stem, int variants) const;

    GameEngine& battle_;
    char colourLetter_;
};

struct Fountain {
    int count = 5;  ///< pairs of sprays upwards
    int step = 2;   ///< ticks between them
    float scale = 1;
};
/// For a unit that loses its head: one spray to either side, and then those upwards.
void bloodFountain(const GameUnit& unit, const Fountain& fountain = {});

/// The splash of a hit, away from the attacker.
void addBlood(const GameUnit& unit, const GameUnit& attacker, float scale = 0.6F);

}  // namespace ravel
