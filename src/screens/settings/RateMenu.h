// Asks the player to rate the game with one to five stars. Five stars lead to the store, three or
// fewer to a mail; after any rating he isn't asked again. The window emits `closed` whatever he has
// answered.
#pragma once

#include <array>

#include "ui/Window.h"

namespace ravel {

class RateMenu final : public Window {
public:
    /// Stored with `markSeen` once the player has rated the game.
    static constexpr std::string_view RATE_DONE = "RATE_DONE";

    /// Opens the window unless the player has rated the game. `then` is called after the window has
    /// closed, or at once if it doesn't open.
    static void check(Game& game, Callback then = {});
    /// True if the player has closed the window without a rating since the game was started. When
    /// he wants to quit, the window opens once more, and this becomes false.
    static bool& showRateOnClose(Game& game);

    explicit RateMenu(Game& game);

private:
    /// Ignores the player's taps until he pauses: he may still be tapping after his victory, and a
    /// rating can't be changed.
    void awaitPause();
    void eventTouch(const Touch& touch);
    void choose(int stars);
    void rate();
    void onClose() override;

    Scope stillTapping_;  // ends once the player pauses
    std::array<Ref<Image>, 5> stars_;
    int choice_ = 0;
    bool hasRated_ = false;
};

}  // namespace ravel
