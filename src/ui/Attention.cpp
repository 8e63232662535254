/*
 * Combines held tokens, open windows and isCanShow into one answer, and lets callers wait by
 * testing that same answer again until it is true.
 */
#include "ui/Attention.h"

#include "ui/StoryShower.h"
#include "ui/Window.h"

namespace ravel {
namespace {

struct Attention {
    Hold heldByTokens;
};

}  // namespace

bool isPlayerFree(Game& game) {
    return !game.shared<Attention>().heldByTokens.isHeld() && !isWindowOpen(game) &&
           isCanShow(game);
}

Wait playerFree(Game& game) {
    return until([&game] { return isPlayerFree(game); }, frames(1));
}

Token keepAttention(Game& game) { return game.shared<Attention>().heldByTokens.take(); }

}  // namespace ravel
