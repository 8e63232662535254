// The tournament's window: the player's league, the rankings, the time left, and the button that
// starts the next try. All data comes from the server; without one the window only says so. A try
// costs nothing until the server has allowed it.
#pragma once

#include "screens/online/Leaderboard.h"
#include "ui/HelpElements.h"
#include "ui/Window.h"

namespace ravel {

struct BackEndReply;

class TournamentMenu final : public Window {
public:
    TournamentMenu(Game& game, const NodeData& tournament);

private:
    void addFrame();

    void check();
    void eventCheck(const BackEndReply& reply);
    void show(const TournamentState& state);
    void addLeague();
    void addCountdown(Group& group, Vec2 place, std::string_view key, Seconds left,
                      Callback onOver);
    void addNextLeague();
    void openLeagues();

    enum class Try { None, Free, Gift, Paid };
    void showStart(Try next);
    void showEnded();
    void endByCountdown();
    void startFree();
    void startPaid();
    void sendStart(Try kind, int cost = 0);
    void eventStart(const BackEndReply& reply, Try kind, int cost);

    enum class List { None, Group, Top };
    void requestRanking(List list);
    void showRanking(List list, const BackEndReply& reply);
    void selectTab(List list);

    void askForName();
    void pointAtStart();
    void teach();
    void pointAtSubject(int pagesRead);
    void showError(const BackEndReply& reply);
    /// Until the server has answered, the player can't close the window or choose another ranking.
    void setStarting(bool isStarting);
    void onClose() override;

    Scope rankingRequest_;
    const NodeData& levelData_;
    TournamentState state_;
    Ref<Group> tabs_;
    List shown_ = List::None;
    Ref<Group> listLayer_;
    Ref<Leaderboard> list_;
    Ref<Group> league_;
    Ref<BtnNew> nextLeague_;
    Ref<BtnNew> start_;
    Ref<Group> freeTryCountdown_;
    bool isStarting_ = false;
    /// True once the player has started a try or the time has run out. Then the start button stays
    /// locked until the window is opened again.
    bool isStartLocked_ = false;
    HelpElements teacher_;
    Token hand_, rowHand_;
    bool isSentToStart_ = false;  // the helper's last page points at the start button
};

}  // namespace ravel
