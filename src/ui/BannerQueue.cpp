/*
 * Builds banners in the common style and shows queued ones one at a time. A single task works
 * through the queue, including banners that are added while it runs, and ends when the queue is
 * empty.
 */
#include "ui/BannerQueue.h"

#include "engine/Image.h"
#include "services/Localization.h"

namespace ravel {

Ref<Group> makeBanner(Game& game, const News& news) {
    constexpr Vec2 SIZE{560, 96};
    // Positions count from the banner's centre: the text starts at 92 - 280 = -188 and may be 444
    // wide, which leaves 24 before the right edge.
    constexpr float LEFT = 92 - SIZE.x / 2;
    constexpr float WIDTH = SIZE.x - 116;
    auto banner = std::make_shared<Group>();
    banner->add<Panel>(game.pictures.get("note"), SIZE);
    banner->addAt<Image>({LEFT - 42, -1}, game.pictures.get(news.icon), 0.86F);

    const TextStyle style = game.texts.brown(22).aligned(Align::Left);
    if (news.title.empty()) {
        banner->addAt<Text>({LEFT, -1}, news.text, style.wrapped(WIDTH).fitted(WIDTH, 70).evened());
        return banner;
    }
    banner->addAt<Text>({LEFT, -23}, news.title,
                        game.texts.brown(24, Face::Title).aligned(Align::Left).fitted(WIDTH));
    banner->addAt<Text>({LEFT, 14}, news.text, style.wrapped(WIDTH).fitted(WIDTH, 44).evened());
    return banner;
}

void BannerQueue::add(Game& game, Maker make) {
    waiting_.push_back(std::move(make));
    // An entry stays in the queue while its banner is shown, so size 1 means that no task is
    // running yet.
    if (waiting_.size() == 1) game.scope.start(showAll(game));
}

Task BannerQueue::showAll(Game& game) {
    for (; !waiting_.empty(); waiting_.pop_front()) {
        Ref<Node> banner;
        // If one banner can't be created, the following ones are still shown.
        game.log.runSafely("timer", [&] { banner = waiting_.front()(); });
        while (banner && !banner->isRemoved()) {
            banner->toFront();
            co_await frames(0);
        }
    }
}

}  // namespace ravel
