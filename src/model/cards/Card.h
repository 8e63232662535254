// A card that somebody owns: a tower, a spell, equipment for a hero, or training for the fighters
// of towers. What it does is defined by the CardDefinition with the same name. Cards are values:
// two equal cards can't be distinguished, and nothing needs to distinguish them.
#pragma once

#include <optional>
#include <string>
#include <variant>

#include "services/constants/UnitType.h"

namespace ravel {

/// In this order: towers, training for their fighters, equipment for heroes, and spells.
enum class CardKind { Defender, Grade, Item, Magic };

/// Returns the name that data and saves use for this kind.
std::string_view nameOf(CardKind kind);
std::optional<CardKind> cardKindByName(std::string_view name);

struct Card {
    std::string name;
    CardKind type = CardKind::Defender;
    int level = 1;

    friend bool operator==(const Card&, const Card&) = default;
};

enum class Currency { THING_GOLD, THING_ENERGY, THING_GEM, THING_COIN, THING_STAR };

std::string_view nameOf(Currency currency);
std::optional<Currency> currencyByName(std::string_view name);

/// A card that stands for an amount, such as 10 gems. Nobody owns such a card, because its amount
/// is paid out at once.
struct ThingCard {
    Currency name = Currency::THING_GEM;
    int count = 0;

    friend bool operator==(ThingCard, ThingCard) = default;
};

/// Anything that can be won: a card or an amount.
using CardRecord = std::variant<Card, ThingCard>;

}  // namespace ravel
