/*
 * Turns each public question into one call of `ask`, which sets the virtual `request` against a
 * timer. Both hold the same wrapped answer, so the first one to call it uses it up. The caller's
 * scope carries the timer, the reply and the delay after it, so all of them end with that scope.
 */
#include "services/online/BackEndClient.h"

namespace ravel {

void BackEndClient::init(Scope& scope, const std::string& deviceId, OnReply onReply) {
    ask(scope, Question::Auth, deviceId, {}, std::move(onReply));
}

void BackEndClient::publishEvent(Scope& scope, std::string_view key, const Record& fields,
                                 OnReply onReply) {
    ask(scope, Question::Data, key, fields, std::move(onReply));
}

Wait BackEndClient::publishEvent(std::string_view key, const Record& fields, BackEndReply& reply) {
    // The wait copies `fields` but keeps only a view of `key` and a reference to `reply`, so the
    // key's text and the reply must outlive it.
    return Wait([this, key, fields, &reply](Scope& waiting, const Callback& done) {
        publishEvent(waiting, key, fields, [&reply, done](const BackEndReply& answer) {
            reply = answer;
            done();
        });
    });
}

void BackEndClient::getDownloadableRequest(Scope& scope, const std::string& shortCode,
                                           OnReply onReply) {
    ask(scope, Question::Patch, shortCode, {}, std::move(onReply));
}

void BackEndClient::getAccountDetails(Scope& scope, OnReply onReply) {
    ask(scope, Question::AccountDetail, {}, {}, std::move(onReply));
}

void BackEndClient::ask(Scope& scope, Question question, std::string_view key, const Record& fields,
                        OnReply onReply) {
    const OnReply answer = answerWithin(scope, std::move(onReply));
    const Handle timeout =
        scope.after(TIME_LIMIT, [answer] { answer({BackEndReply::Status::Failed}); });
    // Answers in a later frame, never at once. Otherwise code that repeats its question after each
    // error would call itself without end.
    request(question, key, fields,
            scope.whileActive([&scope, answer, timeout](const BackEndReply& reply) {
                // Without this, a reply just before the limit could lose to the timer while it
                // waits for its frame, and the caller would get Failed.
                timeout.cancel();
                const BackEndReply withoutData{reply.status};
                const BackEndReply checked = reply.isError() ? withoutData : reply;
                scope.after(frames(0), [answer, checked] { answer(checked); });
            }));
}

}  // namespace ravel
