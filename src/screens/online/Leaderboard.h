// A ranking: one row for each player, with the heroes that fought for him and what they wore. The
// player's own row is highlighted, and in view when the list opens if he is in it. A row is filled
// when it first comes into view.
#pragma once

#include "model/online/Tournament.h"
#include "ui/Scroller.h"

namespace ravel {

class Leaderboard final : public Scoped<> {
public:
    static constexpr float WIDTH = 556;

    struct Look {
        float height = 500;
        /// If set, the first five rows show the chest of this league.
        std::optional<int> league{};
        Callback onChest{};
    };

    Leaderboard(Game& game, Ranking ranking, Look look);

    /// The player's own row; null if the ranking doesn't contain him.
    Ref<Node> myLine() const { return myLine_; }

private:
    void fillRow(std::size_t index);
    void addHeroes(Group& row, const LeaderboardRow& data);
    void addMedals(Group& row, const LeaderboardRow& data);
    void addScore(Group& row, const LeaderboardRow& data, bool hasChest);
    void fillVisibleRows();
    bool isMine(const LeaderboardRow& row) const;

    Game& game_;
    const Look look_;
    std::vector<LeaderboardRow> data_;
    std::string myId_, leaderId_;
    Ref<Scroller> list_;
    std::vector<Ref<Group>> rows_;
    std::vector<bool> isFilled_;
    Ref<Node> myLine_;
};

}  // namespace ravel
