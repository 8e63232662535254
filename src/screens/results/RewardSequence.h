// The base class of all windows that show the result of a battle. Each of them awaits the steps
// that it needs, in its own order:
//
//     Task play(LevelWin win) {
//         co_await opened();
//         co_await showStars(win.stars);
//         co_await showHeroes(win.reward.heroes);
//         co_await showCards(win.reward.cards);
//         showButtons();
//     }
//
// Almost all that the window shows was saved before, so the player may leave it at any moment.
#pragma once

#include "model/cards/Reward.h"
#include "screens/cards/SelectOne.h"
#include "services/events/ScreenEvents.h"
#include "ui/Window.h"

namespace ravel {

class Btn;
enum class Edge;

class RewardSequence : public Window {
public:
    /// The window appears after `delay` milliseconds.
    RewardSequence(Game& game, const std::string& title, Vec2 size, int delay = 0);

protected:
    /// Adds a picture from assets/scenes, with a frame.
    void addScene(const std::string& name, float y);
    /// Adds the picture of a victory, and rays of light that turn behind the window.
    void addVictory(float y);

    // ---- steps

    /// Waits until the window is fully visible.
    Task opened();
    /// Shows `won` stars on the slots from `addStarSlots`, then waits for `pauseAfter`
    /// milliseconds.
    Task showStars(int won, int pauseAfter = 300);
    /// Counts up the new stars of each hero. The last hero's plate stays in the window.
    Task showHeroes(std::vector<HeroGain> heroes);
    /// The cards fly into a row whose middle is at `rowY`.
    Task showCards(std::vector<CardRecord> cards, std::string sound = "ui_win_card");
    /// The player picks one of these cards. `onPick` grants it as soon as he touches it.
    Task showChoice(std::vector<std::string> cards, SelectOne::OnPick onPick);
    /// Adds a button for an ad that doubles the gems among the cards, if an ad is ready and gems
    /// may be doubled. The button stays while the sequence goes on.
    void offerDoubling(const std::vector<CardRecord>& cards);

    void addStarSlots(int count);
    /// Makes `showStars` show other marks than stars. These marks have no slots. Each mark has its
    /// own sound, whose name is `sound` followed by the mark's number.
    void placeMarks(int count, const std::string& picture, const std::string& sound);
    /// Adds the button that leads to the map. This button and the one of `addRestart` stand in the
    /// lower corners, and are invisible until a function below shows them. However often the player
    /// presses them, the battle is left only once. If `next` is MENU_COMIX_MAP, the comic after a
    /// victory is skipped.
    void addContinue(const std::string& skin, Callback onLeave, ScreenId next = MENU_MAP);
    /// Adds the button that leads to the map, but to the group `place` instead of a corner of the
    /// screen.
    Ref<Btn> addContinue(Group& place, const std::string& skin, Callback onLeave,
                         ScreenId next = MENU_MAP);
    enum class Restart { Asks, AtOnce };
    void addRestart(const Callback& onRestart, Restart how = Restart::Asks);
    /// The buttons grow, rise, or slide in from the sides; which of these is random.
    void showButtons();
    /// The buttons grow for `time` milliseconds.
    void growButtons(int time = 300, const std::string& sound = "ui_win_button");
    /// The buttons appear without an animation.
    void placeButtons();

    /// Values for `rowY`: between the buttons there is room for a few cards, above the buttons for
    /// more.
    static constexpr float BETWEEN_BUTTONS = 692, ABOVE_BUTTONS = 561;
    float rowY = BETWEEN_BUTTONS;

private:
    void addFrame(Vec2 place, Vec2 size);
    Ref<Group> addCorner(Edge edge, float y);
    void askToRestart(const Callback& onRestart);
    void restart(const Callback& onRestart);
    void showButton(const Ref<Btn>& button, const Props& from, int time, int delay = 0);
    void showDoubled();
    Task addCopy(Ref<Node> original, ThingCard gems);
    void showStar(std::size_t slot, int number);

    std::vector<Vec2> starSlots_;
    std::string markPicture_, markSound_;
    Ref<Btn> continue_, restart_;
    Ref<Group> row_;
    Ref<Node> doublingButton_;
    Scope choosing_;
};

}  // namespace ravel
