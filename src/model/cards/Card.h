// A card that somebody holds. What it does stands in its definition, found by its name. Cards are
// values: two equal ones can't be told apart, and need not be.
#pragma once

#include <optional>
#include <string>
#include <variant>

#include "services/constants/UnitType.h"

namespace ravel {

enum class CardKind { Defender, Grade, Item, Magic };

/// As data and saves write it.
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

/// A card that stands for an amount. Nobody holds one: it is paid out when it is granted.
struct ThingCard {
    Currency name = Currency::THING_GEM;
    int count = 0;

    friend bool operator==(ThingCard, ThingCard) = default;
};

/// Whatever can be won.
using CardRecord = std::variant<Card, ThingCard>;

}  // namespace ravel
