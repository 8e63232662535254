/*
 * Stands between the game and the hooks that a provider overrides. Scores and boards become queued
 * calls that run once the player is connected, while an achievement is dropped if the player is
 * signed out. Each sign-in goes through `askToSignIn`, so a successful `login` also serves calls
 * that were queued earlier.
 */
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
    const bool hasAchievement = std::ranges::count(achievements, quest) > 0;
    if (isConnected() && hasAchievement) storeAchievement(std::string(quest));
}

void GamesService::whenSignedIn(Callback call) {
    // Queued even when connected, so that older calls run first.
    waitingCalls_.push_back(std::move(call));
    if (isConnected()) {
        makeWaitingCalls();
    } else {
        askToSignIn([](bool) {});
    }
}

void GamesService::askToSignIn(const Answer<bool>& answer) {
    signIn([this, answer](bool isSignedIn) {
        noted.emit(isSignedIn ? "GamesService player logIn" : "GamesService player cancelled");
        // Stands outside `answer`, so the queue is served even if the scope of whoever asked has
        // ended.
        makeWaitingCalls();
        answer(isSignedIn);
    });
}

void GamesService::makeWaitingCalls() {
    if (!isConnected()) return;
    // Emptied before the calls run, so a call that queues another one doesn't change the list in
    // this loop or run twice.
    const std::vector<Callback> calls = std::exchange(waitingCalls_, {});
    for (const Callback& call : calls) call();
}

}  // namespace ravel
