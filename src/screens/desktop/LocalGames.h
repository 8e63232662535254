// A games service for a single player, who is signed in from the start. Achievements and best times
// are saved in a separate file, so a new game doesn't delete them. Achievements show no message,
// because their quests already show a banner.
#pragma once

#include <set>

#include "model/Game.h"
#include "services/outside/GamesService.h"

namespace ravel {

class LocalGames final : public GamesService {
public:
    void serve(Game& game);

    bool isConnected() const override { return isSignedIn_; }

private:
    void signIn(const Answer<bool>& answer) override;
    void signOut(const Answer<>& answer) override;
    void loadPlayer(const Answer<std::optional<Player>>& answer) override;
    void storeScore(int score, const std::string& board) override;
    void presentBoard(const std::string& board) override;
    void storeAchievement(const std::string& quest) override;

    void addScore(int score, const std::string& board);
    void load();
    void save() const;

    Game* game_ = nullptr;
    bool isSignedIn_ = true;
    std::set<std::string> achievements_;
    std::map<std::string, std::vector<int>> boards_;
};

}  // namespace ravel
