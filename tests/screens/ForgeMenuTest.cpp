#include <nlohmann/json.hpp>

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/ForgeMenu.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

TEST(ForgeMenu, TakesNoGemsForACardThatGotReadyWhileTheShopWasOpen) {
    const Card KNIGHT{"Knight"};
    TestGame game;
    game.data.isShowHelp = false;
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    NodeRecord& forge = *game.levels.addLevel("forge1");
    startForging(game, forge, KNIGHT, KNIGHT);
    game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
    Callback closeShop;
    game.shared<PayDoors>().openShop = [&](Game&, const Callback& onClosed) {
        closeShop = onClosed;
    };

    game.stage.add<ForgeMenu>(game, forge);
    game.run(15);
    game.tap(game.stage.find("skip wait")->localToContent({}));
    ASSERT_TRUE(closeShop);
    game.observer.dispatchEvent(ADD_GEM, 1000);
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT));
    game.run(35);
    closeShop();
    EXPECT_EQ(game.data.gems(), 1000);
    EXPECT_TRUE(collectCard(game, forge));
}

TEST(ForgeMenu, GoesWithTheGameThatItShows) {
    TestGame game;
    NodeRecord& forge = *game.levels.addLevel("forge1");
    forge.card = Card{"Knight", CardKind::Defender, 2};
    forge.time = game.data.getTime() + 1;
    const auto menu = game.stage.add<ForgeMenu>(game, forge);
    game.run(2);
    EXPECT_TRUE(game.saves.loadThisData(TestGame().saves.getDataToSave()));
    EXPECT_TRUE(menu->isRemoved());
}

}  // namespace
}  // namespace ravel
