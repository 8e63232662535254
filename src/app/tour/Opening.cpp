// A new player's first minutes. He reads no rules: he taps where the hand points, drags where it
// drags, and taps on when he is asked to.
#include "app/tour/Chapters.h"
#include "battle/Waves.h"
#include "services/GameData.h"

namespace ravel::chapters {
namespace {

class Child {
public:
    explicit Child(Tour& tour) : tour_(tour) {}

    /// Looks at the screen every few seconds and does what he sees.
    void playUntil(const std::function<bool()>& isOver) {
        while (!isOver()) {
            tour_.expect(++turns_ < 2000, "the child gets on");
            if (turns_ % 8 == 1) tour_.picture("opening", ms(0));
            tour_.wait(ms(400));
            doAsShown();
        }
    }

private:
    void doAsShown() {
        const Stage& stage = tour_.game().stage;
        if (stage.find("tap to go on")) return tour_.tap(SCREEN_CENTRE);
        const Ref<Node> hand = stage.find("hand");
        if (!hand) return;
        const Vec2 from = hand->localToContent({});
        tour_.wait(ms(600));
        const bool isThere = !hand->isRemoved();
        const Vec2 to = isThere ? hand->localToContent({}) : from;
        dist2(from, to) > 100 * 100 ? tour_.drag(from, to) : tour_.tap(from);
    }

    Tour& tour_;
    int turns_ = 0;
};

}  // namespace

void opening(Tour& tour) {
    tour.start();
    tour.skipComic();
    tour.waitFor("wave 1");
    Child(tour).playUntil([&] { return tour.battle().result().has_value(); });
    tour.expect(tour.battle().result()->isWon, "whoever does what he is shown wins");
    tour.expect(tour.game().data.isHelpShown("HELP_FIRST_LEVEL"), "the lesson was given");
    tour.picture("victory", ms(2000));
}

}  // namespace ravel::chapters
