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

const Card KNIGHT{"Knight"};

/// In which two knights become one.
NodeRecord& workingForge(TestGame& game) {
    game.data.isShowHelp = false;
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    NodeRecord& forge = *game.levels.addLevel("forge1");
    startForging(game, forge, KNIGHT, KNIGHT);
    return forge;
}

TEST(ForgeMenu, TakesNoGemsForACardThatGotReadyWhileTheShopWasOpen) {
    TestGame game;
    NodeRecord& forge = workingForge(game);
    game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
    Callback closeShop;
    game.shared<PayDoors>().openShop = [&](Game&, const Callback& onClosed) {
        closeShop = onClosed;
    };

    game.stage.add<ForgeMenu>(game, forge);
    game.run(15);
    game.tapOn("skip wait");
    ASSERT_TRUE(closeShop);
    game.observer.dispatchEvent(ADD_GEM, 1000);
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT));
    game.run(35);
    closeShop();
    EXPECT_EQ(game.data.gems(), 1000);
    EXPECT_TRUE(collectCard(game, forge));
}

TEST(ForgeMenu, ChargesThePriceThatItHasShown) {
    TestGame game;
    NodeRecord& forge = workingForge(game);
    game.observer.dispatchEvent(ADD_GEM, 1000 - game.data.gems());
    game.stage.add<ForgeMenu>(game, forge);
    const int shown = skipPrice(game, forge);
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT) / 2);
    game.run(60);
    EXPECT_LT(skipPrice(game, forge), shown);
    game.tapOn("skip wait");
    EXPECT_EQ(game.data.gems(), 1000 - shown);
}

struct FirstCard : testing::Test {
    /// As the lesson asks.
    FirstCard() {
        for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
        menu = game.stage.add<ForgeMenu>(game, forge);
        tapOn("tap to go on");
        for (const float x : {287.F, 737.F}) {
            game.run(60);
            const Vec2 card = game.stage.find("Knight")->localToContent({});
            game.stage.touch(Touch::Phase::Began, 0, card);
            for (const Vec2 place : {Vec2{card.x, 400}, Vec2{x, 257}})
                game.stage.touch(Touch::Phase::Moved, 0, place);
            game.stage.touch(Touch::Phase::Ended, 0, {x, 257});
        }
        tapOn("forge");
    }
    void tapOn(const char* name) {
        game.run(60);
        game.tapOn(name);
    }

    TestGame game;
    NodeRecord& forge = *game.levels.addLevel("forge1");
    Ref<ForgeMenu> menu;
};

TEST_F(FirstCard, CostsNothingAndIsToldLikeAnyOther) {
    std::vector<int> changes;
    game.observer.addEventListener(game.scope, ADD_GEM, [&](int gems) { changes.push_back(gems); });
    tapOn("skip wait");
    EXPECT_EQ(changes, std::vector{0});
    tapOn("take");
    EXPECT_FALSE(forge.card);
}

TEST_F(FirstCard, LetsNobodyLeaveAndIsFreeOnlyThen) {
    EXPECT_TRUE(game.data.isHelpShown("HELP_FORGE"));
    game.run(60);
    game.stage.key({Key::Name::Back, false});
    EXPECT_FALSE(menu->isClosing());

    // Only the end of the program can take him away: then it is a wait like any other.
    menu->removeSelf();
    menu = game.stage.add<ForgeMenu>(game, forge);
    const int gems = game.data.gems();
    tapOn("skip wait");
    EXPECT_LT(game.data.gems(), gems);
    tapOn("take");
    game.stage.key({Key::Name::Back, false});
    EXPECT_TRUE(menu->isClosing());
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
