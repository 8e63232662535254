// What products cost, in US dollars. The game owns it; what the player has spent is reckoned with
// it, whatever a store has asked, through GameData::priceOf.
#pragma once

#include <map>
#include <string>

namespace ravel {

class PriceTable {
public:
    /// Throws DataError.
    explicit PriceTable(const std::string& dataFolder);

    /// 0 for what is no product, or isn't counted.
    double get_price(std::string_view product) const;
    /// For a store that has no prices of its own; 0 for what is no product.
    double storePrice(std::string_view product) const;

private:
    struct Price {
        double dollars;
        bool isCounted = true;
    };
    std::map<std::string, Price, std::less<>> prices_;
};

}  // namespace ravel
