// Blood effects, in the colour of a unit's category: red or green. Each effect is played once and
// then removed. An AddBlood is small and made where it is needed:
// `AddBlood(orc).add(orc.position())`.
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
    float height = 0;         ///< of a spray above its stain on the ground
    float width = 1;          ///< of a spray; 1 is its normal width
    Group* parent = nullptr;  ///< the layer; if null, the usual one for this effect
};

class AddBlood {
public:
    AddBlood(GameEngine& battle, UnitType category);
    explicit AddBlood(const GameUnit& unit);

    /// Adds a spray to the right (`side` is 1) or to the left (-1).
    void newR(Vec2 place, int side, float rotation = 0, const Spill& spill = {}) const;
    /// Adds a burst upwards.
    void newTop(Vec2 place, const Spill& spill = {}) const;
    /// Adds a stain on the ground.
    void newBot(Vec2 place, float scale = 1, Group* parent = nullptr) const;
    /// Throws a drop that flies for `time` ticks and then splashes as in `add`.
    void newPart(Vec2 from, Vec2 to, float scale, int time) const;
    /// Adds a burst upwards and three sprays to each side.
    void add(Vec2 place, float scale = 1) const;
    /// Adds a splash for something that lands at an angle: all sprays point to `side`.
    void addOnwards(Vec2 place, int side) const;
    /// Adds the splash of a squashed unit, with drops that fly far to both sides.
    void squash(Vec2 feet) const;

private:
    /// Returns the name of a random effect: `stem`, the colour's letter, and a number from 1 to
    /// `variants`.
    std::string randomName(std::string_view stem, int variants) const;

    GameEngine& battle_;
    char colourLetter_;
};

struct Fountain {
    int count = 5;  ///< pairs of sprays upwards
    int step = 2;   ///< ticks between two pairs
    float scale = 1;
};
/// For a unit that loses its head: adds a spray to each side, and then sprays upwards.
void bloodFountain(const GameUnit& unit, const Fountain& fountain = {});

/// Adds a spray for a hit, which points away from the attacker.
void addBlood(const GameUnit& unit, const GameUnit& attacker, float scale = 0.6F);

}  // namespace ravel
