// The windows that stand in for a phone's own. Each answers exactly once, however it goes away, and
// the back key closes it.
#pragma once

#include "services/outside/AdNetwork.h"
#include "services/outside/Phone.h"
#include "ui/Window.h"

namespace ravel {

template <class Result>
class AnsweringWindow : public Window {
protected:
    /// `dismissed` is the answer unless `finish` gives another.
    AnsweringWindow(Game& game, Vec2 size, const std::string& title, Answer<Result> answer,
                    Result dismissed)
        : Window(game, game.scope, size, title), answer_(std::move(answer)), result_(dismissed) {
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

/// The back key counts as its first button.
class AlertWindow final : public AnsweringWindow<int> {
public:
    AlertWindow(Game& game, const Alert& alert, Answer<int> answer);
};

/// Offers the message for the clipboard.
class ShareWindow final : public AnsweringWindow<bool> {
public:
    ShareWindow(Game& game, const Share& share, Answer<bool> answer);
};

/// One of the heroes advertises their trade; whoever waits for the end has earned the reward.
class HouseAd final : public AnsweringWindow<AdResult> {
public:
    static constexpr Duration LENGTH = ms(5000);

    /// The posters come in turn, by the `number` of the showing.
    HouseAd(Game& game, int number, Answer<AdResult> answer);

private:
    void addProgressBar(Vec2 place);
};

/// The player's own best times on one board.
class RankingWindow final : public Window {
public:
    static constexpr std::size_t ROWS = 5;

    /// In seconds, the best first.
    RankingWindow(Game& game, const std::vector<int>& times);
};

}  // namespace ravel
