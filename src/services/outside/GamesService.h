// Achievements and leaderboards, kept by a service that the player signs in to. This class itself
// is one to which nobody can sign in. Achievements are named as their quests, boards as their
// places on the map.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

class GamesService {
public:
    static constexpr std::string_view DEFAULT_BOARD = "default";

    struct Player {
        std::string id;
        std::string playerName;
    };

    virtual ~GamesService() = default;

    /// The quests that have one; the game tells them when it is made.
    std::vector<std::string> achievements;

    virtual bool isConnected() const { return false; }
    /// Answers whether the player is signed in now.
    void login(Scope& scope, Answer<bool> onAnswer = {});
    void logout(Scope& scope, Answer<> onSignedOut = {});
    /// Asks the service who the player is. It always answers: with nothing if it can't say.
    void sendUserId(Scope& scope, Answer<std::optional<Player>> onAnswer);

    // These two ask the player to sign in if need be. What they were given waits until that has
    // succeeded, now or later, so no score is lost with the screen that sent it.
    void submitScore(int score, std::string_view board = DEFAULT_BOARD);
    void showLeaderBoard(std::string_view board = DEFAULT_BOARD);
    /// Does nothing for a quest without an achievement, or while signed out.
    void unlock(std::string_view quest);

    /// How signing in and out has ended, for the log that goes with a mail to support.
    Signal<const std::string&> noted;

protected:
    virtual void signIn(const Answer<bool>& answer) { answer(false); }
    virtual void signOut(const Answer<>& answer) { answer(); }
    virtual void loadPlayer(const Answer<std::optional<Player>>& answer) { answer(std::nullopt); }
    virtual void storeScore(int /*score*/, const std::string& /*board*/) {}
    virtual void presentBoard(const std::string& /*board*/) {}
    virtual void storeAchievement(const std::string& /*quest*/) {}

private:
    void whenSignedIn(Callback call);
    void askToSignIn(const Answer<bool>& answer);
    void makeWaitingCalls();

    std::vector<Callback> waitingCalls_;
};

}  // namespace ravel
