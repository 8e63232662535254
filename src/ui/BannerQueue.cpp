#include "ui/BannerQueue.h"

namespace ravel {

void BannerQueue::add(Game& game, Maker make) {
    waiting_.push_back(std::move(make));
    if (waiting_.size() == 1) game.scope.start(showAll(game));
}

Task BannerQueue::showAll(Game& game) {
    for (; !waiting_.empty(); waiting_.pop_front()) {
        Ref<Node> banner;
        // One that fails must not hold up all later ones.
        game.log.guard("timer", [&] { banner = waiting_.front()(); });
        while (banner && !banner->isRemoved()) {
            banner->toFront();
            co_await frames(0);
        }
    }
}

}  // namespace ravel
