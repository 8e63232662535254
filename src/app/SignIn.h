// Signs in to the back end and exchanges the start data with it: the server's time, the player's
// id, a stored game, gifts, or word that this version may not be played. For a start that has a
// server; `startSequence` has none, and makes no SignIn. All its waiting ends with it.
#pragma once

#include "model/Game.h"

namespace ravel {

class Record;
struct BackEndReply;

class SignIn {
public:
    struct Setup {
        bool isStartInternetOk = false;  ///< what the start heard of the network
        /// Called once at most; never if the server locks the game or asks for an update.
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
    /// Without an answer. The next start asks again.
    void startWithoutServer();

    Game& game_;
    Setup setup_;
    Scope scope_;
    Scope attempt_;  // to sign in or to fetch a save, with its time limit
    int silences_ = 0;
    bool hasToldOfServer_ = false;
};

}  // namespace ravel
