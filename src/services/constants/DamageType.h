// How a hit hurts, and how it came.
#pragma once

namespace ravel {

/// Armour lessens PHYS, magic armour MAGIC, and nothing PURE.
enum class DamageType { PHYS, MAGIC, PURE };
/// Only skills and status effects care how a hit came.
enum class SubType { NONE, ARROW, POISON, RETURN };

}  // namespace ravel
