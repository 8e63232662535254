/*
 * Loads the packs, products and shop tabs from three files, then answers lookups by id or name.
 * Each stage relies on the one before it: a product's pack must already be in `packs_`, and an
 * entry's product in `products_`, so the constructor must keep this order. The passes must be
 * filled even earlier, because a pass product takes its contents from them. After the constructor
 * nothing changes these tables.
 */
#include "model/shop/Products.h"

#include "engine/Record.h"
#include "model/cards/CardTypes.h"
#include "model/shop/PassManager.h"

namespace ravel {
namespace {

CardPack readPack(const Record& record, const CardTypes& types) {
    CardPack pack{.packGemsCost = record.get("packGemsCost", 0)};
    for (const auto& [deck, count] : record["packData"].members()) {
        // Decks are checked while the file is read, so a wrong name fails at loading and not when
        // a bought pack is granted.
        if (!types.hasDeck(deck)) count.fail("there is no such deck");
        pack.packData.push_back({deck, count.as<int>()});
    }
    record.expectNoMoreKeys();
    return pack;
}

Product readProduct(const Record& record, const PassManager& passes) {
    Product product{.gems = record.get("gems", 0),
                    .cards = record.get<std::string>("cards", ""),
                    .pass = record.get<std::string>("pass", "")};
    for (const char* key : {"price", "isCounted"}) record.ignore(key);  // read by the price table
    record.expectNoMoreKeys();
    if (product.pass.empty()) return product;
    // The pass alone decides the contents. If the record says 50 gems and the pass 100, the
    // product has 100.
    const PassKind& pass = passes.data(product.pass);
    return {.gems = pass.gems, .cards = pass.cards.value_or(""), .pass = product.pass};
}

}  // namespace

std::string shortId(const std::string& product) {
    constexpr std::string_view PREFIX = "com.tavrune.";
    // Cuts 12 characters without comparing them. A shorter id makes `substr` throw
    // std::out_of_range.
    return product.substr(PREFIX.size());
}

int CardPack::cardsCountNum() const {
    int sum = 0;
    for (const Share& share : packData) sum += share.count;
    return sum;
}

Products::Products(const std::string& dataFolder, const CardTypes& cards,
                   const PassManager& passes) {
    const Record packs = Record::load(dataFolder + "/shop/packs.json");
    for (const auto& [name, record] : packs["packs"].members())
        packs_[name] = readPack(record, cards);
    const Record catalogue = Record::load(dataFolder + "/shop/products.json");
    for (const auto& [id, record] : catalogue["products"].members()) {
        const Product product = readProduct(record, passes);
        if (!product.cards.empty()) pack(product.cards);  // throws if there is no such pack
        products_[id] = product;
    }
    readWindow(Record::load(dataFolder + "/shop/window.json"));
}

void Products::readWindow(const Record& file) {
    for (const Record& record : file["tabs"].items()) {
        Tab& tab = tabs_.emplace_back(
            Tab{record.get<std::string>("name"), record.get<std::string>("image")});
        for (const Record& entry : record["entries"].items())
            tab.entries.push_back(readEntry(entry));
        record.expectNoMoreKeys();
    }
    file.expectNoMoreKeys();
    // The last category is 3, so there must be 4 tabs. Only their number is checked, not their
    // order in the file.
    constexpr std::size_t TAB_COUNT = CATEGORY_CARD + 1;
    if (tabs_.size() != TAB_COUNT) file.fail("the shop has other tabs");
}

ShopEntry Products::readEntry(const Record& record) const {
    // The position in this list becomes the `Kind`, so the names must stay in the order of that
    // enum. "TYPE_CARDS_PACK" has index 2, which is `CardsPack`.
    const int kind = record.choice("iconType", {"TYPE_ADS", "crystals", "TYPE_CARDS_PACK",
                                                "TYPE_MEGA_PACK", "TYPE_TYPED_CARDS", "TYPE_PASS"});
    ShopEntry entry{.iconType = static_cast<ShopEntry::Kind>(kind),
                    .item = record.get<std::string>("item", ""),
                    .once = record.get<std::string>("once", ""),
                    .pack = record.get<std::string>("pack", ""),
                    .gemsImage = record.get<std::string>("gems", ""),
                    .cardsImage = record.get<std::string>("cards", ""),
                    .sale = record.get("sale", 0.0),
                    .info_text = record.get<std::string>("info_text", ""),
                    .subText = record.get<std::string>("subText", "")};
    // `once` comes last, so its pack replaces that of `item`, and both replace the record's own
    // "pack". A product with gems only leaves the pack empty.
    for (const std::string& id : {entry.item, entry.once}) {
        if (id.empty()) continue;
        const Product& content = product(id);
        if (content.gems == 0 && content.cards.empty()) record.fail(id + " contains nothing");
        entry.pack = content.cards;
    }
    const std::string usualTitle = entry.item.empty() ? entry.pack : shortId(entry.item);
    entry.title = record.get<std::string>("title", usualTitle);
    record.expectNoMoreKeys();
    return entry;
}

// The reference stays valid as long as this object, since map entries don't move and none are
// removed.
const Product& Products::product(const std::string& id) const {
    const auto found = products_.find(id);
    if (found == products_.end()) throw DataError("There is no product " + id);
    return found->second;
}

// Unlike `product`, this accepts an unknown id and returns false.
bool Products::hasFixedContents(const std::string& id) const {
    const auto found = products_.find(id);
    if (found == products_.end()) return false;
    const Product& content = found->second;
    return content.gems > 0 || !content.cards.empty() || !content.pass.empty();
}

std::string Products::titleOf(const std::string& id) const {
    for (const Tab& tab : tabs_) {
        for (const ShopEntry& entry : tab.entries) {
            // Both products of an entry share its title. The first match from the left wins.
            if (id == entry.item || id == entry.once) return entry.title;
        }
    }
    return shortId(id);
}

const CardPack& Products::pack(const std::string& name) const {
    const auto found = packs_.find(name);
    if (found == packs_.end()) throw DataError("There is no pack " + name);
    return found->second;
}

}  // namespace ravel
