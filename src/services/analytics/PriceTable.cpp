/*
 * Loads the dollar prices into one map. Both lookups read it and differ just for products that
 * don't count as spending: at 4.99 dollars, `storePrice` returns 4.99 and `get_price` returns 0.
 */
#include "services/analytics/PriceTable.h"

#include "engine/Record.h"

namespace ravel {

PriceTable::PriceTable(const std::string& dataFolder) {
    const Record file = Record::load(dataFolder + "/shop/products.json");
    // Split tests have sold products under ids that end with "_split". Saves may still contain
    // them.
    for (const auto& [id, product] : file["products"].members()) {
        const Price price{.dollars = product.get<double>("price"),
                          .isCounted = product.get("isCounted", true)};
        prices_[id] = price;
        prices_[id + "_split"] = price;
    }
    // Runs last, so a test price replaces a product's price under the same id. It also makes the
    // product counted, since `isCounted` falls back to true.
    for (const auto& [id, dollars] : file["testPrices"].members())
        prices_[id] = {.dollars = dollars.as<double>()};
}

double PriceTable::get_price(std::string_view product) const {
    const auto found = prices_.find(product);
    const bool isCounted = found != prices_.end() && found->second.isCounted;
    return isCounted ? found->second.dollars : 0;
}

double PriceTable::storePrice(std::string_view product) const {
    const auto found = prices_.find(product);
    return found == prices_.end() ? 0 : found->second.dollars;
}

}  // namespace ravel
