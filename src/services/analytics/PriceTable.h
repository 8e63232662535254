// The prices of all products in US dollars. The game owns the table. GameData uses it to calculate
// how much a player has spent, whatever the store has charged.
#pragma once

#include <map>
#include <string>

namespace ravel {

class PriceTable {
public:
    /// Throws DataError.
    explicit PriceTable(const std::string& dataFolder);

    /// Returns 0 if the product doesn't exist or doesn't count as money spent.
    double get_price(std::string_view product) const;
    /// The price for a store that has no prices of its own; 0 if the product doesn't exist.
    double storePrice(std::string_view product) const;

private:
    struct Price {
        double dollars;
        bool isCounted = true;
    };
    std::map<std::string, Price, std::less<>> prices_;
};

}  // namespace ravel
