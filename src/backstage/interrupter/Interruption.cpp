#include "backstage/interrupter/Interruption.h"

#include <filesystem>
#include <fstream>

#include "backstage/Sight.h"
#include "backstage/interrupter/Walk.h"
#include "battle/GameEngine.h"
#include "screens/desktop/Banners.h"
#include "screens/map/MapMenu.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"

namespace ravel::interrupter {
namespace {

using enum Interruption::At;
using enum Interruption::Cost;

/// Taps the same point `taps` times, whatever appears there. `framesApart` is the time from one
/// touch-down to the next, because some controls act at touch-down.
auto repeatTap(int framesApart, int taps = 10) {
    return [=](Walk& walk, Vec2 place) {
        for (int tap = 0; tap < taps; ++tap) walk.touchAfter(framesApart, place);
        walk.wait(ms(600));  // so that the next touch of the flow isn't taken for one of these
    };
}

/// Taps near `place`, at a point where no control can take the touch.
void tapBeside(Walk& walk, Vec2 place) {
    for (const Vec2 aside : {Vec2{0, 70}, {0, -70}, {70, 0}, {-70, 0}}) {
        const Vec2 point = place + aside;
        const auto couldGetTouch = [point](const Node& node) {
            return node.isControl && node.contentBounds().grown(THUMB / 2).contains(point);
        };
        if (findTopmost(walk.game().stage, couldGetTouch)) continue;
        walk.touchUncounted(point);
        walk.wait(frames(12));
        return;
    }
}

void restSecondFinger(Walk& walk, Vec2 place) {
    walk.game().stage.touch(Touch::Phase::Began, 1, place);
}

void liftSecondFinger(Walk& walk, Vec2 place) {
    walk.game().stage.touch(Touch::Phase::Ended, 1, place);
}

void pressBack(Walk& walk, Vec2) {
    walk.wait(frames(15));
    walk.pressBack();
    walk.wait(frames(15));
}

void suspendAndResume(Walk& walk, Vec2) {
    walk.wait(frames(3));
    walk.game().suspend();
    walk.wait(frames(10));
    walk.game().resume();
}

[[noreturn]] void quitProgram(Walk& walk, Vec2) {
    walk.wait(frames(5));
    walk.game().exit();
    walk.expectSave(false);
    throw Walk::FlowBroken{.isProgramOver = true};
}

/// Saves before the interrupted touch, so that a kill after the touch can lose only what the touch
/// has done.
void saveNow(Walk& walk, Vec2) {
    walk.game().saves.save();
    walk.game().saves.flush();
}

/// Kills the game shortly after the touch. The restarted game may have lost changes that the touch
/// has made, but nothing that the player owned, such as gems or cards.
[[noreturn]] void kill(Walk& walk, Vec2) {
    walk.wait(frames(5));
    walk.expectSave(true);
    throw Walk::FlowBroken{.isProgramOver = true};
}

[[noreturn]] void killAtOnce(Walk& walk, Vec2) {
    walk.expectSave(false);
    throw Walk::FlowBroken{.isProgramOver = true};
}

/// Kills the game 2.5 seconds after the touch. By then, everything that the player has done must be
/// saved. Other changes of the last two seconds may be lost.
[[noreturn]] void killLater(Walk& walk, Vec2) {
    walk.wait(ms(500));
    walk.rememberSave();
    walk.wait(ms(2000));
    walk.expectSave(true);
    throw Walk::FlowBroken{.isProgramOver = true};
}

void openWindow(Walk& walk, Vec2) {
    const auto window = walk.game().stage.add<InfoMenu>(walk.game(), "", "?");
    walk.wait(frames(40));
    walk.touchUncounted(window->find("yes")->localToContent({}));
    walk.wait(frames(50));  // until the window has slid out and covers no buttons any more
}

void showBanner(Walk& walk, Vec2) {
    Game& game = walk.game();
    game.scope.own(addBanner(game, {.icon = "notification", .text = "?"}));
}

auto resize(int width, int height) {
    return [width, height](Walk& walk, Vec2) {
        walk.game().resize(ScreenGeometry::of(width, height));
        walk.wait(frames(15));
    };
}

auto advanceClock(Seconds time) {
    return [time](Walk& walk, Vec2) {
        walk.game().calendar.advance(time);
        walk.wait(ms(1500));
    };
}

void jumpForwardAndBack(Walk& walk, Vec2 place) {
    advanceClock(40 * DAY)(walk, place);
    advanceClock(-40 * DAY)(walk, place);
}

bool isOnMap(Walk& walk) { return dynamic_cast<MapMenu*>(walk.app().menus.screen()) != nullptr; }

/// If the map is shown, opens it again. This ends the present attempt to play the flow.
void reopenMap(Walk& walk) {
    if (!isOnMap(walk)) return;
    walk.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    throw Walk::FlowBroken();
}

/// Changes the language and opens the map again, as the game's settings window does.
void switchToGerman(Walk& walk, Vec2) {
    if (isOnMap(walk)) walk.game().texts.setLanguage("de");
    reopenMap(walk);
}

auto setAnswerMode(AnswerMode answerMode) {
    return [answerMode](Walk& walk, Vec2) { walk.services.answerMode = answerMode; };
}

struct Loss {
    bool isGems = false;
    bool isEnergy = false;
};

auto takeAway(Loss loss) {
    return [loss](Walk& walk, Vec2) {
        Game& game = walk.game();
        const bool wasFull = game.data.energy() == GameData::MAX_ENERGY;
        if (loss.isGems) game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
        if (loss.isEnergy) game.observer.dispatchEvent(ADD_ENERGY, -game.data.energy());
        walk.acceptChanges();
        // The map looks for energy that has come back only if some was missing when the map was
        // opened. In the game this is enough, because nobody can spend energy without leaving the
        // map. Here the map must be opened again.
        if (loss.isEnergy && wasFull) reopenMap(walk);
    };
}

/// Simulates a full disk: puts a file in place of the folder for saves, so that nothing can be
/// written there.
void fillDisk(Walk& walk, Vec2) {
    const std::string& folder = walk.game().folders.documents;
    walk.isDiskFull = true;
    std::filesystem::rename(folder, folder + "-away");
    std::ofstream file(folder);
}

void freeDisk(Walk& walk, Vec2) {
    walk.wait(frames(10));
    const std::string& folder = walk.game().folders.documents;
    std::filesystem::remove(folder);
    std::filesystem::rename(folder + "-away", folder);
}

[[noreturn]] void freeDiskAndKill(Walk& walk, Vec2 place) {
    walk.wait(ms(2000));
    freeDisk(walk, place);
    walk.wait(ms(60'000));
    killAtOnce(walk, place);
}

/// Leaves an undecided battle through the given button of its pause window. This ends the present
/// attempt to play the flow.
void leaveBattle(Walk& walk, const std::string& button) {
    if (!walk.app().battle() || walk.app().battle()->isSettled()) return;
    walk.wait(frames(15));
    walk.pressBack();
    const std::string confirmation = "yes";
    for (const std::string& name : {button, confirmation}) {
        walk.wait(frames(30));
        if (const Ref<Node> shownButton = walk.game().stage.find(name))
            walk.touchUncounted(shownButton->localToContent({}));
    }
    walk.wait(frames(30));
    throw Walk::FlowBroken();
}

void loseBattle(Walk& walk, Vec2) {
    GameEngine* battle = walk.app().battle();
    if (!battle || battle->isSettled()) return;
    battle->decide(false);
    throw Walk::FlowBroken();
}

}  // namespace

const std::vector<Interruption>& Interruption::all() {
    // The columns are name, at, cost, before, after and isRepeating. A number in a name is the time
    // between two taps, in seconds.
    static const std::vector<Interruption> all{
        {"again-0.1", EachTap, Nothing, {}, repeatTap(3, 1)},
        {"again-0.3", EachTap, Nothing, {}, repeatTap(9, 1)},
        {"on-0.2", EachTap, WholeFlow, {}, repeatTap(6), true},
        {"on-0.5", EachTap, WholeFlow, {}, repeatTap(15), true},
        {"beside", EachTouch, Retry, tapBeside},
        {"finger", EachButton, Nothing, restSecondFinger, liftSecondFinger},
        {"back", EachTouch, Retry, {}, pressBack},
        {"call", EachTouch, Retry, {}, suspendAndResume},
        {"end", EachTouch, Retry, {}, quitProgram},
        {"kill", EachTouch, Retry, saveNow, kill},
        {"kill-later", EachTouch, Retry, {}, killLater},
        {"kill-deed", EachTransaction, Retry, {}, killAtOnce},
        {"window", EachTouch, Nothing, openWindow},
        {"banner", EachTouch, Nothing, showBanner},
        {"narrow", EachTouch, Nothing, resize(1024, 768)},
        {"wide", EachTouch, Nothing, {}, resize(1600, 720)},
        {"day", EachTouch, WholeFlow, advanceClock(DAY)},
        {"month", EachTouch, WholeFlow, advanceClock(30 * DAY)},
        {"back-in-time", EachTouch, WholeFlow, jumpForwardAndBack},
        {"german", EachTouch, Retry, {}, switchToGerman},
        {"late", FirstTouch, Retry, setAnswerMode(AnswerMode::Late)},
        {"twice", FirstTouch, Nothing, setAnswerMode(AnswerMode::Twice)},
        {"late-again", SecondAttempt, WholeFlow},
        {"next-start", SecondAttempt, WholeFlow, killAtOnce},
        {"never", FirstTouch, WholeFlow, setAnswerMode(AnswerMode::Never)},
        {"no-gems", EachTouch, WholeFlow, takeAway({.isGems = true})},
        {"no-energy", EachTouch, WholeFlow, takeAway({.isEnergy = true})},
        {"neither", EachTouch, WholeFlow, takeAway({.isGems = true, .isEnergy = true})},
        {"full-disk", EachTouch, Retry, fillDisk, freeDisk},
        {"full-disk-kill", EachTouch, Retry, fillDisk, freeDiskAndKill},
        {"restart",
         TouchInBattle,
         RetryAndFee,
         {},
         [](Walk& walk, Vec2) { leaveBattle(walk, "b_restart"); }},
        {"quit",
         TouchInBattle,
         RetryAndFee,
         {},
         [](Walk& walk, Vec2) { leaveBattle(walk, "b_quit"); }},
        {"lose", TouchInBattle, RetryAndFee, {}, loseBattle},
    };
    return all;
}

const Interruption& Interruption::find(const std::string& name) {
    const auto found = std::ranges::find(all(), name, &Interruption::name);
    if (found == all().end()) throw std::invalid_argument("There is no interruption " + name);
    return *found;
}

}  // namespace ravel::interrupter
