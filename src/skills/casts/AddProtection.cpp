/*
 * Tops the unit's armour up to the defined value with a layer that belongs to the effect.
 */
#include "skills/casts/AddProtection.h"

#include "battle/units/GameUnit.h"

namespace ravel {

AddProtection::AddProtection(GameUnit& man, const CastData& data)
    : ShownCast(man, "AddProtection", data) {
    // With 90 defined and 20 present, the layer is 70.
    man.armor.add(this, definition.armor - man.armor);
}

void AddProtection::undo() {
    ShownCast::undo();
    man.armor.remove(this);
}

}  // namespace ravel
