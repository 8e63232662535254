/*
 * Translates card kinds and currencies to their names and back, and lists a card's name and level
 * as facts.
 */
#include "model/cards/Card.h"

#include <array>

#include "engine/EnumNames.h"
#include "services/events/CardEvents.h"

namespace ravel {
namespace {

// The enum value is the index, so the names must keep the order of the enumerators:
// `CardKind::Item` is 2 and gives "item". The same holds for `CURRENCIES`.
constexpr std::array<std::string_view, 4> KINDS{"defender", "grade", "item", "magic"};
constexpr std::array<std::string_view, 5> CURRENCIES{"THING_GOLD", "THING_ENERGY", "THING_GEM",
                                                     "THING_COIN", "THING_STAR"};

}  // namespace

Facts factsOf(const Card& card) { return {{"name", card.name}, {"level", card.level}}; }

std::string_view nameOf(CardKind kind) { return KINDS[static_cast<std::size_t>(kind)]; }

std::optional<CardKind> cardKindByName(std::string_view name) {
    return enumByName<CardKind>(KINDS, name);
}

std::string_view nameOf(Currency currency) {
    return CURRENCIES[static_cast<std::size_t>(currency)];
}

std::optional<Currency> currencyByName(std::string_view name) {
    return enumByName<Currency>(CURRENCIES, name);
}

}  // namespace ravel
