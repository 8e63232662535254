// The types of damage, and the ways in which a unit can be hit.
#pragma once

namespace ravel {

/// Armour reduces PHYS damage, and magic armour reduces MAGIC. Neither reduces PURE.
enum class DamageType { PHYS, MAGIC, PURE };
/// What has hit the unit. Only skills react to this.
enum class SubType { NONE, ARROW, POISON, RETURN };

}  // namespace ravel
