// Signs in to the server at the start, and gets the server's time, the player's id, a stored game
// and gifts. The server can also refuse this version of the game. `startSequence` doesn't use this
// class, since it is for a game without a server.
#pragma once

#include "model/Game.h"

namespace ravel {

class Record;
struct BackEndReply;

class SignIn {
public:
    struct Setup {
        bool isStartInternetOk = false;  ///< whether the start has reached the internet
        /// Called only once, and never if the server locks the game or demands an update.
        Callback startScreens{};
    };

    SignIn(Game& game, Setup setup);

    void connectCloud();

private:
    void eventAuth(const BackEndReply& reply);
    void eventCheckTimePass();
    void retryLater(Callback step);
    void tellOfServer();

    void sendStartData();
    void eventDataCallBack(const BackEndReply& reply);
    void loadSave(int partCount);
    void takeId(const std::string& id);
    void takeSave(std::string_view text);
    void takeGifts(const BackEndReply& reply);

    void startScreens();
    /// Lets the player begin without the server's data. The next start asks for it again.
    void startWithoutServer();

    Game& game_;
    Setup setup_;
    Scope scope_;
    Scope attempt_;  // one attempt to sign in or to load a save, with its time limit
    int silences_ = 0;
    bool hasToldOfServer_ = false;
};

}  // namespace ravel
