/*
 * Turns a failed reply into a message, either directly or as a step that a task can wait for.
 */
#include "screens/online/ServerNotice.h"

#include "services/Localization.h"
#include "services/online/BackEndClient.h"

namespace ravel {
namespace {

constexpr Duration PAUSE_BEFORE_RETRY = ms(3000);

}  // namespace

void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed) {
    // Only `Failed` means no connection; an answer that arrived but can't be used is put down to
    // the server.
    const bool isReachable = reply.status != BackEndReply::Status::Failed;
    parent.add<InfoMenu>(game, "", game.texts.getText(isReachable ? "fail_server" : "no_internet"),
                         std::move(onClosed));
}

Wait serverErrorShown(Game& game, Group& parent, const BackEndReply& reply) {
    // The reply is copied, but `game` and `parent` are references and must outlive the wait.
    return Wait([&game, &parent, reply](Scope& waiting, const Callback& done) {
        tellOfServer(game, parent, reply, waiting.whileActive([&waiting, done] {
            waiting.after(PAUSE_BEFORE_RETRY, done);
        }));
    });
}

}  // namespace ravel
