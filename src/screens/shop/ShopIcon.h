// A product in the shop. It only shows the product; a tap anywhere on it calls `onBuy`.
#pragma once

#include "model/shop/Products.h"
#include "ui/BtnNew.h"

namespace ravel {

class ShopIcon final : public BtnNew {
public:
    static constexpr float HEIGHT = 490;
    /// The usual width. The shop stretches its products to suit the screen.
    static float widthOf(ShopEntry::Kind kind);

    /// `scope` owns the animations.
    ShopIcon(Game& game, Scope& scope, const ShopEntry& entry, float width, Callback onBuy);

    /// Adds a button in the upper left corner that tells what is in the product.
    void addInfoButton(Callback onTap);

private:
    void addGoods();
    void addPicture(const std::string& image, Vec2 position, float scale = 1);
    void addShine(Vec2 position, float scale = 1);
    void addCount(std::string_view icon, int count, Vec2 position);
    void addPrice();
    void addPass();
    void addPassRow(float y, std::string_view key, std::string gems);

    Game& game_;
    Scope& scope_;
    const ShopEntry entry_;
    const float width_;
    Ref<Container> light_;  // the shine behind the goods
};

}  // namespace ravel
