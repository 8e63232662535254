/*
 * Queues each piece of news as a function that, when called, builds the banner on the stage and
 * starts its slide in, pause and slide out.
 */
#include "screens/desktop/Banners.h"

namespace ravel {
namespace {

constexpr Duration SLIDE = ms(400);
constexpr Duration READING_TIME = ms(4000);

Task slide(Scope& scope, Ref<Node> banner) {
    // The tween starts at the hidden height and ends where the banner stands, so addBanner must
    // have set its position before this runs.
    co_await scope.tweenFrom(banner, SLIDE, {.y = BANNER_HIDDEN_Y}, {.ease = Ease::outBack});
    co_await READING_TIME;
    co_await scope.tween(banner, SLIDE, {.y = BANNER_HIDDEN_Y}, {.ease = Ease::inBack});
    banner->removeSelf();
}

}  // namespace

void Banners::show(News news) {
    game_.shared<BannerQueue>().add(game_, [&game = game_, news = std::move(news)] {
        Ref<Node> banner = addBanner(game, news);
        game.scope.start(slide(game.scope, banner));
        return banner;
    });
}

Ref<Group> addBanner(Game& game, const News& news) {
    Ref<Group> banner = makeBanner(game, news);
    banner->name = "banner";
    banner->setPosition(BANNER_PLACE);
    game.stage.insert(banner);
    return banner;
}

}  // namespace ravel
