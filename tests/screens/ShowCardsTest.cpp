#include "model/cards/CardTypes.h"
#include "screens/cards/SelectOne.h"
#include "screens/cards/ShowCardsMenu.h"
#include "support/TestGame.h"
#include "ui/Window.h"

namespace ravel {
namespace {

TEST(ShowCards, WhoClosesACardHasSeenAllThoughTheNextOneTurnsMeanwhile) {
    TestGame game;
    int shows = 0, ends = 0;
    for (int frame = 45; frame < 120; ++frame) {
        game.stage.add<ShowCardsMenu>(game, game.cardTypes.getCards({"Knight", "Elf"}),
                                      [&ends] { ++ends; });
        game.run(frame);
        const Ref<Node> cross = game.stage.find("buttons/close");
        const auto* card = dynamic_cast<const Window*>(cross->parent()->parent());
        game.tap(cross->localToContent({}));
        if (card && card->isClosing()) ++shows;  // else it had only just come
        game.run(20);
        EXPECT_EQ(ends, shows) << frame;
        ends = shows;
        game.screenScope.clear();
    }
    EXPECT_GT(shows, 50);
}

TEST(SelectOne, IsNotDoneByAFingerThatTapsOnWhereACardComes) {
    TestGame game;
    int picks = 0;
    game.stage.add<SelectOne>(game, Deck{"Knight", "Elf", "Ninja"}, [&](const auto&) { ++picks; });
    const Vec2 first{GW / 4, GH / 2};
    for (int tap = 0; tap < 20; ++tap) {
        game.tap(first);
        game.run(6);
    }
    EXPECT_EQ(picks, 0);
    game.run(20);
    game.tap(first);
    EXPECT_EQ(picks, 1);
}

}  // namespace
}  // namespace ravel
