// The small windows that any screen may put on top of itself: a question, a notice, a long text.
// They take texts that are already translated and change nothing in the game. Every callback may be
// left out; it is called once, and not at all if the window is removed from outside.
#pragma once

#include "ui/Window.h"

namespace ravel {

/// How windows come that ask for an answer.
inline const Opening ASKING{.isBackdropFirst = true,
                            .backdrop = 200,
                            .darkness = 0.5F,
                            .sounds = {.hasGone = WindowSounds().leaves}};

struct Question {
    std::string title{};
    std::string text{};
    /// What it is about, at the left of the words.
    std::string picture{};
    /// With each cost, the top of the screen shows how much of that the player had when he was
    /// asked; with an energy cost of 0 only that is shown, and no price. A tap on the gems opens
    /// the shop.
    std::optional<int> energyCost{}, gemCost{};
    /// "Yes" can't be taken back, and so counts only once it could be seen.
    bool isFinal = false;
};

/// Every other way out than "yes" is a no. The answer comes when the window has left.
class YesNoMenu final : public Window {
public:
    YesNoMenu(Game& game, const Question& question, std::function<void(bool isYes)> answer = {});

private:
    Ref<Group> addCost(std::string_view icon, int cost);
    void addCounters(const Question& question);
    void onClose() override;

    Ref<Group> counters_;
    bool isYes_ = false;
};

/// Calls back when it has left.
class InfoMenu final : public Window {
public:
    InfoMenu(Game& game, const std::string& title, const std::string& text, Callback onClosed = {});
};

/// Only "OK" closes it, and calls back first.
class MessageMenu final : public Window {
public:
    MessageMenu(Game& game, const std::string& title, const std::string& text, Callback onOk = {});
};

/// Nearly fills the screen, and scrolls. Calls back as soon as it is closed.
class TextMenu final : public Window {
public:
    TextMenu(Game& game, const std::string& text, Align align = Align::Left,
             Callback onClosing = {});

private:
    void onClose() override;

    Callback onClosing_;
};

}  // namespace ravel
