// Gems, energy, cards and heroes: what is got, spent, placed and bought.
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

/// A negative amount spends. GameData hears these two first, so other listeners see the new total.
inline constexpr Event<int> ADD_GEM{"ADD_GEM"};
inline constexpr Event<int> ADD_ENERGY{"ADD_ENERGY"};
inline constexpr Event<int> ADD_COIN{"ADD_COIN"};
inline constexpr Event<int> ADD_GOLD{"ADD_GOLD"};
inline constexpr Event<const Card&> CARD_ADDED{"CARD_ADDED"};
inline constexpr Event<> ADD_NEW_CARD{"ADD_NEW_CARD"};
/// Out of a strip, and back into it; null for a hero.
inline constexpr Event<const Card*> TAKE_CARD{"TAKE_CARD"};
inline constexpr Event<const Card*> DROP_CARD_BACK{"DROP_CARD_BACK"};
inline constexpr Event<const Card&> ADD_FORGE_CARD{"ADD_FORGE_CARD"};
/// A finger takes a card out of a slot again, in the forge or at the swap stall.
inline constexpr Event<> TAKE_SLOT_CARD_EVENT{"TAKE_SLOT_CARD_EVENT"};
// In the forge: a pair lies in the slots, it was taken in and is gone, the new card is ready, and
// the player takes it.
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

/// Defined in model/, which knows what a card is.
Facts factsOf(const Card& card);

}  // namespace ravel
