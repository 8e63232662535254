// A new player in his first hour. He knows no rules: he taps where the pointing hand taps, drags
// where it drags, and taps when the game asks him to. He uses only touches and the wheel.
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

    /// Finds the way to the battle `place` and wins it. Looks at the screen again and again, and
    /// does what the game shows there.
    void win(const std::string& place) {
        place_ = place;
        for (int turn = 1; !hasWon(); ++turn) {
            tour_.expect(turn < 900, "the beginner makes progress");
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
        tour_.expect(battle()->result()->isWon, "a player who follows the lessons wins " + place_);
        return true;
    }

    Ref<Node> find(std::string_view name) const { return tour_.game().stage.find(name); }

    bool isInSight(std::string_view name) const {
        const Ref<Node> node = find(name);
        return node && tour_.game().screen.visible().contains(node->localToContent({}));
    }

    /// True if the lesson of the first battle has passed `step`.
    bool hasPassed(std::string_view step) const {
        return battle() && place_ == FIRST_LEVEL &&
               std::ranges::count(tour_.game().data.strings, step) > 0;
    }

    void followInstructions() {
        for (const char* layer : {"tap to go on", "tapToContinue"}) {
            if (find(layer)) return tour_.tap(SCREEN_CENTRE);
        }
        // The window with the button "startE" covers everything else.
        if (isInSight("startE")) return tour_.tap("startE");
        const Ref<Node> hand = find("hand");
        // Closes windows that the player has opened by mistake or no longer needs.
        if (!hand && isInSight("buttons/close")) return tour_.tap("buttons/close");
        if (!hand) return playWithoutHelp();
        const auto [from, to] = watchHand(*hand);
        const bool showsDrag = dist2(from, to) > 100 * 100;
        if (showsDrag) return tour_.drag(from, to);
        tour_.tap(from);
    }

    /// Returns the points where the hand presses and where it lets go. If the hand only taps, both
    /// are the same. The hand shows a drag repeatedly, and fades out after each time. It may be in
    /// the middle of a drag now, so the next whole drag is used.
    std::pair<Vec2, Vec2> watchHand(const Node& hand) {
        constexpr int STEP = 80, LONGEST = 2400, TIME_OF_RESTING_HAND = 640;  // in milliseconds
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

    /// Goes on playing when no lesson tells the player what to do. A lesson may just begin to move
    /// the map or the field. Then the tap misses, and the player tries again in the next turn.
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

    /// Builds a tower if there is an empty spot and enough money. Then calls the next wave.
    void fight() {
        // At this step, the lesson asks the player to turn the mouse's wheel.
        if (hasPassed("8_arch_build") && !hasPassed("9_show_start_wave"))
            return tour_.game().stage.wheel({SCREEN_CENTRE, 1});
        if (find("help")) return;
        // After the first battle, the player also tries other buttons: he speeds up each battle
        // once.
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
