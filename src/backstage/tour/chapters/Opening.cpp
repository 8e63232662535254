// A new player's first minutes. He reads no rules: he taps where the hand points, drags where it
// drags, and taps on when he is asked to.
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
    void playToEnd() {
        const GameEngine& battle = tour_.battle();
        while (!battle.result()) {
            tour_.expect(++turns_ < 2000, "the child gets on");
            if (turns_ % 8 == 1) tour_.picture("opening", ms(0));
            if (isScene() && !std::exchange(hasFilmed_, true)) {
                const Vec2 size = tour_.game().screen.visible().size();
                tour_.film("princess", {[] { return SCREEN_CENTRE; }, size, 30, 8});
            }
            tour_.wait(ms(400));
            doAsShown();
        }
    }

private:
    bool isScene() const {
        return tour_.battle().setup.level == FIRST_LEVEL &&
               std::ranges::count(tour_.game().data.strings, "22_show_bike") > 0;
    }

    void doAsShown() {
        const Stage& stage = tour_.game().stage;
        if (stage.find("tap to go on")) return tour_.tap(SCREEN_CENTRE);
        const Ref<Node> hand = stage.find("hand");
        if (!hand) return useWhatHeKnows();
        const Vec2 from = hand->localToContent({});
        tour_.wait(ms(600));
        const bool isThere = !hand->isRemoved();
        const Vec2 to = isThere ? hand->localToContent({}) : from;
        dist2(from, to) > 100 * 100 ? tour_.drag(from, to) : tour_.tap(from);
    }

    /// Only when nobody tells him anything.
    void useWhatHeKnows() {
        if (tour_.game().stage.find("help") || !tour_.game().stage.find("wave 1")) return;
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
    tour.skipComic();
    tour.waitFor("wave 1");
    Child(tour).playToEnd();
    tour.expect(tour.battle().result()->isWon, "whoever does what he is shown wins");
    tour.picture("victory", ms(2000));

    tour.start("level2");
    tour.waitFor("a battle", [&] { return tour.app().battle() != nullptr; });
    Child(tour).playToEnd();
    tour.expect(tour.battle().result()->isWon, "the second battle is won as well");
    tour.isShowHelp = false;
}

const TourChapter CHAPTER{"opening", opening};

}  // namespace
}  // namespace ravel::chapters
