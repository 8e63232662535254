#include "services/outside/GamesService.h"

#include <algorithm>

namespace ravel {

void GamesService::login(Scope& scope, Answer<bool> onAnswer) {
    askToSignIn(answerWithin(scope, std::move(onAnswer)));
}

void GamesService::logout(Scope& scope, Answer<> onSignedOut) {
    signOut([this, answer = answerWithin(scope, std::move(onSignedOut))] {
        noted.emit("GamesService player logOut");
        answer();
    });
}

void GamesService::sendUserId(Scope& scope, Answer<std::optional<Player>> onAnswer) {
    loadPlayer(answerWithin(scope, std::move(onAnswer)));
}

void GamesService::submitScore(int score, std::string_view board) {
    whenSignedIn([this, score, board = std::string(board)] { storeScore(score, board); });
}

void GamesService::showLeaderBoard(std::string_view board) {
    whenSignedIn([this, board = std::string(board)] { presentBoard(board); });
}

void GamesService::unlock(std::string_view quest) {
    if (isConnected() && std::ranges::count(achievements, quest) > 0) {
        storeAchievement(std::string(quest));
    }
}

void GamesService::whenSignedIn(Callback call) {
    waiting_.push_back(std::move(call));
    isConnected() ? catchUp() : askToSignIn([](bool) {});
}

void GamesService::askToSignIn(const Answer<bool>& answer) {
    signIn([this, answer](bool isSignedIn) {
        noted.emit(isSignedIn ? "GamesService player logIn" : "GamesService player cancelled");
        catchUp();
        answer(isSignedIn);
    });
}

void GamesService::catchUp() {
    if (!isConnected()) return;
    for (const Callback& call : std::exchange(waiting_, {})) call();
}

}  // namespace ravel
