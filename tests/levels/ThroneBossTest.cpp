/*
 * Checks a boss who leaves the fight for his throne and comes back, in battles driven by
 * announcing waves and running ticks. The first test sends him away in two manners and requires
 * his return and his death before the battle is won. The second looks for his smaller figure in
 * the background and compares its bounds with those of his speech bubble.
 */
#include <gtest/gtest.h>

#include "animation/BoneSprite.h"
#include "levels/ScriptedBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr int ORC_KING = 53;

// Gives the first man of the king's type, or null while he is not on the field. The tests call it
// anew after his return, since he may be another object then.
GameUnit* kingOf(const GameEngine& battle) {
    const auto& men = battle.manArray();
    const auto king = std::ranges::find(men, ORC_KING, [](auto* man) { return man->data.type; });
    return king == men.end() ? nullptr : *king;
}

TEST(ThroneBoss, MustBeKilledToWinEvenIfTheFieldIsEmptyBefore) {
    for (const bool isWounded : {true, false}) {
        ScriptedBattle test("BossOrkBig", 1);
        const GameEngine& battle = test.battle;
        // Clears the field at each check until the king is there, so that he is the only thing
        // that can hold up the victory. It also stops when the battle is over, so callers must
        // check isGameOwer() after it.
        const auto waitForKing = [&](int ticks) {
            return test.runUntil(
                [&] {
                    if (kingOf(battle)) return true;
                    test.clearField();
                    return battle.isGameOwer();
                },
                ticks);
        };
        test.announce(12);
        test.battle.waves().startNextWave();
        ASSERT_GE(waitForKing(3600), 0);
        ASSERT_FALSE(battle.isGameOwer());

        GameUnit& king = *kingOf(battle);
        // The king goes away in both cases: after losing 60% of his full health, or after being
        // deleted outright. In both he must come back.
        if (isWounded)
            king.addHp(-0.6 * king.maxHp, false);
        else
            king.deleteIt();
        test.run(2);
        EXPECT_TRUE(king.isDead) << "he has gone back to his throne";
        ASSERT_GE(waitForKing(900), 0);
        ASSERT_FALSE(battle.isGameOwer());

        kingOf(battle)->death();
        test.run(400);
        ASSERT_TRUE(battle.result());
        EXPECT_TRUE(battle.result()->isWon);
    }
}

TEST(ThroneBoss, IsNotHiddenByHisWordsWhereHeIsSmaller) {
    ScriptedBattle test("BossOrkBig", 12);
    const auto isKing = [](const Ref<Node>& node) {
        const auto* figure = dynamic_cast<const BoneSprite*>(node.get());
        return figure && figure->definition().skin == "OrkBoss";
    };
    Ref<Node> king;
    // The figure is not a direct child of the background but lies in one of its groups. A hit is
    // kept in `king`, which the rest of the test uses.
    const auto isOnLedge = [&] {
        for (const Ref<Node>& node : test.battle.mcBackContainer->children()) {
            const auto* hills = dynamic_cast<const Group*>(node.get());
            if (!hills) continue;
            const auto found = std::ranges::find_if(hills->children(), isKing);
            if (found != hills->children().end()) king = *found;
        }
        return king != nullptr;
    };
    test.announce(2);
    ASSERT_GE(test.runUntil(isOnLedge), 0);
    test.run(60);
    test.announce(3);
    test.run(15);
    const Ref<Node> bubble = test.battle.mcEffectsContainer->find("help");
    ASSERT_TRUE(bubble);
    const Rect figure = king->contentBounds(), words = bubble->contentBounds();
    const Rect body = Rect::around(figure.centre(), figure.size() / 2);
    // Two limits hold the bubble in place. It may cover practically nothing of the body, yet when
    // grown by 20 it must touch the figure, so it can't pass by lying far away.
    EXPECT_LT(hiddenArea(words, {body}), 1);
    EXPECT_GT(hiddenArea(words.grown(20), {figure}), 0) << "the words are beside him";
}

}  // namespace
}  // namespace ravel
