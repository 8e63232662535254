// The window of everything that is sold for a limited time: who and what is in it, how long it
// still runs, and the price. The caller tells it what to show, and hears what the player decides.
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
    Order order{};  ///< the same, as the store gets it
    std::string title{};
    Seconds end = 0;      ///< 0: it has run out, and this is the last chance
    std::string tower{};  ///< the line of defenders that is shown in place of heroes
    /// Of him who stands there if a hero comes without gems: perhaps nothing. None: nobody does.
    std::optional<std::string> remark{};
    std::string picture{};   ///< a file that is shown behind all, if it can be
    std::string saleName{};  ///< what SALE_ENDED tells when the player leaves it after its end

    /// It begins to close, whether he has bought or not.
    std::function<void()> onClosing{};
};

class OfferWindow final : public Room {
public:
    OfferWindow(Game& game, OfferShow show);

private:
    void addPicture();
    void addPiles(const OfferContents& contents);
    void addPile(Group& piles, const OfferContents::Pile& pile, Vec2 place);
    void addGems(int gems, Vec2 place);
    void addHeroes();
    void addName(const std::string& words);
    void addTower();
    Task shineDown();
    Task exercise(Ref<BoneSprite> warrior, bool isShooter);
    void addGrades();
    void addGuest(const std::string& remark);
    void addShine(const Group& group, Vec2 place, float size);
    void addCount(Group& group, const std::string& count, Vec2 place);
    void addFoot();
    void eventBuy();
    void onClose() override;

    const std::shared_ptr<const OfferShow> show_;
    const Ref<Container> light_;
};

}  // namespace ravel
