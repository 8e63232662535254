// What is sold: the catalogue of products with what each contains, the packs of cards, and the
// goods on the shop's tabs. Read once; whatever the shop offers is sure to contain something.
// data/shop/README.md explains it.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace ravel {

class CardTypes;
class PassManager;
class Record;

/// The part of a product's id that is also the key of its title.
std::string shortId(const std::string& product);

/// What the player gets at once. Empty texts: none.
struct Product {
    int gems = 0;
    std::string cards{};  ///< a pack
    std::string pass{};
};

struct CardPack {
    struct Share {
        std::string deck;
        int count = 0;
    };

    int packGemsCost = 0;  ///< 0: not sold for gems
    std::vector<Share> packData{};

    int cardsCountNum() const;
};

/// One thing on a tab of the shop. Texts are empty where it has none.
struct ShopEntry {
    enum Kind { FreeGems, Gems, CardsPack, MegaPack, TypedCards, Pass };

    Kind iconType = Gems;
    std::string item{};  ///< the product; none for what costs gems or a film
    std::string once{};  ///< a better one that takes its place until it was bought
    std::string pack{};
    std::string gemsImage{}, cardsImage{};
    double sale = 0;  ///< the share that is saved, or that comes on top
    std::string title{}, info_text{}, subText{};
};

enum ShopCategory { CATEGORY_ITEMS, CATEGORY_PACKS, CATEGORY_GEMS, CATEGORY_CARD };

class Products {
public:
    Products(const std::string& dataFolder, const CardTypes& cards, const PassManager& passes);

    /// Throws if there is no such product or pack.
    const Product& product(const std::string& id) const;
    const CardPack& pack(const std::string& name) const;
    /// Whether the product is the same for everybody. Else what is in it stands in an offer.
    bool hasFixedContents(const std::string& id) const;

    /// From left to right.
    struct Tab {
        std::string name, image;
        std::vector<ShopEntry> entries{};
    };
    const std::vector<Tab>& tabs() const { return tabs_; }

private:
    void readWindow(const Record& file);
    ShopEntry readEntry(const Record& record) const;

    std::map<std::string, Product> products_;
    std::map<std::string, CardPack> packs_;
    std::vector<Tab> tabs_;
};

}  // namespace ravel
