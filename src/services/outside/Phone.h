// What a phone offers to all programs: alerts, web pages, mail, sharing, rating. This base class
// shows and opens nothing. It answers an alert at once, as if the first button had been pressed.
#pragma once

#include "services/outside/Answer.h"

namespace ravel {

struct Alert {
    std::string title;
    std::string text;
    std::vector<std::string> buttons{};  ///< one or two; if empty, there is one "OK"
};

struct Mail {
    std::string to;  ///< if empty, the player chooses
    std::string subject{};
    std::string body{};
};

struct Share {
    std::string message;
    std::string url{};
    std::string image{};  ///< a file in the assets folder
};

class Phone {
public:
    virtual ~Phone() = default;

    /// Answers with the index of the button that closed the alert. The alert stays even if the
    /// scope ends.
    void showAlert(Scope& scope, const Alert& alert, Answer<int> onClosed = {}) {
        presentAlert(alert, answerWithin(scope, std::move(onClosed)));
    }
    /// Opens a page in the browser. Refuses all addresses that don't begin with http or https.
    bool openURL(std::string_view url);
    virtual void composeMail(const Mail&) {}
    /// Answers whether the player has really shared it.
    void share(Scope& scope, const Share& share, Answer<bool> onClosed = {}) {
        presentShare(share, answerWithin(scope, std::move(onClosed)));
    }
    /// Opens the store's page on which the player can rate the game.
    virtual void showRating() {}

protected:
    virtual void presentAlert(const Alert&, const Answer<int>& answer) { answer(0); }
    /// `url` is already checked, and safe to pass to the system.
    virtual bool openPage(const std::string& /*url*/) { return false; }
    virtual void presentShare(const Share&, const Answer<bool>& answer) { answer(false); }
};

/// Returns the mail as a mailto: address. All its texts are escaped, so that they can't add other
/// fields.
std::string mailtoOf(const Mail& mail);

}  // namespace ravel
