// The window of an offer that is sold for a limited time: its heroes and cards, the time left and
// the price. The caller says what it shows, and is told when it closes.
#pragma once

#include "model/shop/Offer.h"
#include "model/shop/Orders.h"
#include "services/state/Calendar.h"
#include "ui/Room.h"

namespace ravel {

class BoneSprite;
class Image;

struct OfferShow {
    Offer offer{};
    Order order{};  ///< the offer as an order for the store
    std::string title{};
    Seconds end = 0;      ///< 0: the offer has run out, and this is the last chance
    std::string tower{};  ///< the tower that is shown in place of heroes
    /// What the seller says; may be empty. He says nothing if the offer contains gems. In an offer
    /// with heroes, he appears only if this is set and there are no gems; with a tower, never.
    std::optional<std::string> remark{};
    std::string picture{};  ///< path of a background picture; ignored if it can't be read
    /// Sent with SALE_ENDED if the window closes after `end` without a purchase.
    std::string saleName{};

    /// Called when the window begins to close, whether the player has bought or not.
    std::function<void()> onClosing{};
};

class OfferWindow final : public Room {
public:
    OfferWindow(Game& game, OfferShow show);

private:
    void addPicture();
    void addPiles(const OfferContents& contents);
    void addPile(Group& piles, const OfferContents::Pile& pile, Vec2 position);
    void addGems(int gems, Vec2 position);
    void addHeroes();
    void addName(const std::string& words);
    void addTower();
    Task shineDown();
    Task exercise(Ref<BoneSprite> warrior, bool isShooter);
    void addGrades();
    void addGuest(const std::string& remark);
    void addShine(const Group& group, Vec2 position, float size);
    void addCount(Group& group, const std::string& count, Vec2 position);
    void addFoot();
    void eventBuy();
    void onClose() override;

    const std::shared_ptr<const OfferShow> show_;
    const Ref<Container> light_;
};

}  // namespace ravel
