// A new player's first hour. He reads no rules: he taps where the hand points, drags where it
// drags, and taps on when he is asked to. Only his fingers reach the game.
#include "backstage/tour/Tour.h"
#include "battle/towers/Tower.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/NewGame.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

class Beginner {
public:
    explicit Beginner(Tour& tour) : tour_(tour) {}

    /// Finds his way to that battle and through it. Looks at the screen every few seconds and does
    /// what he sees.
    void win(const std::string& place) {
        place_ = place;
        for (int turn = 1; !hasWon(); ++turn) {
            tour_.expect(turn < 900, "the child gets on");
            const int turnsPerPicture = isFighting() ? 8 : 3;
            if (turn % turnsPerPicture == 1) tour_.picture(place, ms(0));
            if (!hasFilmedPrincess_ && hasPassed("22_show_bike")) {
                hasFilmedPrincess_ = true;
                const Vec2 size = tour_.game().screen.visible().size();
                tour_.film("princess", {.centre = [] { return SCREEN_CENTRE; },
                                        .size = size,
                                        .shots = 30,
                                        .framesApart = 8});
            }
            tour_.wait(ms(400));
            if (!tour_.app().menus.isSwitching()) followInstructions();
        }
        tour_.picture("victory", ms(3000));
    }

private:
    const GameEngine* battle() const { return tour_.app().battle(); }
    bool isFighting() const { return battle() && !battle()->result(); }
    bool hasWon() const {
        if (!battle() || !battle()->result() || battle()->setup.node != place_) return false;
        tour_.expect(battle()->result()->isWon, "whoever does what he is shown wins " + place_);
        return true;
    }

    Ref<Node> find(std::string_view name) const { return tour_.game().stage.find(name); }

    bool isInSight(std::string_view name) const {
        const Ref<Node> node = find(name);
        return node && tour_.game().screen.visible().contains(node->localToContent({}));
    }

    /// How far the first battle's lesson has come.
    bool hasPassed(std::string_view step) const {
        return battle() && place_ == FIRST_LEVEL &&
               std::ranges::count(tour_.game().data.strings, step) > 0;
    }

    void followInstructions() {
        for (const char* layer : {"tap to go on", "tapToContinue"}) {
            if (find(layer)) return tour_.tap(SCREEN_CENTRE);
        }
        // It covers whatever else is shown.
        if (isInSight("startE")) return tour_.tap("startE");
        const Ref<Node> hand = find("hand");
        // A window that he has opened by mistake, or has no more use for.
        if (!hand && isInSight("buttons/close")) return tour_.tap("buttons/close");
        if (!hand) return playWithoutHelp();
        const auto [from, to] = watchHand(*hand);
        const bool showsDrag = dist2(from, to) > 100 * 100;
        if (showsDrag) return tour_.drag(from, to);
        tour_.tap(from);
    }

    /// Where the hand presses, and where it lets go; the same place, if it only taps. It shows a
    /// drag again and again, fading out in between, and he may have looked up in the middle of one.
    std::pair<Vec2, Vec2> watchHand(const Node& hand) {
        constexpr int STEP = 80, LONGEST = 2400, TIME_OF_RESTING_HAND = 640;  // milliseconds
        enum class Phase { InTheMiddle, Fading, Whole } phase = Phase::InTheMiddle;
        Vec2 from = hand.localToContent({}), to = from;
        for (int time = 0; time < LONGEST && !hand.isRemoved(); time += STEP) {
            const bool isDown = hand.alpha > 0.99F;
            if (isDown) to = hand.localToContent({});
            if (isDown && phase == Phase::Fading) {
                from = to;
                phase = Phase::Whole;
            } else if (!isDown) {
                if (phase == Phase::Whole) break;
                phase = Phase::Fading;
            }
            if (time == TIME_OF_RESTING_HAND && isDown && dist2(from, to) < 1) break;
            tour_.wait(ms(STEP));
        }
        return {from, to};
    }

    /// Only when nobody tells him anything. A lesson may just begin to move the map or the field:
    /// then he misses, and looks again.
    void playWithoutHelp() {
        if (isFighting()) return fight();
        for (const char* teacher : {"helper", "hand"}) {
            if (tour_.game().stage.find(teacher)) return;
        }
        for (const char* button : {"continueBig", "start"}) {
            if (isInSight(button)) return tour_.tap(button);
        }
        if (isInSight(place_)) tour_.tap(find(place_)->localToContent({}));
    }

    /// Builds wherever there is room, and then calls whoever waits.
    void fight() {
        // Told to turn the mouse's wheel, he does.
        if (hasPassed("8_arch_build") && !hasPassed("9_show_start_wave"))
            return tour_.game().stage.wheel({SCREEN_CENTRE, 1});
        if (find("help")) return;
        // He has been taught how to play, and finds out what the other buttons do.
        if (place_ != FIRST_LEVEL && spedUpPlace_ != place_) {
            spedUpPlace_ = place_;
            return tour_.tap("timeContriller/SpeedUp");
        }
        const auto& towers = battle()->towerArray();
        const auto empty =
            std::ranges::find_if(towers, [](const auto& tower) { return tower->isStartTower(); });
        if (empty != towers.end() && battle()->money() >= 70) {
            tour_.tap(battle()->subBackModel->localToContent((*empty)->tapBox().centre()));
            tour_.wait(ms(600));
            for (int taps = 0; taps < 2 && isInSight("Elf"); ++taps) tour_.tap("Elf");
        }
        for (const char* road : {"wave 1", "wave 2"}) {
            if (!isInSight(road)) continue;
            for (int taps = 0; taps < 2 && isInSight(road); ++taps)
                tour_.tap(find(road)->localToContent({}));
            return;
        }
    }

    Tour& tour_;
    std::string place_, spedUpPlace_;
    bool hasFilmedPrincess_ = false;
};

void opening(Tour& tour) {
    tour.isShowHelp = true;
    tour.start();
    Beginner beginner(tour);
    for (const char* place : {"level1", "level2", "level3", "level4"}) beginner.win(place);
    tour.isShowHelp = false;
}

const TourChapter CHAPTER{"opening", opening, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
