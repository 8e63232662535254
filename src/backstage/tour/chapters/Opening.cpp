// A new player's first hour. He reads no rules: he taps where the hand points, drags where it
// drags, and taps on when he is asked to. Only his fingers reach the game.
#include "backstage/tour/Tour.h"
#include "battle/towers/Tower.h"
#include "services/constants/NewGame.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

class Child {
public:
    explicit Child(Tour& tour) : tour_(tour) {}

    /// Looks at the screen every few seconds and does what he sees.
    void playUntil(const std::string& isShown) {
        while (!sees(isShown) || tour_.app().battle()) {
            tour_.expect(++turns_ < 2200, "the child gets on");
            if (turns_ % (tour_.app().battle() ? 8 : 3) == 1) tour_.picture("opening", ms(0));
            if (isPrincessComing() && !std::exchange(hasFilmed_, true)) {
                const Vec2 size = tour_.game().screen.visible().size();
                tour_.film("princess", {[] { return SCREEN_CENTRE; }, size, 30, 8});
            }
            tour_.wait(ms(400));
            if (!tour_.app().menus.isSwitching()) doAsShown();
        }
    }

private:
    Ref<Node> sees(std::string_view name) const { return tour_.game().stage.find(name); }

    bool isInSight(std::string_view name) const {
        const Ref<Node> node = sees(name);
        return node && tour_.game().screen.visible().contains(node->localToContent({}));
    }

    bool isPrincessComing() const {
        const GameEngine* battle = tour_.app().battle();
        return battle && battle->setup.level == FIRST_LEVEL &&
               std::ranges::count(tour_.game().data.strings, "22_show_bike") > 0;
    }

    void doAsShown() {
        for (const char* layer : {"tap to go on", "tapToContinue"}) {
            if (sees(layer)) return tour_.tap(SCREEN_CENTRE);
        }
        const Ref<Node> hand = sees("hand");
        if (!hand) return useWhatHeKnows();
        const Vec2 from = hand->localToContent({});
        tour_.wait(ms(600));
        const Vec2 to = hand->isRemoved() ? from : hand->localToContent({});
        dist2(from, to) > 100 * 100 ? tour_.drag(from, to) : tour_.tap(from);
    }

    /// Only when nobody tells him anything.
    void useWhatHeKnows() {
        if (tour_.app().battle() && !tour_.battle().result()) return fight();
        for (const char* button : {"continueBig", "startE", "level4", "level3", "level2"}) {
            if (isInSight(button)) return tour_.tap(button);
        }
        // The map comes by itself, and so does the next battle; a comic wants a finger.
        if (!sees("level2")) tour_.tap(SCREEN_CENTRE);
    }

    void fight() {
        if (sees("help") || !sees("wave 1")) return;
        const auto& towers = tour_.battle().towerArray();
        const auto empty =
            std::ranges::find_if(towers, [](const auto& tower) { return tower->isStartTower(); });
        if (empty != towers.end() && tour_.battle().money() >= 70)
            return tour_.choose(empty - towers.begin(), "Elf");
        tour_.tap("wave 1");
        tour_.tap("wave 1");
    }

    Tour& tour_;
    int turns_ = 0;
    bool hasFilmed_ = false;
};

void opening(Tour& tour) {
    tour.isShowHelp = true;
    tour.start();
    Child(tour).playUntil("level5");
    tour.isShowHelp = false;
}

const TourChapter CHAPTER{"opening", opening};

}  // namespace
}  // namespace ravel::chapters
