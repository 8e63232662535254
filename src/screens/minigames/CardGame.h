// The board of a card duel: nine cells, and a hand of five cards for each side. The server finds
// the opponent and decides what each move changes. There is no server yet, so players can't reach
// this screen.
#pragma once

#include "screens/minigames/DuelCardView.h"
#include "screens/minigames/GameServer.h"
#include "ui/AnimTextField.h"
#include "ui/Ribbon.h"
#include "ui/Screen.h"

namespace ravel {

class CardGame final : public Screen {
public:
    CardGame(Game& game, Group& parent);

private:
    struct HandCard {
        Ref<DuelCardView> view;
        Vec2 place;
    };
    struct Cell {
        Ref<Group> view;
        Ref<Node> light{};
        Ref<DuelCardView> card{};
    };

    void addRoom();
    void addCells();
    void start();
    void eventStart(const BackEndReply& reply);
    void dealHand(DuelSide side);
    void addName(DuelSide side);
    void showTurnOf(DuelSide side);

    bool eventTouch(const Touch& touch);
    void beginDrag(int card, int finger);
    void endDrag(Vec2 point, bool isCancelled);
    void lightFreeCells(bool isOn);

    void onMessage(std::string_view key, const Record& message);
    Task showTurns();
    Task showTurn(DuelTurn turn);
    Task setSlotCard(DuelStep step);
    void putCard(const DuelStep& step);
    Task sendStep(DuelStep step);
    void showScores(const DuelTurn& turn);
    void showEnd();

    void askToLeave();
    void leave();
    void goToDeck();

    Cell& cellAt(DuelCell cell) { return cells_.at(DuelRules::indexOf(cell)); }
    std::vector<HandCard>& hand(DuelSide side) { return hands_[static_cast<std::size_t>(side)]; }

    GameServer server_;
    std::optional<DuelMatch> match_;
    Ref<Ribbon> title_;
    Ref<Group> turnLight_;
    Ref<Group> table_, overlay_;
    std::vector<Cell> cells_;
    std::array<std::vector<HandCard>, 2> hands_;
    std::array<Ref<NumberText>, 2> scores_;
    std::optional<int> dragged_, finger_;
    bool isShowingTurns_ = false;
    bool isOver_ = false;
    bool isLeaving_ = false;
};

}  // namespace ravel
