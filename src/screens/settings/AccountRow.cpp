/*
 * Shows the player's id and name, and links the game to his account at the games service or
 * unlinks it. Linking goes through a chain of replies: sign in if necessary, fetch the player,
 * send his id to the server, then handle its answer in `eventLink`. A press locks the button, and
 * the ends of the chain lead to `refresh`, which sets the text and unlocks it.
 */
#include "screens/settings/AccountRow.h"

#include "model/online/CloudSave.h"
#include "model/quests/TasksManager.h"
#include "screens/online/NameMenu.h"
#include "services/Localization.h"
#include "services/outside/GamesService.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"

namespace ravel {

AccountRow::AccountRow(Window& window, const AccountDetails& account)
    : window_(window), displayName_(account.displayName) {
    Game& game = window.game;
    addAt<Text>({-270, 210}, "ID : " + account.userId,
                game.texts.brown(17).aligned(Align::Left).fitted(380));
    // The placeholder fills `displayName_`, so the check for a missing name below has to look at
    // `account` instead.
    if (displayName_.empty()) displayName_ = game.texts.getText("your_name");
    nameButton_ = addAt<BtnNew>({140, -194}, game, Caption{"btn-blue", "quill", displayName_, 270},
                                [this] { askForName(); });
    nameButton_->name = "player name";
    if (account.displayName.empty()) askForName();
}

void AccountRow::askForName() {
    Game& game = window_.game;
    const auto onName = [this, &game](const std::string& chosen) {
        displayName_ = chosen;
        game.data.displayName = chosen;
        nameButton_->setText(chosen);
    };
    // The menu lies on the stage but belongs to the window's scope, since its callback uses this
    // row.
    window_.scope.own(game.stage.add<NameMenu>(game, displayName_, onName));
}

GamesButton::GamesButton(Window& window, float width, Callback onRestored)
    : BtnNew(window.game, Caption{"btn-blue", "trophy", "", width},
             [this] {
                 lock();
                 if (isLinked()) return disconnect();
                 connect();
             }),
      game_(window.game),
      scope_(window.whileOpen),
      onRestored_(std::move(onRestored)) {
    name = "games";
    refresh();
}

// Both are needed: a player who is signed in to the service but has no stored id still counts as
// not linked, and a press then links him without another sign-in.
bool GamesButton::isLinked() const {
    return game_.gamesService.isConnected() && !game_.data.gamesAccountId.empty();
}

void GamesButton::connect() {
    if (game_.gamesService.isConnected()) return link();
    game_.gamesService.login(scope_, [this](bool isSignedIn) {
        if (isSignedIn) return link();
        refresh();
    });
}

void GamesButton::link() {
    game_.gamesService.sendUserId(
        scope_, [this](const std::optional<GamesService::Player>& player) {
            if (!player) return refresh();
            game_.tasks.checkAchievements();
            // The id is copied into the callback, because `player` is valid just during this call.
            sendGamesAccountId(
                game_, scope_, player->id,
                [this, id = player->id](const AccountLink& answer) { eventLink(id, answer); });
        });
}

// The id is stored only after the server has accepted it: the window may be closed before a refusal
// arrives, and the id would stay.
void GamesButton::eventLink(const std::string& playerId, const AccountLink& answer) {
    const SaveScope once(game_.saves);
    std::optional<Restoring> restoring;
    // The restoring comes before `setAccountId`, since it can replace the current game's data,
    // where the id is stored.
    if (answer.saveText) restoring = restoreSave(game_, *answer.saveText);
    const bool hasFailed = answer.isError || restoring == Restoring::Unreadable;

    const bool hasTooManyDevices = answer.MAX_COUNT.has_value();
    // A refusal also removes an id that was stored earlier. If the answer is an error and names a
    // limit of devices as well, the player is told of the error.
    setAccountId(hasFailed || hasTooManyDevices ? "" : playerId);
    if (hasFailed) {
        showError(game_.texts.getText("fail_server"));
    } else if (hasTooManyDevices) {
        showError(game_.texts.getText("no_more_devices", {*answer.MAX_COUNT}));
    } else if (restoring == Restoring::Done) {
        onRestored_();
    }
}

void GamesButton::disconnect() {
    game_.gamesService.logout(scope_, [this] {
        sendGamesAccountLogOut(game_, scope_, [this](bool isDone) {
            // The stored id is kept until the server confirms the sign-out.
            if (isDone) return setAccountId("");
            showError(game_.texts.getText("fail_server"));
        });
    });
}

void GamesButton::setAccountId(const std::string& id) {
    game_.data.gamesAccountId = id;
    refresh();
}

void GamesButton::showError(const std::string& text) {
    refresh();
    scope_.own(game_.stage.add<InfoMenu>(game_, "", text));
}

void GamesButton::refresh() {
    setText(game_.texts.getText(isLinked() ? "b_sign_out" : "b_sign_in"));
    lock(false);
}

}  // namespace ravel
