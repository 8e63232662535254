#include "app/SignIn.h"

#include "app/Starter.h"
#include "engine/Device.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/online/BackEndWatch.h"
#include "model/online/CloudSave.h"
#include "model/shop/CloudSales.h"
#include "model/shop/Orders.h"
#include "services/Debuger.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/NewGame.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

constexpr Duration WATCHDOG_TIME = ms(9000);
/// Players wait no longer than this at the logo for their save from the server. If it comes later,
/// it is loaded at the next start.
constexpr Duration LOADING_TIME = ms(30'000);
constexpr int PART_SIZE = 15'000;
constexpr int RETRY_PARTS = 10;

Record startData(const Game& game) {
    const Json fields{{"LANGUAGE", game.texts.language()},
                      {"GEMS", game.data.gems()},
                      {"HEROS", game.heroes.getHeroNames()},
                      {"SUM", game.data.getItemsSum()},
                      {"PROGRESS", game.cards.getCardProgress()},
                      {"COUNTRY", game.device.facts.country},
                      {"DAY", game.data.registarTime() / DAY},
                      {"LAST_DAY", game.calendar.now() / DAY},
                      {"VERSION", BUILD_ID}};
    return Record::parse(Saver::getString(fields));
}

bool isAbsent(const BackEndReply& reply) { return reply.status == BackEndReply::Status::Absent; }

}  // namespace

SignIn::SignIn(Game& game, Setup setup)
    : game_(game), setup_(std::move(setup)), scope_(game.scope), attempt_(scope_) {}

// ---- signing in

void SignIn::connectCloud() {
    game_.debuger.showText("enable connectCloud");
    reportFirstStart(game_, "9_Check_inet");
    std::string& deviceId = game_.data.DEVICE_ID;
    if (deviceId.empty()) deviceId = game_.device.facts.id;
    reportFirstStart(game_, "10_inetOk");
    attempt_.clear();
    game_.backEnd.init(attempt_, deviceId, [this](const BackEndReply& reply) { eventAuth(reply); });
    attempt_.after(WATCHDOG_TIME, [this] { eventCheckTimePass(); });
}

void SignIn::eventAuth(const BackEndReply& reply) {
    attempt_.clear();
    if (!reply.isError()) {
        game_.debuger.showText("enable successful");
        reportFirstStart(game_, "11_loginOk");
        watchBackEnd(game_);
        // If the game can be played offline, the player may have begun without the server. Then the
        // server's save must not replace his game.
        const bool isInTime = !game_.flags.isOffline || setup_.isStartInternetOk;
        if (isInTime) return sendStartData();
        return startWithoutServer();
    }
    if (isAbsent(reply)) return startScreens();
    game_.debuger.showText("AUTH FAIL", Debuger::Ink::Red);
    retryLater([this] { connectCloud(); });
    if (!game_.flags.isOffline) return;
    // The player begins without the server's answer. If the answer comes later, it must not replace
    // the game that is then being played.
    setup_.isStartInternetOk = false;
    startWithoutServer();
}

void SignIn::eventCheckTimePass() {
    if (game_.flags.isOffline) return eventAuth({BackEndReply::Status::Failed});
    attempt_.clear();
    ++silences_;
    if (silences_ > 1) tellOfServer();  // the first time it may have been the network's fault
    checkInternetWithMessage(game_, scope_, [this] {
        game_.backEnd.disconnect();
        connectCloud();
    });
}

// Waits before it tries again. Otherwise a server that refuses would be asked many times a second.
void SignIn::retryLater(Callback step) {
    if (!game_.flags.isOffline) tellOfServer();
    scope_.after(CloudManager::CHECK_TIME,
                 [this, step = std::move(step)] { game_.cloud.checkInternet(scope_, step); });
}

/// Tells the player why an online build waits at the logo.
void SignIn::tellOfServer() {
    if (hasToldOfServer_) return;
    hasToldOfServer_ = true;
    game_.phone.showAlert(scope_, {.title = {}, .text = game_.texts.getText("fail_server")});
}

