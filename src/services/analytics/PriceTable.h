// What products are reckoned to cost, in US dollars, whatever a store asks for them. The game owns
// it; others ask through GameData::priceOf.
#pragma once

#include <map>
#include <string>

namespace ravel {

class PriceTable {
public:
    /// Throws DataError.
    explicit PriceTable(const std::string& dataFolder);

    /// 0 for what is no product.
    double get_price(std::string_view product) const;

private:
    std::map<std::string, double, std::less<>> prices_;
};

}  // namespace ravel
