// The frame that all results of battles share. A result is a window that awaits the steps it has,
// in its own order:
//
//     Task play(LevelWin win) {
//         co_await opened();
//         co_await showStars(win.stars);
//         co_await showHeroes(win.reward.heroes);
//         co_await showCards(win.reward.cards);
//         showButtons();
//     }
//
// All that it shows was settled and saved before, so it may be left at any moment.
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
    /// The window comes after `delay` milliseconds.
    RewardSequence(Game& game, const std::string& title, Vec2 size, int delay = 0);

protected:
    /// One of assets/scenes, in a frame.
    void addScene(const std::string& name, float y);
    /// That of a win, with rays of light that turn behind the window.
    void addVictory(float y);

    // ---- steps

    /// Until the window stands.
    Task opened();
    /// On slots that `addStarSlots` has put up. The last one can be looked at for `rest`
    /// milliseconds.
    Task showStars(int won, int rest = 300);
    /// His new stars come to each hero in turn, and the last one stays in the window.
    Task showHeroes(std::vector<HeroGain> heroes);
    /// They fly into a row around `rowY`.
    Task showCards(std::vector<CardRecord> cards, std::string sound = "ui_win_card");
    /// The player takes one of these; `onPick` grants it, at the touch.
    Task showChoice(std::vector<std::string> cards, SelectOne::OnPick onPick);
    /// A button that doubles the gems among them for a film, if there are any and it may. It stays
    /// while the sequence goes on.
    void offerDoubling(const std::vector<CardRecord>& cards);

    void addStarSlots(int count);
    /// Other marks than stars, which have no slots. `showStars` puts them up, with sounds that are
    /// numbered.
    void placeMarks(int count, const std::string& picture, const std::string& sound);
    /// The button that leads to the map. It and that of `addRestart` stand in the lower corners,
    /// and come when they are shown; whatever the player presses, and how often, the battle is left
    /// once. MENU_COMIX_MAP leaves out the comic that follows a victory.
    void addContinue(const std::string& skin, Callback onLeave, ScreenId next = MENU_MAP);
    /// The same at a place of its own.
    Ref<Btn> addContinue(Group& place, const std::string& skin, Callback onLeave,
                         ScreenId next = MENU_MAP);
    enum class Restart { Asks, AtOnce };
    void addRestart(const Callback& onRestart, Restart how = Restart::Asks);
    /// They come in one of three ways.
    void showButtons();
    /// They only grow, in `time` milliseconds.
    void growButtons(int time = 300, const std::string& sound = "ui_win_button");
    /// They are simply there.
    void placeButtons();

    /// Between the buttons there is room for a few cards, above them for more.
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
