/*
 * Runs a card duel from the search for an opponent to the result. `start` sends the deck, and the
 * answer fills `match_`, which holds the state of the duel while this screen keeps the views of
 * cards and cells. A dragged card is laid down at once and sent by `sendStep`; the server's
 * messages go into `match_` and are played one after another by `showTurns`. Both paths lay cards
 * through `putCard`, so a cell's card tells whether a move is already on the board. `isOver_`
 * stops messages and repeated sending.
 */
#include "screens/minigames/CardGame.h"

#include "engine/Shape.h"
#include "screens/online/ServerNotice.h"
#include "services/Localization.h"
#include "services/events/QuestEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/Dialogs.h"
#include "ui/Edges.h"
#include "ui/Room.h"

namespace ravel {
namespace {

constexpr Vec2 BOARD{GW / 2, 372};
constexpr Vec2 CELL_STEP{116, 146};
constexpr float HAND_GAP = 14;
constexpr float SCORE_Y = 96;
constexpr Vec2 NAME_PLATE{150, 706};
constexpr Vec2 RULES{GW / 2, 706};
constexpr Vec2 CELL_LIGHT{78, 110};
/// When the player leaves, this is how long the screen waits for the server's reply or the result.
constexpr Duration GOODBYE_TIMEOUT = ms(3000);

/// Where a card of a hand lies: three are in the outer column, two in the inner one. The opponent's
/// hand is mirrored.
Vec2 placeOf(DuelSide side, int card) {
    // Cards 0 to 2 get the rows -1, 0 and 1, and cards 3 and 4 the rows -0.5 and 0.5, so the inner
    // two stand between the outer three. Card 0 of the player lies 3 * 116 + 14 = 362 to the left
    // of the board's centre and 146 above it.
    const bool isInOuterColumn = card < 3;
    const float column = isInOuterColumn ? 3 : 2;
    const float row = static_cast<float>(card) - (isInOuterColumn ? 1 : 3.5F);
    const float outwards = side == DuelSide::Player ? -1 : 1;
    return BOARD + Vec2{outwards * (column * CELL_STEP.x + HAND_GAP), row * CELL_STEP.y};
}

Edge edgeOf(DuelSide side) { return side == DuelSide::Player ? Edge::Left : Edge::Right; }

}  // namespace

CardGame::CardGame(Game& game, Group& parent) : Screen(game, parent), server_(game) {
    addRoom();
    addCells();
    overlay_ = view->add<Group>();
    view->onBack([this] { askToLeave(); });
    server_.told().connect(
        scope, [this](std::string_view key, const Record& message) { onMessage(key, message); });
    game.duelDeck.fillEmpty();
    start();
}

void CardGame::addRoom() {
    addWall(game, *view, "tent", SCREEN_CENTRE);
    view->add<TouchArea>()->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    turnLight_ = view->add<Group>();
    title_ = view->addAt<Ribbon>({GW / 2, 44}, game, game.texts.getText("cg_search"), 400, 520);
    addCorner(game, *view)->addAt<BtnNew>({-42, 44}, game, "buttons/close", [this] {
        askToLeave();
    });
}

void CardGame::addCells() {
    table_ = view->add<Group>();
    table_->addAt<Text>(RULES, game.texts.getText("cg_rules"),
                        game.texts.light(22).wrapped(410).evened().fitted(410, 84));
    const Picture& seat = game.pictures.get("seat-card");
    for (int index = 0; index < DuelRules::CELLS; ++index) {
        // The - 1 puts the middle cell of three on `BOARD`. In rows of three, index 5 gives column
        // 2 and row 1, one step to the right of the centre.
        const Vec2 fromMiddle{static_cast<float>(index % DuelRules::WIDTH - 1) * CELL_STEP.x,
                              static_cast<float>(index / DuelRules::WIDTH - 1) * CELL_STEP.y};
        Cell& cell = cells_.emplace_back(Cell{table_->addAt<Group>(BOARD + fromMiddle)});
        cell.view->name = "cell " + std::to_string(index + 1);
        cell.view->add<Image>(seat);
    }
    for (const DuelSide side : {DuelSide::Player, DuelSide::Opponent}) {
        for (int card = 0; card < DuelDeck::SIZE; ++card)
            table_->addAt<Image>(placeOf(side, card), seat)->alpha = 0.6F;
        const float outerColumnX = placeOf(side, 0).x;
        const float innerColumnX = placeOf(side, DuelDeck::SIZE - 1).x;
        const Vec2 aboveHand{innerColumnX / 2 + outerColumnX / 2, SCORE_Y};
        table_->addAt<Image>(aboveHand, game.pictures.get("badge"), 1.4F);
        scores_[static_cast<std::size_t>(side)] = table_->addAt<NumberText>(
            aboveHand, DuelDeck::SIZE, game.texts.light(30, Face::Counter));
    }
}

// ---- finding an opponent

void CardGame::start() {
    // If the player has gone before the reply comes, the new duel is left at once, so that the
    // opponent doesn't wait for him.
    const auto onAnswer = [this, &game = game, view = view](const BackEndReply& reply) {
        // `view` is a copy held by the callback and is asked first: `isLeaving_` belongs to the
        // screen, which may no longer exist once its view is removed.
        const bool isPlayerWaiting = !view->isRemoved() && !isLeaving_;
        if (isPlayerWaiting) return eventStart(reply);
        if (reply.isError()) return;
        // A new `GameServer` is made here, since `server_` goes away with the screen.
        if (const auto match = DuelMatch::read(game, reply.data))
            GameServer(game).leave(game.scope, match->challengeId());
    };
    // The request runs in `game.scope` and not in the screen's own scope, because its answer has
    // to be handled even after the player has left.
    server_.sendStartData(game.scope, game.duelDeck.cards(), onAnswer);
}

void CardGame::eventStart(const BackEndReply& reply) {
    // `match_` stays empty after an error and also if the reply can't be read as a duel; both
    // cases end in the message below.
    if (!reply.isError()) match_ = DuelMatch::read(game, reply.data);
    if (!match_) {
        const bool mayStillBeSearching = reply.status == BackEndReply::Status::Failed;
        if (mayStillBeSearching) server_.leaveMatch(game.scope);
        view->add<MessageMenu>(game, game.texts.getText("cg_none_title"),
                               game.texts.getText("cg_none_text"), [this] { goToDeck(); });
        return;
    }
    for (const DuelSide side : {DuelSide::Player, DuelSide::Opponent}) {
        addName(side);
        dealHand(side);
    }
    showTurnOf(match_->isMyTurn() ? DuelSide::Player : DuelSide::Opponent);
}

void CardGame::addName(DuelSide side) {
    const float inwards = side == DuelSide::Player ? 1 : -1;
    const float edge = side == DuelSide::Player ? game.screen.left() + game.screen.SAFE_X
                                                : game.screen.right() - game.screen.SAFE_X;
    const auto corner = table_->addAt<Group>({edge, NAME_PLATE.y});
    keepAtEdge(game, *corner, edgeOf(side));
    const auto plate = corner->addAt<Group>({inwards * NAME_PLATE.x, 0});
    plate->add<Panel>(game.pictures.get("mapMenu/cardGame/InfoBack"), Vec2{270, 84});
    plate->addAt<Image>({inwards * -92, 0}, game.pictures.get("mapMenu/cardGame/icons/1"), 0.6F);
    plate->addAt<Text>({inwards * 36, 0}, match_->nameOf(side), game.texts.brown(26).fitted(170));
}

void CardGame::dealHand(DuelSide side) {
    int number = 0;
    for (const DuelCard& card : match_->hand(side)) {
        const Vec2 place = placeOf(side, number);
        ++number;
        const auto shown = overlay_->addAt<DuelCardView>(place, game, card.card, card.values, side);
        shown->name = (side == DuelSide::Player ? "card " : "their card ") + std::to_string(number);
        // The index in this list is the card's index in `match_->hand` too. Cards that are played
        // stay in it, so `DuelStep::card` keeps pointing to the right view.
        hand(side).push_back({shown, place});
        scope.tweenFrom(shown, ms(300), {.alpha = 0}, {.delay = 60 * number});
    }
}

void CardGame::showTurnOf(DuelSide side) {
    const bool isMine = side == DuelSide::Player;
    title_->setText(game.texts.getText(isMine ? "cg_turn_you" : "cg_turn_enemy"));
    turnLight_->removeChildren();
    const auto corner =
        turnLight_->addAt<Group>({isMine ? game.screen.left() : game.screen.right(), GH / 2});
    keepAtEdge(game, *corner, edgeOf(side));
    constexpr Color RED = Color::hex(0xff0000);
    constexpr float WIDTH = 400;
    const auto light =
        corner->addAt<Gradient>({isMine ? WIDTH / 2 : -WIDTH / 2, 0}, Vec2{WIDTH, GH},
                                RED.withAlpha(0.5F), RED.withAlpha(0));
    if (!isMine) light->xScale = -1;
    light->name = isMine ? "my turn" : "their turn";
    scope.tweenFrom(light, ms(500), {.alpha = 0});
}

// ---- the player's move

bool CardGame::eventTouch(const Touch& touch) {
    const bool canTakeCard = !dragged_ && match_ && match_->isMyTurn();
    if (touch.isBegan() && canTakeCard) {
        for (int card = 0; card < std::ssize(hand(DuelSide::Player)); ++card) {
            const bool isInHand = match_->hand(DuelSide::Player)[card].isInHand;
            const Ref<DuelCardView>& shown = hand(DuelSide::Player)[card].view;
            if (isInHand && shown->contentBounds().contains(touch.point)) beginDrag(card, touch.id);
        }
    }
    // The touch that began the drag passes this test as well, so it moves the card under the
    // finger at once.
    if (!dragged_ || touch.id != finger_) return true;
    const Ref<DuelCardView>& shown = hand(DuelSide::Player)[*dragged_].view;
    shown->setPosition(overlay_->contentToLocal(touch.point));
    // This is also true for a touch that is still moving, but it is used just when the touch is
    // over, to tell one that was broken off from one that was lifted.
    const bool isCancelled = !touch.isEnded();
    if (touch.isOver()) endDrag(touch.point, isCancelled);
    return true;
}

void CardGame::beginDrag(int card, int finger) {
    dragged_ = card;
    finger_ = finger;
    const Ref<DuelCardView>& shown = hand(DuelSide::Player)[card].view;
    // A card may still be fading in or gliding back to the hand; without this the running tween
    // would pull against the finger.
    shown->stopTweens();
    shown->alpha = 1;
    shown->toFront();
    lightFreeCells(true);
}

void CardGame::endDrag(Vec2 point, bool isCancelled) {
    // Needs a running drag. A drop on a cell that `makeStep` accepts becomes a move; a forbidden
    // cell, a drop beside the cells or a cancelled drag sends the card back to its place in the
    // hand.
    const int card = *dragged_;
    dragged_.reset();
    lightFreeCells(false);
    for (int index = 0; index < DuelRules::CELLS && !isCancelled; ++index) {
        const DuelCell cell{index % DuelRules::WIDTH, index / DuelRules::WIDTH};
        if (!cellAt(cell).view->contentBounds().contains(point)) continue;
        const bool isAllowed = match_->makeStep(card, cell);
        if (!isAllowed) break;
        // The list of changes is empty because the server works out which cards change their owner
        // and sends that with the turn.
        const DuelStep step{DuelSide::Player, card, cell, {}};
        putCard(step);
        scope.start(sendStep(step));
        return;
    }
    const HandCard& returned = hand(DuelSide::Player)[card];
    scope.tween(returned.view, ms(300), {.x = returned.place.x, .y = returned.place.y, .scale = 1});
}

void CardGame::lightFreeCells(bool isOn) {
    for (Cell& cell : cells_) {
        if (cell.light) cell.light->removeSelf();
        cell.light = nullptr;
        const bool isFree = !cell.card;
        if (!isOn || !isFree) continue;
        cell.light = cell.view->add<Shape>(CELL_LIGHT, WHITE.withAlpha(0.5F), 5.F);
        scope.tweenFrom(cell.light, ms(500), {.alpha = 0},
                        {.runs = Motion::FOR_EVER, .isPingPong = true});
    }
}

// Fixes a card on its cell, after a drop as well as at the end of `setSlotCard`. Setting
// `cell.card` marks the cell as taken: `lightFreeCells` skips it, and `showTurn` doesn't lay the
// same move a second time.
void CardGame::putCard(const DuelStep& step) {
    Cell& cell = cellAt(step.cell);
    cell.view->name = "taken cell";
    cell.card = hand(step.side)[step.card].view;
    cell.card->stopTweens();
    cell.card->setPosition(cell.view->position());
    cell.card->setScale(1);
    cell.card->alpha = 1;
    game.effects.createEffect(*cell.view, "zerg/CardBack", {});
    game.sounds.playSound("putCardSlot");
}

Task CardGame::setSlotCard(DuelStep step) {
    const Ref<DuelCardView> shown = hand(step.side)[step.card].view;
    const Vec2 goal = cellAt(step.cell).view->position();
    shown->stopTweens();
    shown->toFront();
    // Both tweens last 500 ms but ease differently, which bends the path. The next line waits for
    // y alone, and `putCard` then sets the exact position.
    scope.tween(shown, ms(500), {.x = goal.x}, {.ease = Ease::inBack});
    co_await scope.tween(shown, ms(500), {.y = goal.y}, {.ease = Ease::inQuad});
    putCard(step);
}

// Sends the move again and again until the server has received it, because without the move neither
// player could go on.
Task CardGame::sendStep(DuelStep step) {
    // `tries` is read once, when the task starts. A different number later means that the duel has
    // moved on, and `isOver_` ends the sending as well.
    const auto isUnconfirmed = [this, tries = match_->tries()] {
        return !isOver_ && match_->tries() == tries;
    };
    while (isUnconfirmed()) {
        BackEndReply reply;
        co_await server_.sendStepData(match_->challengeId(), step, reply);
        // If the next turn has begun meanwhile, the move has arrived and only the reply was lost.
        if (!reply.isError() || !isUnconfirmed()) co_return;
        co_await serverErrorShown(game, *view, reply);
    }
}

// ---- messages from the server

void CardGame::onMessage(std::string_view key, const Record& message) {
    if (!match_ || isOver_) return;
    if (key == GameServer::TURN) {
        match_->hearTurn(message);
    } else if (key == GameServer::WON) {
        match_->hearEnd(DuelEnd::Won, message);
    } else if (key == GameServer::DRAWN) {
        match_->hearEnd(DuelEnd::Drawn, message);
    } else if (key == GameServer::LOST) {
        match_->hearEnd(DuelEnd::Lost, message);
    } else {
        return;
    }
    // A `showTurns` that is already running picks up the new turn in its own loop. A second one
    // would animate two turns at the same time.
    if (!isShowingTurns_) scope.start(showTurns());
}

Task CardGame::showTurns() {
    isShowingTurns_ = true;
    while (const std::optional<DuelTurn> turn = match_->takeTurn()) co_await showTurn(*turn);
    isShowingTurns_ = false;
    // The end is looked at after the last queued turn, so the player sees the final move before
    // the result.
    if (match_->end() && !isOver_) showEnd();
}

Task CardGame::showTurn(DuelTurn turn) {
    if (dragged_) {
        const bool isCancelled = true;
        endDrag({}, isCancelled);
    }
    showScores(turn);
    // The player's own move lies on the board since `endDrag`, or since the automatic move below,
    // and comes back here with its changes.
    const bool isAlreadyLaid = cellAt(turn.step.cell).card != nullptr;
    if (!isAlreadyLaid) co_await setSlotCard(turn.step);
    for (const DuelStep::Change& change : turn.step.changes) {
        // Each change waits a second, and another second follows the last: two changes take 3
        // seconds.
        co_await ms(1000);
        const Ref<DuelCardView>& card = cellAt(change.cell).card;
        if (!card || card->player() == change.owner) continue;
        card->setPlayer(change.owner);
        scope.tweenFrom(card, ms(300), {.xScale = 0.1F}, {.ease = Ease::outBack});
    }
    if (!turn.step.changes.empty()) co_await ms(1000);
    match_->endTurn(turn);
    if (!match_->end()) showTurnOf(turn.next);
    game.observer.dispatchEvent(CG_TURN_END);
    // `lastStep` returns a move if the player has only one card and one cell left. Then he has no
    // choice, so the game makes this move for him.
    if (const std::optional<DuelStep> onlyStep = match_->lastStep()) {
        match_->makeStep(onlyStep->card, onlyStep->cell);
        co_await setSlotCard(*onlyStep);
        // Started and not awaited, so that `showTurns` can go on to the next turn while the move
        // is still being sent.
        scope.start(sendStep(*onlyStep));
    }
}

void CardGame::showScores(const DuelTurn& turn) {
    for (std::size_t side = 0; side < scores_.size(); ++side)
        scores_[side]->setValue(turn.scores[side]);
}

void CardGame::showEnd() {
    // Set before the message opens: it ends the loop in `sendStep` and makes `onMessage` ignore
    // what still arrives.
    isOver_ = true;
    turnLight_->removeChildren();
    const DuelEnd end = *match_->end();
    const std::string score =
        std::to_string(scores_[0]->value()) + " : " + std::to_string(scores_[1]->value());
    const char* text = end == DuelEnd::Won     ? "cg_win"
                       : end == DuelEnd::Drawn ? "cg_draw"
                                               : "cg_lose";
    view->add<MessageMenu>(game, score, game.texts.getText(text), [this] { goToDeck(); })->name =
        "duel over";
}

// ---- leaving

void CardGame::askToLeave() {
    if (isOver_ || isLeaving_) return;
    const Question question{.title = game.texts.getText("cg_leave_title"),
                            .text = game.texts.getText("cg_leave_text"),
                            .picture = "exit",
                            .isFinal = true};
    view->add<YesNoMenu>(game, question, [this](bool isYes) {
        // The duel may have ended while the question was open.
        if (isYes && !isOver_) leave();
    });
}

void CardGame::leave() {
    isLeaving_ = true;
    // For a duel that has got its end meanwhile, the message of `showEnd` leads to the deck
    // instead, so the timeout leaves it alone.
    const Handle timeout = scope.after(GOODBYE_TIMEOUT, [this] {
        if (!match_ || !match_->end()) goToDeck();
    });
    // During a duel no reply is awaited here: either the result arrives through `onMessage` or the
    // timeout closes the screen.
    if (match_) return server_.leave(scope, match_->challengeId());
    server_.leaveMatch(scope, [this, timeout] {
        timeout.cancel();
        goToDeck();
    });
}

void CardGame::goToDeck() {
    isOver_ = true;
    game.observer.dispatchEvent(SHOW_MENU, MENU_CARD_GAME_SELECT);
}

}  // namespace ravel
