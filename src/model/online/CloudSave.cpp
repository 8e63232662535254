/*
 * Cuts the save into numbered parts for the server and joins them again on the way back. Both
 * directions begin with few parts and add one after each failed attempt, up to MAX_PARTS_COUNT.
 * When an account already has a game, the length in the server's reply leads through partsOf to
 * loadAllData, and the caller gets the text. The present game stays untouched until that text is
 * passed to restoreSave, which makes its checks before it changes anything.
 */
#include "model/online/CloudSave.h"

#include "engine/Task.h"
#include "model/cards/CardManager.h"
#include "model/shop/Orders.h"
#include "services/Debuger.h"
#include "services/online/BackEndClient.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

using SaveText = std::optional<std::string>;

constexpr int MAX_PARTS_COUNT = 15;
constexpr int DOWNLOAD_ROUNDS = 3;
constexpr int PART_SIZE = 10'000;

// Only the status Failed leads to another attempt. Any other error ends the upload at once, and
// onDone gets false. A text of 25,000 characters is sent in 3 parts, then in 4, and so on up to
// 15.
Task upload(Game& game, std::string text, int progress, Answer<bool> onDone) {
    using enum BackEndReply::Status;
    // The loop below starts only if a new reply has the status Failed.
    BackEndReply reply;
    int parts = partsOf(static_cast<double>(text.size()), PART_SIZE);
    for (; parts <= MAX_PARTS_COUNT && reply.status == Failed; ++parts) {
        // Rounding up leaves no remainder: 25,000 characters in 3 parts give 8334, 8334 and 8332.
        const std::size_t partSize = (text.size() + parts - 1) / parts;
        reply.status = Ok;
        for (int part = 1; part <= parts && reply.status == Ok; ++part) {
            // With a very short text, rounding up can put a late part behind the end, where substr
            // would throw. For 10 characters in 7 parts, part 7 would start at 12; it starts at 10
            // instead and is empty.
            const std::size_t start = std::min(partSize * (part - 1), text.size());
            const Record fields = Record()
                                      .with("DATA", text.substr(start, partSize))
                                      .with("PROGRESS", progress)
                                      .with("PART", part)
                                      .with("COUNT", parts);
            co_await game.backEnd.publishEvent("SAVE_GAME_PART_PROGRESS", fields, reply);
        }
    }
    onDone(reply.status == Ok);
}

Task download(Game& game, int parts, int retryParts, Answer<const SaveText&> onLoaded) {
    SaveText text;
    for (int round = 0; round < DOWNLOAD_ROUNDS && !text; ++round) {
        // The three rounds wait 0, 1 and 2 seconds before their first request.
        co_await ms(1000 * round);
        const int fewestParts = round == 0 ? parts : retryParts;
        for (int count = fewestParts; count <= MAX_PARTS_COUNT && !text; ++count) {
            // From here on, a text that is set means that no part is missing so far. Each count
            // starts with an empty text, since pieces cut for different counts don't fit together.
            text.emplace();
            for (int part = 1; part <= count && text; ++part) {
                BackEndReply reply;
                const Record fields = Record().with("COUNT", count).with("PART", part);
                co_await game.backEnd.publishEvent("LOAD_PART_DATA", fields, reply);
                const SaveText piece = reply.field<std::string>("PART_DATA");
                // An empty piece is valid, because upload can send one. Only a missing field ends
                // this attempt.
                if (piece) {
                    *text += *piece;
                } else {
                    text.reset();
                }
            }
        }
    }
    onLoaded(text);
}

/// Compares the progress in cards. If it is equal, which is usual, the game that was saved fewer
/// times is behind.
bool isBehind(Game& game, const Json& record) {
    const int progress = valueOr(record, "progress", 0);
    const int ours = game.cards.getCardProgress();
    if (progress != ours) return progress < ours;
    constexpr std::int64_t UNKNOWN = -1;
    const auto number = valueOr(record, "saveNumber", UNKNOWN);
    // A copy without a number can't be compared, so it is accepted if the progress is equal.
    if (number == UNKNOWN) return false;
    const auto ourNumber = valueOr(game.saves.getDataToSave(), "saveNumber", UNKNOWN);
    return number < ourNumber;
}

}  // namespace

Restoring restoreSave(Game& game, std::string_view text) {
    std::optional<Json> record = game.saves.saver.getData(text);
    // Loading accepts any object, and would take it for a game that has just begun.
    if (!record || entries(*record, "levels").empty()) return Restoring::Unreadable;
    if (isBehind(game, *record)) return Restoring::Behind;

    (*record)["id"] = game.data.id;
    // ContentBundles adds these lists to its own when a save is loaded. An archive that only
    // another device has downloaded would then count as present here and would never be fetched.
    for (const char* list : {"updates", "zips"}) objectAt(*record, "save").erase(list);
    keepOrders(game, *record);
    const bool isLoaded = game.saves.loadThisData(std::move(*record));
    game.notifications.resendAllNotifications();  // loading has cancelled them
    return isLoaded ? Restoring::Done : Restoring::Unreadable;
}

// A length of 25,000 with parts of 10,000 gives 3, a length of 0 gives 1, and 400,000 gives 15, so
// the parts of a long text are larger than partSize. The length is limited before it becomes an
// int, as it may come from the server.
int partsOf(double length, int partSize) {
    return static_cast<int>(std::clamp<double>(std::ceil(length / partSize), 1, MAX_PARTS_COUNT));
}

// The coroutine gets its own text, so the game can go on changing while the parts are sent.
// Invalid UTF-8 is replaced, since dump would otherwise throw.
void saveGameProgress(Game& game, Scope& scope, Answer<bool> onDone) {
    const Json& record = game.saves.getDataToSave();
    // The text is plain ASCII, so that no letter is split between two parts.
    std::string text = record.dump(-1, ' ', true, Json::error_handler_t::replace);
    scope.start(upload(game, std::move(text), valueOr(record, "progress", 0),
                       answerWithin(scope, std::move(onDone))));
}

void loadAllData(Game& game, Scope& scope, int parts, int retryParts,
                 Answer<const SaveText&> onLoaded) {
    scope.start(download(game, parts, retryParts, answerWithin(scope, std::move(onLoaded))));
}

void sendGamesAccountId(Game& game, Scope& scope, const std::string& playerId,
                        Answer<const AccountLink&> onAnswer) {
    game.debuger.showText("sendGamesAccountId");
    const auto onReply = [&game, &scope,
                          onAnswer = std::move(onAnswer)](const BackEndReply& reply) {
        if (reply.isError()) return onAnswer({.isError = true});
        const auto length = reply.field<double>("SAVE_DATA_LENGTH");
        if (!length) return onAnswer({.MAX_COUNT = reply.field<int>("MAX_COUNT")});
        // This is the number that upload tries first for the same length. If the save was stored
        // in more parts, download gets there by counting up.
        const int parts = partsOf(*length, PART_SIZE);
        loadAllData(game, scope, parts, parts, [onAnswer](const SaveText& text) {
            onAnswer({.isError = !text, .saveText = text});
        });
    };
    game.backEnd.publishEvent(scope, "ACCOUNT_CONNECT", Record().with("ID", playerId), onReply);
}

void sendGamesAccountLogOut(Game& game, Scope& scope, Answer<bool> onAnswer) {
    game.backEnd.publishEvent(scope, "ACCOUNT_DISCONNECT", {},
                              [onAnswer = std::move(onAnswer)](const BackEndReply& reply) {
                                  onAnswer(!reply.isError());
                              });
}

}  // namespace ravel
