#include "model/cards/CardTypes.h"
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

}  // namespace
}  // namespace ravel
