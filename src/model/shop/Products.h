// The products that the game sells, the packs of cards, and the items on the tabs of the shop. All
// of them are read once. Reading fails if the shop offers a product without contents.
// data/shop/README.md explains the files.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace ravel {

class CardTypes;
class PassManager;
class Record;

/// Returns the product's id without its prefix. This is also the text key of its title, unless the
/// product is sold under another title.
std::string shortId(const std::string& product);

/// What a product contains. Texts are empty if it contains no pack or pass.
struct Product {
    int gems = 0;
    std::string cards{};  ///< the name of a pack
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

/// An item on a tab of the shop. Fields that the item doesn't need are empty.
struct ShopEntry {
    enum Kind { FreeGems, Gems, CardsPack, MegaPack, TypedCards, Pass };

    Kind iconType = Gems;
    std::string item{};  ///< the product; empty if the item costs gems or an ad
    std::string once{};  ///< a better product, which is sold instead until the player has bought it
    std::string pack{};
    std::string gemsImage{}, cardsImage{};
    double sale = 0;  ///< the share that the player saves, or gets in addition
    std::string title{}, info_text{}, subText{};
};

enum ShopCategory { CATEGORY_ITEMS, CATEGORY_PACKS, CATEGORY_GEMS, CATEGORY_CARD };

class Products {
public:
    Products(const std::string& dataFolder, const CardTypes& cards, const PassManager& passes);

    /// These functions throw if there is no such product or pack.
    const Product& product(const std::string& id) const;
    const CardPack& pack(const std::string& name) const;
    /// True if the product always has the same contents. The contents of other products are decided
    /// by an offer.
    bool hasFixedContents(const std::string& id) const;
    /// The text key of the product's title. There may be no such text.
    std::string titleOf(const std::string& id) const;

    /// One tab of the shop. `tabs` returns them in order from left to right.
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