// ---- the start data

void SignIn::sendStartData() {
    const auto onReply = [this](const BackEndReply& reply) {
        if (!reply.isError()) return eventDataCallBack(reply);
        if (isAbsent(reply)) return startScreens();
        if (game_.flags.isOffline) return startWithoutServer();
        retryLater([this] { sendStartData(); });
    };
    game_.backEnd.publishEvent(scope_, "START_GAME_EVENT2", startData(game_), onReply);
}

void SignIn::eventDataCallBack(const BackEndReply& reply) {
    reportFirstStart(game_, "12_START_OK");
    game_.data.setServerTime(serverTime(reply).value_or(game_.calendar.now()));
    takeId(reply.field<std::string>("ID").value_or(""));
    if (const auto text = reply.field<std::string>("SAVE_DATA")) takeSave(*text);
    // If the save comes in parts, the rest of the reply is ignored.
    if (const auto length = reply.field<double>("SAVE_DATA_LENGTH")) {
        const int partCount = partsOf(*length, PART_SIZE);
        return loadSave(partCount);
    }
    takeGifts(reply);
    if (const auto version = reply.field<int>("S_ID"))
        game_.log.info("S_ID " + std::to_string(*version));

    // With UPDATE or LOCK, the server refuses this version of the game. Then no screen opens.
    if (const auto update = reply.field<std::string>("UPDATE")) {
        game_.phone.showAlert(scope_, {.title = "=^_^=", .text = *update},
                              [this](int) { game_.phone.showRating(); });
    } else if (const auto lock = reply.field<std::string>("LOCK")) {
        game_.phone.showAlert(scope_, {.title = "=O.o=", .text = *lock});
    } else {
        startScreens();
    }
}

void SignIn::loadSave(int partCount) {
    const auto goOn = [this](const std::optional<std::string>& text) {
        if (text) {
            takeSave(*text);
            startScreens();
        } else {
            startWithoutServer();
        }
        attempt_.clear();
    };
    loadAllData(game_, attempt_, partCount, RETRY_PARTS, goOn);
    attempt_.after(LOADING_TIME, [goOn] { goOn(std::nullopt); });
}

void SignIn::takeId(const std::string& id) {
    std::string& stored = game_.data.id;
    if (id.empty() || id == stored) return;
    if (!stored.empty())
        game_.debuger.showText("ID " + stored + " is now " + id, Debuger::Ink::Green);
    stored = id;
}

void SignIn::takeSave(std::string_view text) {
    const SaveScope oneSave(game_.saves);
    switch (restoreSave(game_, text)) {
        case Restoring::Done:
            game_.data.DEVICE_ID = game_.device.facts.id;
            game_.timers.start(SAVE_TO_SERVER, CLOUD_SAVE_TIME);
            break;
        case Restoring::Behind: game_.log.info("The server's save is behind this one"); break;
        case Restoring::Unreadable:
            game_.debuger.showText("The server's save can't be deciphered", Debuger::Ink::Green);
            game_.analytics.logError("Warning", game_.debuger.getLog() + "\n id = " +
                                                    game_.data.id + "\n CANT DECRIPT SERVER SAVES");
            break;
    }
}

void SignIn::takeGifts(const BackEndReply& reply) {
    using Texts = std::vector<std::string>;
    if (const auto sales = reply.field<Record>("LIVE_OPS_DATA"))
        game_.cloudSales.addThisSales(*sales);
    const auto append = [&reply](std::string_view key, Texts& to) {
        const Texts sent = reply.field<Texts>(key).value_or(Texts{});
        to.insert(to.end(), sent.begin(), sent.end());
    };
    append("PRIZE", game_.data.prizeArray);
    append("TEXTS", game_.data.textArray);
}

void SignIn::startScreens() {
    const Callback start = std::exchange(setup_.startScreens, nullptr);
    if (!start) return;
    deliverLatePayments(game_);
    start();
}

void SignIn::startWithoutServer() {
    game_.orders.isGameAwaited = true;
    startScreens();
}

}  // namespace ravel
