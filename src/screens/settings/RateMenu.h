// Asks for one to five stars. Five lead to the store, three or fewer to a mail, and any rating is
// remembered for good. Whoever opens it hears `closed`, whatever the answer was.
#pragma once

#include <array>

#include "ui/Window.h"

namespace ravel {

class RateMenu final : public Window {
public:
    /// Among the helps that were shown, once the player has rated.
    static constexpr std::string_view RATE_DONE = "RATE_DONE";

    /// Asks, unless the player has rated. `then` is called when the window has gone, or at once.
    static void check(Game& game, Callback then = {});
    /// The player has put it off in this run: whoever asks about quitting shows it once more, and
    /// clears this.
    static bool& showRateOnClose(Game& game);

    explicit RateMenu(Game& game);

private:
    bool eventTouch(const Touch& touch);
    void choose(int stars);
    void rate();
    void onClose() override;

    std::array<Ref<Image>, 5> stars_;
    int choice_ = 0;
    std::optional<Vec2> pressed_;  // where the finger that chooses came down
    bool hasRated_ = false;
};

}  // namespace ravel
