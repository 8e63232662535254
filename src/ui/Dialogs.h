// Small windows that any screen can open: a question, a message and a long text. Texts must already
// be translated. All callbacks are optional; each is called once, but not if the window is removed
// from outside.
#pragma once

#include "ui/Window.h"

namespace ravel {

/// How windows with a question or message open.
inline const Opening ASKING{.isBackdropFirst = true,
                            .backdrop = 200,
                            .darkness = 0.5F,
                            .sounds = {.hasGone = WindowSounds().leaves}};

struct Question {
    std::string title{};
    std::string text{};
    /// A picture of the topic, shown left of the text.
    std::string picture{};
    /// For each cost, the top of the screen shows how much of it the player had when the window was
    /// opened. If `energyCost` is 0, the energy is shown, but no price. A tap on the gems opens the
    /// shop.
    std::optional<int> energyCost{}, gemCost{};
    /// True if "yes" can't be undone. The button then ignores taps until the player can have seen
    /// it.
    bool isFinal = false;
};

/// Asks a yes-no question. Closing the window in any other way counts as "no". `answer` is called
/// after the window has closed.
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

/// Shows a message, and calls back after it was closed.
class InfoMenu final : public Window {
public:
    InfoMenu(Game& game, const std::string& title, const std::string& text, Callback onClosed = {});
};

/// Can only be closed with "OK". Calls back before it closes.
class MessageMenu final : public Window {
public:
    MessageMenu(Game& game, const std::string& title, const std::string& text, Callback onOk = {});
};

/// Shows a long text that can be scrolled, almost as large as the screen. Calls back as soon as it
/// begins to close.
class TextMenu final : public Window {
public:
    TextMenu(Game& game, const std::string& text, Align align = Align::Left,
             Callback onClosing = {});

private:
    void onClose() override;

    Callback onClosing_;
};

}  // namespace ravel
