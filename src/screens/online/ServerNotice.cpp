#include "screens/online/ServerNotice.h"

#include "services/Localization.h"
#include "services/online/BackEndClient.h"

namespace ravel {

void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed) {
    const bool isReachable = reply.status != BackEndReply::Status::Failed;
    parent.add<InfoMenu>(game, "", game.texts.getText(isReachable ? "fail_server" : "no_internet"),
                         std::move(onClosed));
}

}  // namespace ravel
