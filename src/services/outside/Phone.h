// What a phone does for any program: alerts, web pages, mail, sharing, rating. This class itself
// shows and opens nothing, and closes an alert at once with its first button.
#pragma once

#include "services/outside/Answer.h"

namespace ravel {

struct Alert {
    std::string title;
    std::string text;
    std::vector<std::string> buttons{};  ///< one or two; none: "OK"
};

struct Mail {
    std::string to;  ///< empty: the player chooses
    std::string subject{};
    std::string body{};
};

struct Share {
    std::string message;
    std::string url{};
    std::string image{};  ///< a file of the assets
};

class Phone {
public:
    virtual ~Phone() = default;

    /// Answers which button closed it, from 0. The alert itself outlasts the scope.
    void showAlert(Scope& scope, const Alert& alert, Answer<int> onClosed = {}) {
        presentAlert(alert, answerWithin(scope, std::move(onClosed)));
    }
    /// Opens a page in the browser. Anything but an http or https address is refused.
    bool openURL(std::string_view url);
    virtual void composeMail(const Mail&) {}
    /// Answers whether the player has gone through with it.
    void share(Scope& scope, const Share& share, Answer<bool> onClosed = {}) {
        presentShare(share, answerWithin(scope, std::move(onClosed)));
    }
    /// The store's page for rating the game.
    virtual void showRating() {}

protected:
    virtual void presentAlert(const Alert&, const Answer<int>& answer) { answer(0); }
    /// `url` is safe to hand to the system.
    virtual bool openPage(const std::string& /*url*/) { return false; }
    virtual void presentShare(const Share&, const Answer<bool>& answer) { answer(false); }
};

/// The mail as a mailto: address, in which nothing of its texts can pass for a further field.
std::string mailtoOf(const Mail& mail);

}  // namespace ravel
