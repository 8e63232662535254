#include "screens/desktop/Banners.h"

#include "engine/Image.h"
#include "services/Localization.h"
#include "ui/BannerQueue.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{600, 116};
constexpr float SHOWN_Y = 68;
constexpr Duration SLIDE = ms(400);
constexpr Duration READING_TIME = ms(4000);

Task slide(Scope& scope, Ref<Node> banner) {
    co_await scope.tweenFrom(banner, SLIDE, {.y = -SIZE.y}, {.ease = Ease::outBack});
    co_await READING_TIME;
    co_await scope.tween(banner, SLIDE, {.y = -SIZE.y}, {.ease = Ease::inBack});
    banner->removeSelf();
}

}  // namespace

void Banners::show(News news) {
    // A frame later, so that a quest's own banner comes before that of its achievement.
    game_.scope.after(frames(0), [&game = game_, news = std::move(news)] {
        game.shared<BannerQueue>().add(game, [&game, news] {
            Ref<Node> banner = addBanner(game, news);
            game.scope.start(slide(game.scope, banner));
            return banner;
        });
    });
}

Ref<Group> addBanner(Game& game, const Banners::News& news) {
    constexpr float LEFT = 100 - SIZE.x / 2;
    constexpr float WIDTH = SIZE.x - 126;
    auto banner = game.stage.addAt<Group>({GW / 2, SHOWN_Y});
    banner->name = "banner";
    banner->add<Panel>(game.pictures.get("note"), SIZE);
    banner->addAt<Image>({LEFT - 46, -2}, game.pictures.get(news.icon), 0.9F);

    const TextStyle style = game.texts.brown(22).aligned(Align::Left);
    if (news.title.empty()) {
        banner->addAt<Text>({LEFT, -2}, news.text, style.wrapped(WIDTH).fitted(WIDTH, 70).evened());
        return banner;
    }
    banner->addAt<Text>({LEFT, -28}, news.title,
                        game.texts.brown(24, Face::Title).aligned(Align::Left).fitted(WIDTH));
    banner->addAt<Text>({LEFT, 14}, news.text, style.wrapped(WIDTH).fitted(WIDTH, 54).evened());
    return banner;
}

}  // namespace ravel
