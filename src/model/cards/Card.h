// A card that somebody holds. What it does stands in its definition, found by its name.
#pragma once

#include <string>

namespace ravel {

enum class CardKind { Defender, Grade, Item, Magic };

struct Card {
    std::string name;
    CardKind type = CardKind::Defender;
    int level = 1;

    friend bool operator==(const Card&, const Card&) = default;
};

}  // namespace ravel
