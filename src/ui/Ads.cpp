/*
 * Shows rewarded ads and keeps their buttons up to date. A tap on a button runs watchAd(), which
 * dims the screen and then pays out, stays silent or explains, depending on the result. Ad news,
 * allow() and beckonPlayer() all end in update(), which alone decides whether the button is
 * locked.
 */
#include "ui/Ads.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/AdNetwork.h"
#include "ui/AdBadge.h"
#include "ui/Dialogs.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr std::string_view NO_AD_TEXT = "fail_ad_none";

}  // namespace

void watchAd(Game& game, const std::string& placement, const Deed& reward) {
    // Dims the screen, because the ad may take a moment to appear.
    const auto waiting = awaitAnswer(game, NO_AD_TEXT);
    game.ads.show(game.scope, [&game, waiting, placement, reward](AdResult result) {
        // Comes before the results are told apart, so that the screen is freed in every case.
        waiting->end();
        if (result == AdResult::Earned) {
            game.analytics.send(DataSender::AD, {{"Type", std::string(DataSender::TYPE_REW)},
                                                 {"Status", 1},
                                                 {"Placement", placement}});
            return settle(game, {}, reward);
        }
        if (result == AdResult::Closed) return;
        game.analytics.send(
            DataSender::AD_NO_INTERNET,
            {{"Type", std::string(DataSender::TYPE_REW)}, {"Placement", placement}});
        game.stage.add<InfoMenu>(game, "", game.texts.getText(NO_AD_TEXT));
    });
}

AdButton::AdButton(Game& game, const Caption& caption, std::string placement, Deed reward)
    : BtnNew(game, caption, nullptr), game_(game), scope_(game.scope) {
    listen(std::move(placement), std::move(reward));
}

AdButton::AdButton(Game& game, const std::string& picture, std::string placement, Deed reward)
    : BtnNew(game, picture, nullptr), game_(game), scope_(game.scope) {
    listen(std::move(placement), std::move(reward));
}

void AdButton::listen(std::string placement, Deed reward) {
    setTapGuard(TapGuard::HastyPayment);
    // Captures the game and not the button, so the closure holds no pointer to its owner.
    returnFunction = [&game = game_, placement = std::move(placement), reward = std::move(reward)] {
        watchAd(game, placement, reward);
    };
    game_.ads.listen(scope_, [this](AdNews) { update(); });
    update();
}

void AdButton::allow(bool isAllowed) {
    isAllowed_ = isAllowed;
    update();
}

void AdButton::beckonPlayer() {
    isBeckoning_ = true;
    // shared_from_this() needs a button that a shared pointer already owns, so this can't be
    // called from a constructor.
    scope_.start(beckon(scope_, shared_from_this()));
    update();
}

void AdButton::update() {
    const bool isReady = isAllowed_ && game_.ads.isReady();
    lock(!isReady);
    // Only a pulsing button hides itself. All others are shown and hidden by their screen.
    if (isBeckoning_) isVisible = isReady;
}

void AdButton::onRemove() {
    // The pulse holds a reference to the button, which could keep it alive after its removal.
    scope_.end();
    BtnNew::onRemove();
}

}  // namespace ravel
