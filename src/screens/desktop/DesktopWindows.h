// Windows that replace a phone's own dialogs; the back key closes them. Those that ask the player
// something answer exactly once, even if they are removed without being closed.
#pragma once

#include "services/outside/AdNetwork.h"
#include "services/outside/Phone.h"
#include "ui/Window.h"

namespace ravel {

template <class Result>
class AnsweringWindow : public Window {
protected:
    /// `dismissed` is the answer if the window is closed without `finish`.
    AnsweringWindow(Game& game, Vec2 size, const std::string& title, Answer<Result> answer,
                    Result dismissed, const Opening& opening = {})
        : Window(game, game.scope, size, title, opening),
          answer_(std::move(answer)),
          result_(dismissed) {
        allowClosing();
    }

    void finish(Result result) {
        result_ = result;
        close();
    }

private:
    void onClose() override { answerOnce(); }
    void onRemove() override {
        Window::onRemove();
        answerOnce();
    }
    void answerOnce() {
        const Answer<Result> answer = std::move(answer_);
        answer_ = nullptr;
        if (answer) answer(result_);
    }

    Answer<Result> answer_;
    Result result_;
};

/// The back key gives the same answer as the first button.
class AlertWindow final : public AnsweringWindow<int> {
public:
    AlertWindow(Game& game, const Alert& alert, Answer<int> answer);
};

/// Asks whether the player wants to buy a product, and tells him that this costs nothing.
class PurchaseWindow final : public AnsweringWindow<bool> {
public:
    PurchaseWindow(Game& game, const std::string& product, const std::string& price,
                   Answer<bool> answer);
};

/// Lets the player copy the message to the clipboard.
class ShareWindow final : public AnsweringWindow<bool> {
public:
    ShareWindow(Game& game, const Share& share, Answer<bool> answer);
};

/// An ad in which one of the game's heroes advertises his or her trade. The player earns the reward
/// by watching it to the end.
class HouseAd final : public AnsweringWindow<AdResult> {
public:
    static constexpr Duration LENGTH = ms(5000);

    /// `number` selects the hero; it is the number of ads shown so far.
    HouseAd(Game& game, int number, Answer<AdResult> answer);

private:
    void addProgressBar(Vec2 place);
};

/// The player's best times on one leaderboard.
class RankingWindow final : public Window {
public:
    static constexpr std::size_t ROWS = 5;

    /// The times are in seconds, the best one first.
    RankingWindow(Game& game, const std::vector<int>& times);
};

}  // namespace ravel
