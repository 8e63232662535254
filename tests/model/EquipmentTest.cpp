/*
 * Checks how cards move between the player's pool, the places on a hero and the training slots of
 * towers. The tests change the game through the Equipment functions and then read the result back
 * from the card manager. The pool holds only free cards, while getMyCards also counts those that
 * are worn, so comparing both tells a moved card from a new one.
 */
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "services/constants/UnitType.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct Equipment : testing::Test {
    std::size_t pool() const { return game.cards.cards().size(); }
    TestGame game;
};

TEST_F(Equipment, MovesACardOutOfThePoolAndBack) {
    const Card first{"KnightSword", CardKind::Item};
    const Card second{"SwordAxe2", CardKind::Item};
    game.cards.addNewCard(first);
    game.cards.addNewCard(second);
    const std::size_t before = pool();
    putOn(game, "Hero1", first);
    EXPECT_EQ(game.cards.getHeroCardsByName("Hero1").at("sword"), first);
    EXPECT_EQ(pool(), before - 1);
    // Both swords belong in the same place. The second is refused and has to stay in the pool, or
    // the player would lose it.
    putOn(game, "Hero1", second);
    EXPECT_EQ(game.cards.getHeroCardsByName("Hero1").at("sword"), first) << "the slot is taken";
    EXPECT_EQ(pool(), before - 1);
    clearPlace(game, "Hero1", "sword");
    EXPECT_FALSE(game.cards.getHeroCardsByName("Hero1").contains("sword"));
    EXPECT_EQ(pool(), before);
    putOn(game, "Hero1", {"KnightHead", CardKind::Item});
    EXPECT_FALSE(game.cards.getHeroCardsByName("Hero1").contains("head")) << "nobody has that card";
}

TEST_F(Equipment, ASetReplacesWhatTheHeroWearsAndThatGoesToThePool) {
    const Card old{"SwordAxe2", CardKind::Item};
    game.cards.addNewCard(old);
    putOn(game, "Hero1", old);
    const std::size_t before = game.cards.getMyCards().size();
    const std::size_t poolBefore = pool();
    giveSet(game, "Hero1", "Knight");
    EXPECT_EQ(game.cards.getHeroCardsByName("Hero1").at("sword").name, "KnightSword");
    EXPECT_EQ(pool(), poolBefore + 1) << "the axe";
    // Four Shaman cards arrive. Hero1 can't wear the staff and the book, and the other two push
    // out two Knight pieces, so the pool grows by 4. Hero2 hasn't joined, so his 3 pieces go to
    // the pool as well.
    giveSet(game, "Hero1", "Shaman");
    giveSet(game, "Hero2", "RedRubyKnight");
    EXPECT_EQ(pool(), poolBefore + 1 + 4 + 3) << "staff, book, two old pieces, another's set";
    EXPECT_EQ(game.cards.getMyCards().size(), before + 4 + 4 + 3);
}

TEST_F(Equipment, FindsAHeroOnlyIfACardFitsHisFreeSlot) {
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard({"BookEye", CardKind::Item});
    EXPECT_EQ(findFreeSlotHero(game), "") << "warriors read no books";
    game.heroes.addHeroByName("Hero4");
    EXPECT_EQ(findFreeSlotHero(game), "Hero4");
    // One copy is still free afterwards, so the empty answer below comes from the full place and
    // not from a lack of cards.
    putOn(game, "Hero4", {"BookEye", CardKind::Item});
    EXPECT_EQ(findFreeSlotHero(game), "") << "a hero can't hold two books";
}

TEST_F(Equipment, TrainsTowersUntilTheirSlotsAreFull) {
    const Card armour{"WarriorArmor", CardKind::Grade};
    // Training needs a free card as well as a free slot, so a new card is added before each check.
    for (const char* slot : {"slot1", "slot2", "slot3"}) {
        game.cards.addNewCard(armour);
        EXPECT_TRUE(isTrainingPossible(game));
        addToSlot(game, slot, armour);
    }
    game.cards.addNewCard(armour);
    EXPECT_EQ(trainingSlots(game, UnitType::WARRIOR).size(), 3U);
    EXPECT_FALSE(isTrainingPossible(game));
    takeFromSlot(game, "slot2", armour);
    EXPECT_TRUE(isTrainingPossible(game));
}

}  // namespace
}  // namespace ravel
