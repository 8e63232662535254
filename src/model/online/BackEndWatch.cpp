#include "model/online/BackEndWatch.h"

#include "engine/Device.h"
#include "services/Debuger.h"
#include "services/constants/NewGame.h"
#include "services/events/BattleEvents.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Duration RECONNECT_TIME = ms(3000);
constexpr int MAX_RETRY_MS = 60'000;
/// Later times are mistakes, and sums of them might overflow.
constexpr double LATEST_TIME = 1e11;

class BackEndWatch {
public:
    explicit BackEndWatch(Game& game) : game_(game), scope_(game.scope), attempt_(scope_) {
        game.device.resumed.connect(scope_, [this] {
            isWorkOk_ = false;
            if (!game_.data.isGame) checkRequest();
        });
        game.observer.addEventListener(scope_, START_GAME, [this](const GameStart& start) {
            const bool isFirstOrSecond =
                start.mapLevel == FIRST_LEVEL || start.mapLevel == "level2";
            if (isFirstOrSecond) return;
            isPlayLevel_ = true;
            game_.backEnd.disconnect();
        });
    }

private:
    void checkRequest() {
        game_.debuger.showText("CHECK REQUEST");
        if (isWorkOk_ || isResumeCheckEnabled_) return;
        isResumeCheckEnabled_ = true;
        game_.cloud.checkInternet(scope_, [this] {
            isResumeCheckEnabled_ = false;
            askTime();
            attempt_.after(RECONNECT_TIME, [this] { reconnectGet(); });
        });
    }

    void askTime() {
        attempt_.clear();
        game_.backEnd.publishEvent(attempt_, "TIME_GET", {}, [this](const BackEndReply& reply) {
            if (!reply.isError()) return eventTime(reply);
            // Without a server there is nothing to watch.
            if (reply.status == BackEndReply::Status::Absent) attempt_.clear();
        });
    }

    void eventTime(const BackEndReply& reply) {
        attempt_.clear();
        isWorkOk_ = true;
        retryMs_ = 1000;
        if (const auto time = serverTime(reply)) game_.data.setServerTime(*time);
        game_.debuger.showText("TIME HERE");
    }

    void reconnectGet() {
        game_.debuger.showText("RECONNECT TIME NOW - DISCONNECT IT!");
        attempt_.clear();
        game_.backEnd.disconnect();
        game_.backEnd.init(attempt_, game_.data.DEVICE_ID, [this](const BackEndReply& reply) {
            if (!reply.isError()) {
                game_.debuger.showText("CONNECT");
                // This question has no time limit. With one, the game would disconnect every 3
                // seconds from a server that answers but never tells the time.
                return askTime();
            }
            if (isPlayLevel_) return;
            scope_.after(ms(retryMs_), [this] { checkRequest(); });
            retryMs_ = std::min(2 * retryMs_, MAX_RETRY_MS);
        });
    }

    Game& game_;
    Scope scope_;
    Scope attempt_;  // one question and its time limit
    bool isWorkOk_ = false;
    bool isPlayLevel_ = false;           // a battle has ended the connection in this run
    bool isResumeCheckEnabled_ = false;  // a check is waiting for the network
    int retryMs_ = 1000;
};

}  // namespace

std::optional<Seconds> serverTime(const BackEndReply& reply) {
    const double time = reply.field<double>("TIME").value_or(0);
    const bool isPossible = time > 0 && time < LATEST_TIME;
    if (!isPossible) return std::nullopt;
    return static_cast<Seconds>(time);
}

void watchBackEnd(Game& game) { game.scope.keep(std::make_shared<BackEndWatch>(game)); }

}  // namespace ravel
