#include "ui/Ads.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/QuestEvents.h"
#include "services/outside/AdNetwork.h"
#include "ui/AdBadge.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

std::string_view textOf(AdResult result) {
    return result == AdResult::Closed ? "fail_ad_closed" : "fail_ad_none";
}

}  // namespace

void watchAd(Game& game, Scope& scope, const std::string& placement, Callback onEarned) {
    // Beneath the film, which may need a moment to come.
    const auto veil = scope.own(game.stage.add<TouchArea>());
    veil->swallowTouches();
    game.ads.show(scope, [&game, veil, placement, onEarned](AdResult result) {
        veil->removeSelf();
        if (result == AdResult::Earned) {
            game.analytics.send(DataSender::AD, {{"Type", std::string(DataSender::TYPE_REW)},
                                                 {"Status", 1},
                                                 {"Placement", placement}});
            return onEarned();
        }
        if (result == AdResult::Unavailable) {
            // All buttons for one are grey until the next has come.
            game.observer.dispatchEvent(ADS_STARTED);
            game.analytics.send(
                DataSender::AD_NO_INTERNET,
                {{"Type", std::string(DataSender::TYPE_REW)}, {"Placement", placement}});
        }
        game.stage.add<InfoMenu>(game, "", game.texts.getText(textOf(result)));
    });
}

AdButton::AdButton(Game& game, const Caption& caption, std::string placement, Callback onEarned)
    : BtnNew(game, caption, nullptr), game_(game), scope_(game.scope) {
    listen(std::move(placement), std::move(onEarned));
}

AdButton::AdButton(Game& game, const std::string& picture, std::string placement, Callback onEarned)
    : BtnNew(game, picture, nullptr), game_(game), scope_(game.scope) {
    listen(std::move(placement), std::move(onEarned));
}

void AdButton::listen(std::string placement, Callback onEarned) {
    returnFunction = [this, placement = std::move(placement), onEarned = std::move(onEarned)] {
        watchAd(game_, scope_, placement, onEarned);
    };
    game_.observer.addEventListener(scope_, ADS_STARTED, [this] { show(false); });
    game_.observer.addEventListener(scope_, ADS_LOADED, [this] { update(); });
    update();
}

void AdButton::allow(bool isAllowed) {
    isAllowed_ = isAllowed;
    update();
}

void AdButton::beckonPlayer() {
    isBeckoning_ = true;
    scope_.start(beckon(scope_, shared_from_this()));
    update();
}

void AdButton::update() { show(isAllowed_ && game_.ads.isReady()); }

void AdButton::show(bool isReady) {
    lock(!isReady);
    isVisible = isReady || !isBeckoning_;
}

void AdButton::onRemove() {
    scope_.end();
    BtnNew::onRemove();
}

}  // namespace ravel
