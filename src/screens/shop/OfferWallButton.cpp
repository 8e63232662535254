/*
 * Shows an icon once the offer wall has loaded, and opens the wall when it is tapped and the
 * network is on. The constructor listens before it asks the wall to load, and also handles a wall
 * that was loaded earlier.
 */
#include "screens/shop/OfferWallButton.h"

#include "engine/Image.h"
#include "services/Localization.h"
#include "services/events/QuestEvents.h"
#include "services/online/CloudManager.h"
#include "ui/Dialogs.h"

namespace ravel {

OfferWallButton::OfferWallButton(Game& game, OfferWall& wall)
    : Scoped(game.scope), game_(game), wall_(wall) {
    game.observer.addEventListener(scope, ADD_OFFERWALL_COINS, [this](int) {
        if (icon_) game_.effects.createEffect(*this, "manEffects/HellEffect", {});
    });
    wall.init();
    game.observer.addEventListener(scope, OFFERWALL_LOAD, [this] { showIcon(); });
    if (wall.isLoaded()) {
        showIcon();
    } else {
        wall.load();
    }
}

void OfferWallButton::showIcon() {
    // The wall may report loading more than once, but there is one icon.
    if (icon_) return;
    icon_ = add<Group>();
    icon_->name = "offer wall";
    icon_->add<Image>(game_.pictures.get("mapMenu/buyMenu/OfferWall"), 1.3F);
    icon_->addAt<Text>({0, 34}, game_.texts.getText("free"),
                       game_.texts.light(22, Face::Title).fitted(110));
    icon_->onTap([this] { open(); });
    scope.tweenFrom(icon_, ms(200), {.y = -GH});
}

void OfferWallButton::open() {
    // Further taps are ignored until the network check has answered, so one check runs at a time.
    if (isAsking_) return;
    isAsking_ = true;
    game_.cloud.checkIsNetworkOn(scope, [this](bool isOn) {
        isAsking_ = false;
        if (isOn) return wall_.show();
        game_.stage.add<InfoMenu>(game_, "", game_.texts.getText("no_internet"));
    });
}

}  // namespace ravel
