// Events for gems, energy, cards and heroes that the player gets, spends, places or buys.
#pragma once

#include "services/constants/UnitType.h"
#include "services/events/Observer.h"

namespace ravel {

struct Card;

struct HeroCardPlaced {
    std::string slot;
    const Card& card;
    std::string hero;
};
struct UnitCardPlaced {
    std::string slot;
    const Card& card;
    UnitType unitType;
};

/// A negative amount is spent. GameData receives ADD_GEM and ADD_ENERGY before all other listeners,
/// so these see the new total.
inline constexpr Event<int> ADD_GEM{"ADD_GEM"};
inline constexpr Event<int> ADD_ENERGY{"ADD_ENERGY"};
inline constexpr Event<int> ADD_COIN{"ADD_COIN"};
inline constexpr Event<int> ADD_GOLD{"ADD_GOLD"};
inline constexpr Event<const Card&> CARD_ADDED{"CARD_ADDED"};
inline constexpr Event<> ADD_NEW_CARD{"ADD_NEW_CARD"};
/// The player drags a card or hero out of a strip, or it returns there. The data is null for a
/// hero.
inline constexpr Event<const Card*> TAKE_CARD{"TAKE_CARD"};
inline constexpr Event<const Card*> DROP_CARD_BACK{"DROP_CARD_BACK"};
inline constexpr Event<const Card&> ADD_FORGE_CARD{"ADD_FORGE_CARD"};
/// The player drags a card out of a slot of the forge or of the swap stall.
inline constexpr Event<> TAKE_SLOT_CARD_EVENT{"TAKE_SLOT_CARD_EVENT"};
// The steps of the forge: two matching cards lie in the slots; the forge takes them; gems or an ad
// end the wait early; the player takes the new card.
inline constexpr Event<> GRADE_ENABLED_EVENT{"GRADE_ENABLED_EVENT"};
inline constexpr Event<> GRADE_EVENT{"GRADE_EVENT"};
inline constexpr Event<> READY_EVENT{"READY_EVENT"};
inline constexpr Event<> END_EVENT{"END_EVENT"};
inline constexpr Event<std::string> ADD_HERO{"ADD_HERO"};
inline constexpr Event<HeroCardPlaced> ADD_HERO_CARD{"ADD_HERO_CARD"};
inline constexpr Event<const Card&> ADD_TOWER_CARD{"ADD_TOWER_CARD"};
inline constexpr Event<UnitCardPlaced> ADD_UNIT_CARD{"ADD_UNIT_CARD"};
inline constexpr Event<std::string> BUY_HERO{"BUY_HERO"};
inline constexpr Event<> BUY_CARDS{"BUY_CARDS"};
inline constexpr Event<int> BUY_GEMS{"BUY_GEMS"};
inline constexpr Event<> VIP_PASS_BUY_EVENT{"VIP_PASS_BUY_EVENT"};
inline constexpr Event<std::string> SALE_ENDED{"SALE_ENDED"};

/// Defined in model/, where Card is known.
Facts factsOf(const Card& card);

}  // namespace ravel
