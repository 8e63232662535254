/*
 * Looks up the cards that reward sharing, and grants exactly those together with a mark.
 */
#include "model/shop/ShareReward.h"

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

std::vector<CardRecord> shareReward(const Game& game) {
    return game.cardTypes.getCards({"G100", "Ufo"});
}

void payForSharing(Game& game) {
    // Declared before both changes, so that it covers the cards and the mark.
    const SaveScope oneSave(game.saves);
    game.cards.grantCards(shareReward(game));
    game.data.markSeen("SHARE_BUTTON_DONE");
}

}  // namespace ravel
