// Asks for one to five stars. Five lead to the store, three or fewer to a mail, and any rating is
// remembered for good. The caller hears `closed`, whatever the answer was.
#pragma once

#include <array>

#include "ui/Window.h"

namespace ravel {

class RateMenu final : public Window {
public:
    /// Among the helps that were shown, once the player has rated.
    static constexpr std::string_view RATE_DONE = "RATE_DONE";

    /// Opens the window, unless the player has rated. `then` is called when it has gone, or at
    /// once.
    static void check(Game& game, Callback then = {});
    /// True once the player has put the question off in this run. The question about quitting opens
    /// the window once more, and sets it back to false.
    static bool& showRateOnClose(Game& game);

    explicit RateMenu(Game& game);

private:
    /// An answer can't be taken back, and whoever taps on after his victory gives none.
    void awaitPause();
    void eventTouch(const Touch& touch);
    void choose(int stars);
    void rate();
    void onClose() override;

    Scope stillTapping_;  // until he pauses
    std::array<Ref<Image>, 5> stars_;
    int choice_ = 0;
    bool hasRated_ = false;
};

}  // namespace ravel
