// One of the goods in the shop: a tap anywhere on it buys. It only shows what it is given; the shop
// does the selling.
#pragma once

#include "model/shop/Products.h"
#include "ui/BtnNew.h"

namespace ravel {

class ShopIcon final : public BtnNew {
public:
    static constexpr float HEIGHT = 490;
    /// Where there is more room, it may be wider.
    static float widthOf(ShopEntry::Kind kind);

    /// What turns on it belongs to `scope`.
    ShopIcon(Game& game, Scope& scope, const ShopEntry& entry, float width, Callback onBuy);

    /// At its upper left corner: tells what is in it.
    void addInfoButton(Callback onTap);

private:
    void addGoods();
    void addPicture(const std::string& image, Vec2 place, float scale = 1);
    void addShine(Vec2 place, float scale = 1);
    void addCount(std::string_view icon, int count, Vec2 place);
    void addPrice();
    void addPass();
    void addPassRow(float y, std::string_view key, std::string gems);

    Game& game_;
    Scope& scope_;
    const ShopEntry entry_;
    const float width_;
    Ref<Container> light_;  // behind all goods
};

}  // namespace ravel
