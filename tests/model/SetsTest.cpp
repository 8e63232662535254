/*
 * Checks which sets a hero's shop offers before and after purchases, and how product names and
 * card lists are looked up. The first test runs two games one after the other on the same
 * temporary folder, so the second knows of the purchases only through what the first wrote with
 * save(). The other tests read a fresh game and need no saves.
 */
#include "model/heroes/SetsManager.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

Names namesOf(const std::vector<SetOffer>& offers) {
    Names names;
    for (const SetOffer& offer : offers) names.push_back(offer.name);
    return names;
}

TEST(HeroSets, BoughtSetsAreNotOfferedAgainEvenAfterARestart) {
    const TempFolder documents;
    TestGame before(testPlatform(documents.path));
    before.saves.init();
    EXPECT_EQ(namesOf(before.heroSets.getHeroOffers("Hero4")),
              Names({"Hero4", "Shaman", "BlackMan", "DeadFool"}));
    EXPECT_EQ(before.heroSets.getHeroOffers("Hero4")[0].gems, 1000);
    EXPECT_TRUE(before.heroSets.getHeroOffers("Hero1").empty());
    before.heroSets.addPurchasedSet("Hero4");
    before.heroSets.addPurchasedSet("Shaman");
    before.saves.save();

    TestGame game(testPlatform(documents.path));
    game.saves.init();
    EXPECT_EQ(namesOf(game.heroSets.getHeroOffers("Hero4")), Names({"BlackMan", "DeadFool"}));
    EXPECT_EQ(namesOf(game.heroSets.getSetOffers("Hero4")), Names({"BlackMan", "DeadFool"}));
    game.saves.resetData();
    // With the purchases gone, three sets are left here against the four offers of getHeroOffers
    // at the start.
    EXPECT_EQ(game.heroSets.getSetOffers("Hero4").size(), 3);
}

TEST(HeroSets, AProductNamesItsHeroAndSet) {
    const TestGame game;
    const SetsManager& sets = game.heroSets;
    EXPECT_EQ(sets.getHeroAndSetByItemName("com.tavrune.hero5_holy"),
              (std::pair<std::string, std::string>("Hero5", "Holy")));
    // A product that holds a hero as well as a set does not count as a set sold alone.
    EXPECT_EQ(sets.getSetByItemName("com.tavrune.hero5_holy"), std::nullopt);
    EXPECT_EQ(sets.getSetByItemName("com.tavrune.holy"), "Holy");
}

TEST(HeroSets, AHeroAloneBringsNoEquipment) {
    const TestGame game;
    const SetsManager& sets = game.heroSets;
    EXPECT_EQ(sets.cardsOf("BlackMan"), Names({"BatmanHead", "BatmanArmor"}));
    EXPECT_TRUE(sets.cardsOf("Hero5").empty());
}

}  // namespace
}  // namespace ravel
