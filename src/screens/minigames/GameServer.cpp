/*
 * Turns the requests of a duel into named events for one `BackEndClient`. Most answers come
 * through a callback; the answer to a move goes into the caller's `reply`, and the caller waits
 * for it with the returned `Wait`. `told()` exposes the signal of that same client.
 */
#include "screens/minigames/GameServer.h"

#include "model/Game.h"
#include "model/cards/CardSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

Record recordOf(const Json& json) { return Record::parse(json.dump()); }

// `onDone` may be empty. It learns nothing of what the server answered.
GameServer::OnReply ignoringReply(const Callback& onDone) {
    return [onDone](const BackEndReply&) {
        if (onDone) onDone();
    };
}

}  // namespace

// The client is chosen once, here: a replacement that is put into `DuelHost` later doesn't affect
// this object. Whichever client is chosen must outlive it.
GameServer::GameServer(Game& game)
    : server_(game.shared<DuelHost>().server ? *game.shared<DuelHost>().server : game.backEnd) {}

void GameServer::getCards(Scope& scope, OnReply onReply) {
    server_.publishEvent(scope, "CG_CARDS", {}, std::move(onReply));
}

void GameServer::sendStartData(Scope& scope, std::span<const Card> deck, OnReply onReply) {
    Json cards = Json::array();
    for (const Card& card : deck) cards.push_back(writeCard(card));
    server_.publishEvent(scope, "CG_START", recordOf({{"cards", cards}}), std::move(onReply));
}

Wait GameServer::sendStepData(const std::string& challengeId, const DuelStep& step,
                              BackEndReply& reply) {
    const Json move{
        {"x", step.cell.x}, {"y", step.cell.y}, {"card", step.card}, {"id", challengeId}};
    return server_.publishEvent("CG_STEP", recordOf(move), reply);
}

void GameServer::leave(Scope& scope, const std::string& challengeId, const Callback& onDone) {
    server_.publishEvent(scope, "CG_LEAVE", Record().with("id", challengeId),
                         ignoringReply(onDone));
}

void GameServer::leaveMatch(Scope& scope, const Callback& onDone) {
    server_.publishEvent(scope, "CG_LEAVE_MATCH", Record().with("kind", "CARD_MATCH"),
                         ignoringReply(onDone));
}

}  // namespace ravel
