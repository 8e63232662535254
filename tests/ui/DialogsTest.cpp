/*
 * Opens real windows on the stage of a test game, taps their parts by name and checks which
 * callbacks run, how often and when. A typical test adds a window, calls `settle` so that its
 * buttons accept a `tap`, and settles again, because several windows report only once they have
 * closed. The windows of a test share one stage, so a name finds a part of whichever window still
 * has it there.
 */
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "support/Shows.h"
#include "support/TestGame.h"
#include "ui/Dialogs.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/LanguageMenu.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

struct Dialogs : testing::Test {
    /// Taps the object with that name, or the backdrop if there is none.
    void tap(const std::string& name) {
        const Ref<Node> node = game.stage.find(name);
        game.tap(node ? node->localToContent({}) : Vec2{5, 700});
    }
    /// Waits until a window has opened or closed, and its buttons accept taps.
    void settle() { game.run(30 + Taps::NOTICE); }

    TestGame game;
};

TEST_F(Dialogs, AQuestionReportsOnlyTheFirstAnswerOnceItHasClosed) {
    for (const std::string button : {"yes", "no", "buttons/close", "backdrop"}) {
        std::vector<bool> answers;
        game.stage.add<YesNoMenu>(game, Question{}, [&](bool isYes) {
            answers.push_back(isYes);
            // The window must have left the stage by the time the answer arrives, or this search
            // would still find its button.
            EXPECT_FALSE(game.stage.find("yes")) << button;
        });
        settle();
        tap(button);
        // The second tap tries the opposite answer while the window is closing. If it counted,
        // "yes" would end up as {true, false}.
        tap(button == "yes" ? "no" : "yes");
        EXPECT_TRUE(answers.empty()) << button;
        settle();
        EXPECT_EQ(answers, std::vector{button == "yes"}) << button;
    }
}

TEST_F(Dialogs, AFinalChoiceCanBeConfirmedOnlyOnceItHasBeenVisible) {
    for (const bool isFinal : {false, true}) {
        std::optional<bool> answer;
        game.stage.add<YesNoMenu>(game, Question{.isFinal = isFinal},
                                  [&](bool isYes) { answer = isYes; });
        const Ref<Node> yes = game.stage.find("yes");
        waitFor(game, "\"yes\" to fly in", [&] { return yes->localToContent({}).y > GH / 2; });
        // The first round taps as soon as the button has flown in, the second after `settle`. An
        // ordinary question is answered by the first tap; a final one ignores it and takes the
        // second.
        for (const bool isSeen : {false, true}) {
            game.tap(yes->localToContent({}));
            settle();
            EXPECT_EQ(answer.has_value(), isSeen || !isFinal);
        }
    }
}

TEST_F(Dialogs, CostsAreShownWithCountersAndTheShopLeavesTheQuestionOpen) {
    // A cost of 0 still brings up the energy counter, whereas a cost that is left out brings up
    // none.
    const auto free = game.stage.add<YesNoMenu>(game, Question{.energyCost = 0});
    EXPECT_TRUE(free->find("energy") && !free->find("gem") && !free->find("cost"));

    int shops = 0;
    game.shared<PayDoors>().openShop = [&](Game& game, const Callback&) {
        ++shops;
        game.observer.dispatchEvent(ADD_GEM, 1);
        game.observer.dispatchEvent(ADD_ENERGY, -7);
    };
    const int gems = game.data.gems(), energy = game.data.energy();
    const auto paid = game.stage.add<YesNoMenu>(game, Question{.energyCost = 0, .gemCost = 5});
    EXPECT_TRUE(paid->find("energy") && paid->find("cost"));
    settle();
    tap("gem");
    EXPECT_EQ(shops, 1);
    EXPECT_FALSE(paid->isClosing());
    // Both balances were read before the shop changed them, so the open question must still show
    // the old numbers.
    for (const int before : {gems, energy}) EXPECT_TRUE(shows(*paid, std::to_string(before)));
}

TEST_F(Dialogs, AWindowClosesUnpaidIfTheGemsAreSpentMeanwhileAndNoneAreSold) {
    int paid = 0;
    const auto ask = [&](int price) {
        const Toll toll{.price = fixedToll({.gems = price}), .isShopAllowed = false};
        const Deed deed(Grant([](Game&) {}), game.scope, [&] { ++paid; });
        return game.stage.add<ForCrystalsMenu>(game, toll, deed);
    };
    const int gems = game.data.gems();
    const auto tooExpensive = ask(gems + 1);
    settle();
    tap("pay");
    EXPECT_FALSE(tooExpensive->isClosing()) << "the button is grey";
    // Removed by hand, so that "pay" below finds the button of the second window.
    tooExpensive->removeSelf();

    const auto affordable = ask(gems);
    settle();
    // The price equals all the gems there were, so spending a single one makes it too high.
    game.observer.dispatchEvent(ADD_GEM, -1);
    game.run(1);
    tap("pay");
    EXPECT_TRUE(affordable->isClosing());
    EXPECT_EQ(paid, 0);
}

TEST_F(Dialogs, OnlyAMessageIgnoresTheBackdrop) {
    std::string heard;
    game.stage.add<MessageMenu>(game, "", "", [&] { heard += "message "; });
    game.stage.add<InfoMenu>(game, "", "", [&] { heard += "info "; });
    game.stage.add<TextMenu>(game, "", Align::Left, [&] { heard += "text "; });
    // The windows lie in a pile, the last one on top: two taps close the text and the info, and
    // the other two fall on the message in vain.
    for (int i = 0; i < 4; ++i) {
        settle();
        tap("backdrop");
    }
    EXPECT_EQ(heard, "text info ");
    tap("yes");
    EXPECT_EQ(heard, "text info message ");
}

TEST_F(Dialogs, TheFirstTappedFlagChangesTheLanguageAtOnceAndIsReportedLater) {
    std::string picked;
    game.stage.addAt<LanguageMenu>({80, 80}, game, [&](const std::string& to) { picked += to; });
    settle();
    // Opens the list of flags, closes it by the backdrop and opens it again, all without reporting
    // a language.
    for (const char* name : {"language", "backdrop", "language"}) {
        tap(name);
        settle();
    }
    tap("language uk");
    tap("language de");
    EXPECT_EQ(game.texts.language(), "uk");
    EXPECT_EQ(picked, "");
    settle();
    EXPECT_EQ(picked, "uk");
}

}  // namespace
}  // namespace ravel
