/*
 * Checks how a hero gains levels and skills, how he is hired and how his skill points are given
 * back. The tests bring a hero to a given state, ask whether a step is allowed, take it and read
 * the result from the hero manager. A refused step has to leave the hero as he was.
 */
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/heroes/SetsManager.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// A game in which Hero1 has that level, and his four skills have the levels in `learnt`.
struct TrainedHero : TestGame {
    explicit TrainedHero(int level, std::vector<int> learnt = {0, 0, 0, 0}) {
        while (heroes.getHeroLevel("Hero1") < level) raiseLevel(*this, "Hero1");
        // Hero1 starts with one skill already learnt, which would otherwise use up a point that
        // the cases don't expect.
        heroes.resetHeroCasts("Hero1");
        for (std::size_t i = 0; i < learnt.size(); ++i)
            heroes.setHeroCastLevel("Hero1", skill(i), learnt[i]);
    }
    std::string skill(std::size_t i) const {
        return heroDefinitions.getHeroDataFile("Hero1").heroCasts.at(i);
    }
};

TEST(HeroTraining, ASkillNeedsPointsAndAHeroOfItsLevel) {
    // `neededLevel` is 0 when the hero's level is no obstacle, even if the skill can't be trained
    // for another reason. A hero has one point per level, and the fourth skill takes two for each
    // step. With {2, 2, 1, 0} five points are spent: at level 6 the one left is too little for the
    // fourth skill, at level 7 two are enough. In the case of level 12 the skill is already at its
    // highest level, 4.
    const struct {
        int level;
        std::vector<int> learnt;
        std::size_t skill;
        int neededLevel;
        bool canTrain;
    } cases[]{
        {1, {0, 0, 0, 0}, 0, 0, true},  {1, {0, 0, 0, 0}, 3, 6, false},
        {2, {1, 0, 0, 0}, 0, 3, false}, {5, {2, 1, 0, 0}, 0, 0, true},
        {5, {2, 2, 1, 0}, 1, 0, false}, {6, {2, 2, 1, 0}, 3, 0, false},
        {7, {2, 2, 1, 0}, 3, 0, true},  {12, {4, 0, 0, 0}, 0, 0, false},
        {20, {4, 4, 4, 3}, 3, 0, true}, {20, {4, 4, 4, 4}, 3, 0, false},
    };
    for (const auto& each : cases) {
        TrainedHero game(each.level, each.learnt);
        const std::string skill = game.skill(each.skill);
        SCOPED_TRACE(skill + " at level " + std::to_string(each.level));
        EXPECT_EQ(getGradeLevel(game, "Hero1", skill), each.neededLevel);
        EXPECT_EQ(isCanGradeMagic(game, "Hero1", skill), each.canTrain);
        // Called even when training isn't allowed, to see that the skill then keeps its level.
        trainSkill(game, "Hero1", skill);
        EXPECT_EQ(game.heroes.getHeroCastLevel("Hero1", skill),
                  each.learnt[each.skill] + (each.canTrain ? 1 : 0));
    }
}

TEST(HeroTraining, ALevelCostsGemsForTheMissingStars) {
    TrainedHero game(9);
    game.heroes.giveHeroStars("Hero1", 3);
    // Stars the hero already has are taken off the price, so only the rest up to level 10 is paid
    // in gems.
    const int missing = game.heroDefinitions.starsForLevel(10) - 3;
    EXPECT_EQ(getGemsByHeroLevel(game, "Hero1"), missing * game.heroDefinitions.ONE_STAR_GEMS_COST);
    raiseLevel(game, "Hero1");
    EXPECT_EQ(game.heroes.getHeroLevel("Hero1"), 10);
    EXPECT_EQ(game.heroes.getHeroData("Hero1").exp, 0);

    EXPECT_FALSE(canRaiseLevel(game, "Hero2")) << "the player doesn't have this hero";
    // Level 20 is the last one.
    EXPECT_FALSE(canRaiseLevel(TrainedHero(20), "Hero1"));
}

TEST(HeroTraining, AHeroJoinsAtTheLevelThatWasShownAndWearsHisSet) {
    TestGame game;
    game.heroes.addHeroByName("Hero2");  // new heroes get a level that depends on his
    while (game.heroes.getHeroLevel("Hero2") < 7) raiseLevel(game, "Hero2");
    // Fixes the level at which Hero5 was shown. Without this, the rise of Hero2 below could change
    // the level he joins at.
    game.heroes.rememberLevel("Hero5");
    const int level = game.heroes.getHeroLevel("Hero5");
    raiseLevel(game, "Hero2");
    hireHero(game, "Hero5", "Holy");
    EXPECT_EQ(game.heroes.getHeroLevel("Hero5"), level);
    EXPECT_EQ(game.cards.getHeroCardsByName("Hero5").size(), 4);
    EXPECT_EQ(game.heroSets.getSetOffers("Hero5")[0].name, "Knight");
}

TEST(HeroTraining, SkillsSurviveARestartAndAResetFreesAllPoints) {
    const TempFolder documents;
    {
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        raiseLevel(game, "Hero1");
        trainSkill(game, "Hero1", "Hero1LegHitSpell");
        // Nothing here saves explicitly, so the skill must reach the file by itself. The block
        // then closes this game before the next one reads the folder.
        game.run(FRAMES_PER_SECOND);
    }
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    EXPECT_EQ(game.heroes.getHeroCastLevel("Hero1", "Hero1LegHitSpell"), 1);
    // At level 2 he has two points: one is in the skill he started with, the other in the one
    // trained above. The reset frees both, and then there is nothing left to reset.
    EXPECT_EQ(game.heroes.getHeroFreeSkills("Hero1"), 0);
    resetSkills(game, "Hero1");
    EXPECT_EQ(game.heroes.getHeroFreeSkills("Hero1"), 2);
    EXPECT_FALSE(canResetSkills(game, "Hero1"));
}

}  // namespace
}  // namespace ravel
