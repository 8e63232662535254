// Achievements and leaderboards of a service to which the player signs in. In this base class
// signing in always fails. An achievement has the name of its quest or the number of its medal, and
// a leaderboard has the name of its arena.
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

    /// The quests and medals that have an achievement. The game fills this in when it starts.
    std::vector<std::string> achievements;

    virtual bool isConnected() const { return false; }
    /// Asks the player to sign in, and answers whether they are signed in now.
    void login(Scope& scope, Answer<bool> onAnswer = {});
    void logout(Scope& scope, Answer<> onSignedOut = {});
    /// Asks the service who the player is. It always answers, with nothing if it doesn't know the
    /// player.
    void sendUserId(Scope& scope, Answer<std::optional<Player>> onAnswer);

    // `submitScore` and `showLeaderBoard` ask the player to sign in if necessary. The score or
    // board waits until signing in succeeds, now or later, so a score isn't lost when its screen
    // closes.
    void submitScore(int score, std::string_view board = DEFAULT_BOARD);
    void showLeaderBoard(std::string_view board = DEFAULT_BOARD);
    /// Does nothing if this quest or medal has no achievement, or if the player is signed out.
    void unlock(std::string_view quest);

    /// Tells how signing in or out has ended. These lines go into the log that support mails
    /// contain.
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
