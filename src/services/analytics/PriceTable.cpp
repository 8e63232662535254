#include "services/analytics/PriceTable.h"

#include "engine/Record.h"

namespace ravel {

PriceTable::PriceTable(const std::string& dataFolder) {
    const Record file = Record::load(dataFolder + "/shop/products.json");
    // Saves may hold the ids under which split tests have sold a product.
    for (const auto& [id, product] : file["products"].members()) {
        prices_[id] = prices_[id + "_split"] =
            Price{product.get<double>("price"), product.get("isCounted", true)};
    }
    for (const auto& [id, price] : file["testPrices"].members()) prices_[id] = {price.as<double>()};
}

double PriceTable::get_price(std::string_view product) const {
    const auto found = prices_.find(product);
    return found == prices_.end() || !found->second.isCounted ? 0 : found->second.dollars;
}

double PriceTable::storePrice(std::string_view product) const {
    const auto found = prices_.find(product);
    return found == prices_.end() ? 0 : found->second.dollars;
}

}  // namespace ravel
