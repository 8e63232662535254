/*
 * Keeps one player's achievements and best scores in memory and writes both to a single table
 * after a change. serve() has to come first, because it sets the game that loading, saving, the
 * player's name and the ranking window all use. Scores from the file and from play pass through
 * the same addScore(), so both obey the same order and limit.
 */
#include "screens/desktop/LocalGames.h"

#include "screens/desktop/DesktopWindows.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* FILE_NAME = "records.json";

}  // namespace

void LocalGames::serve(Game& game) {
    game_ = &game;
    load();
}

void LocalGames::signIn(const Answer<bool>& answer) {
    isSignedIn_ = true;
    answer(true);
}

void LocalGames::signOut(const Answer<>& answer) {
    isSignedIn_ = false;
    answer();
}

void LocalGames::loadPlayer(const Answer<std::optional<Player>>& answer) {
    if (!isSignedIn_) return answer(std::nullopt);
    answer(Player{.id = "local", .playerName = game_->data.displayName});
}

void LocalGames::storeScore(int score, const std::string& board) {
    addScore(score, board);
    save();
}

void LocalGames::presentBoard(const std::string& board) {
    game_->stage.add<RankingWindow>(*game_, boards_[board]);
}

void LocalGames::storeAchievement(const std::string& quest) {
    const bool isNew = achievements_.insert(quest).second;
    if (isNew) save();
}

// A score is the number of seconds that the player has survived.
void LocalGames::addScore(int score, const std::string& board) {
    if (score <= 0) return;
    std::vector<int>& best = boards_[board];
    // Keeps the list in falling order, with a tie placed after its equals: 60 put into 90, 60, 30
    // gives 90, 60, 60, 30. As one call adds one score, a single pop_back() is enough to hold the
    // limit.
    best.insert(std::ranges::upper_bound(best, score, std::greater()), score);
    if (best.size() > RankingWindow::ROWS) best.pop_back();
}

void LocalGames::load() {
    // A table that can't be loaded counts as an empty one.
    const Json file = game_->saves.loadTable(FILE_NAME).value_or(Json());
    for (const std::string& quest : textsAt(file, "achievements")) achievements_.insert(quest);
    for (const auto& [board, scores] : members(file, "boards")) {
        for (const Json& score : scores) addScore(valueOr(score, 0), board);
    }
}

void LocalGames::save() const {
    game_->saves.saveTable({{"achievements", achievements_}, {"boards", boards_}}, FILE_NAME);
}

}  // namespace ravel
