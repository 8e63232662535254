/*
 * Links the offer wall's service to the game through signals. `init` starts the service; once a
 * wall has loaded, the earned coins are collected, and each report of coins ends in `pay`. Closing
 * the wall loads it again for the next `show`. A failure only shows a text to testers and pays
 * nothing.
 */
#include "model/shop/OfferWall.h"

#include "engine/Record.h"
#include "services/Debuger.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/QuestEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

OfferWallService::Account readAccount(const std::string& dataFolder) {
    const Record file = Record::load(dataFolder + "/shop/offerWall.json");
    OfferWallService::Account account{file.get<int>("appId"),
                                      file.get<std::string>("securityToken")};
    file.expectNoMoreKeys();
    return account;
}

}  // namespace

OfferWall::OfferWall(Game& game, OfferWallService& service)
    : game_(game), service_(service), scope_(game.scope) {
    service.loaded.connect(scope_, [this] {
        game_.observer.dispatchEvent(OFFERWALL_LOAD);
        service_.collect();
    });
    service.closed.connect(scope_, [this] {
        game_.observer.dispatchEvent(OFFERWALL_CLOSE);
        game_.analytics.send(DataSender::OFFERWALL_HIDE);
        service_.load();
    });
    service.earned.connect(
        scope_, [this](int coins, const std::string& transaction) { pay(coins, transaction); });
    service.failed.connect(scope_, [this](const std::string& reason) {
        game_.debuger.showText("The offer wall failed: " + reason);
    });
}

void OfferWall::init() {
    if (isReady_) return;
    isReady_ = true;
    // The consent is set before `init`, so that the service has it from the start.
    service_.setConsent(game_.data.isPolicyOk);
    service_.init(readAccount(game_.folders.data));
}

void OfferWall::show() {
    service_.show();
    game_.analytics.send(DataSender::OFFERWALL_SHOW);
}

void OfferWall::pay(int coins, const std::string& transaction) {
    // A sum of 0 or less returns before the id is stored, so it doesn't take the place of the
    // latest paid transaction.
    if (coins <= 0 || transaction == game_.data.latestTransactionId) return;
    // The transaction id and the gems belong in one save. If the id were saved alone and the
    // program ended, the repeated report would be ignored and the coins lost.
    const SaveScope oneSave(game_.saves);
    game_.data.latestTransactionId = transaction;
    game_.observer.dispatchEvent(ADD_GEM, coins);
    game_.observer.dispatchEvent(ADD_OFFERWALL_COINS, coins);
    game_.analytics.send(DataSender::OFFERWALL_GIVE, {{"count", coins}});
    game_.analytics.sendDesignEvent(DataSender::OFFERWALL_GIVE, DataSender::OFFERWALL_GIVE, coins);
}

}  // namespace ravel
