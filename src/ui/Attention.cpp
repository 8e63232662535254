#include "ui/Attention.h"

#include "ui/StoryShower.h"
#include "ui/Window.h"

namespace ravel {
namespace {

struct Attention {
    Hold announced;
};

}  // namespace

bool isPlayerFree(Game& game) {
    return !game.shared<Attention>().announced.isHeld() && !isWindowOpen(game) && isCanShow(game);
}

Wait playerFree(Game& game) {
    return until([&game] { return isPlayerFree(game); }, frames(1));
}

Token keepAttention(Game& game) { return game.shared<Attention>().announced.take(); }

}  // namespace ravel
