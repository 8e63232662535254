// The window of the tournament: the player's league, the rankings, the time that is left, and the
// start of the next try. All of it comes from the server; without one it says so, and can only be
// left. Nothing is charged before the server has let the player in.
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
    /// While a start is under way, nothing else can be done.
    void setStarting(bool isStarting);
    void onClose() override;

    Scope rankingRequest_;  // for the ranking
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
    /// Once a start was sent or the time has run out: only another visit asks the server anew.
    bool isStartLocked_ = false;
    HelpElements teacher_;
    Token hand_, rowHand_;
    bool isSentToStart_ = false;  // by the helper's last words
};

}  // namespace ravel
