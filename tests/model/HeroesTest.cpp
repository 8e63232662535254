/*
 * Checks the heroes a player owns and the battle setup that is built from them. The first tests
 * cover stars, levels, skill points and the repair of saved hero data. The Loadout tests put cards
 * on heroes and towers, call setupFor or getHeroSetup, and compare the result with the gains in
 * the card definitions. Expected figures mostly come from those definitions, so they follow
 * changes of balance.
 */
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/effects/EffectDefinitions.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/Loadout.h"
#include "services/constants/UnitType.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

// Gives exactly the stars that each missing level costs, so stars the hero had left over remain.
// It can't lower a level: if the hero is already there, nothing happens.
void raiseTo(Game& game, const std::string& hero, int level) {
    for (int next = game.heroes.getHeroLevel(hero) + 1; next <= level; ++next) {
        game.heroes.giveHeroStars(hero, game.heroDefinitions.starsForLevel(next));
    }
}

TEST(Heroes, EachLevelSpendsItsOwnStarsUpToTheLast) {
    TestGame game;
    HeroDataManager& heroes = game.heroes;
    const auto stars = [&](int level) { return game.heroDefinitions.starsForLevel(level); };
    heroes.addHeroByName("Hero2");
    // Hero1 pays for levels 2, 3 and 4 one after the other and keeps the single star that is left.
    heroes.giveStarsToAllHeros(stars(2) + stars(3) + stars(4) + 1, false);
    EXPECT_EQ(heroes.getHeroData("Hero1"), (HeroRecord{"Hero1", 4, 1, {{"Hero1ShotgunSpell", 1}}}));
    EXPECT_EQ(heroes.getHeroData("Hero2"), (HeroRecord{"Hero2", 3, 0}));

    raiseTo(game, "Hero1", 20);
    heroes.giveHeroStars("Hero1", 500);
    EXPECT_EQ(heroes.getHeroLevel("Hero1"), 20);
    // At the last level stars are no longer spent but still collected: the 1 from before plus 500.
    EXPECT_EQ(heroes.getHeroData("Hero1").exp, 501);
}

TEST(Heroes, ANewHeroHasTheLevelThatWasShown) {
    TestGame game;
    HeroDataManager& heroes = game.heroes;
    EXPECT_EQ(heroes.getNotMyHeros(), (Names{"Hero2", "Hero4", "Hero3", "Hero5", "Hero6"}));
    raiseTo(game, "Hero1", 9);
    EXPECT_EQ(heroes.getHeroLevel("Hero3"), 5);

    heroes.addHeroByName("Hero2");
    raiseTo(game, "Hero2", 8);
    // Keeps the level Hero3 has at this moment. Hero2 rises further, and heroes that are not yet
    // owned rise with him, as Hero4 shows, but Hero3 still joins at 8.
    heroes.rememberLevel("Hero3");
    raiseTo(game, "Hero2", 14);
    EXPECT_EQ(heroes.getHeroLevel("Hero4"), 10);
    EXPECT_TRUE(heroes.addHeroByName("Hero3"));
    EXPECT_FALSE(heroes.addHeroByName("Hero3"));
    EXPECT_EQ(heroes.getHeroLevel("Hero3"), 8);

    heroes.setHeroCastLevel("Hero3", "2FaceCritSpell", 2);
    // A reset must forget the remembered level and the learnt skill too, so Hero3 joins at 5 like
    // in a new game.
    game.saves.resetData();
    heroes.addHeroByName("Hero3");
    EXPECT_EQ(heroes.getHeroData("Hero3"), (HeroRecord{"Hero3", 5, 0}));
}

TEST(Heroes, TheFourthSkillCostsTwoPointsALevel) {
    // Free points are the level minus the first three skills minus twice the fourth: 14 - 2 * 3 =
    // 8. At level 13 with {4, 4, 4, 0} one point is left, but the first three skills are full and
    // the fourth costs two, so nothing can be trained. The levels must not fall from row to row,
    // because raiseTo can't lower them.
    const struct {
        int level;
        std::array<int, 4> skills;
        int points;
        bool canGrade;
    } cases[] = {{1, {1, 0, 0, 0}, 0, false}, {3, {1, 0, 0, 0}, 2, true},
                 {10, {3, 3, 3, 0}, 1, true}, {13, {4, 4, 4, 0}, 1, false},
                 {14, {4, 4, 4, 0}, 2, true}, {14, {0, 0, 0, 3}, 8, true},
                 {20, {4, 4, 4, 4}, 0, false}};
    TestGame game;
    const Names& skills = game.heroDefinitions.getHeroDataFile("Hero1").heroCasts;
    for (const auto& [level, learnt, points, canGrade] : cases) {
        raiseTo(game, "Hero1", level);
        for (int i = 0; i < 4; ++i) game.heroes.setHeroCastLevel("Hero1", skills[i], learnt[i]);
        EXPECT_EQ(game.heroes.getHeroFreeSkills("Hero1"), points) << level;
        EXPECT_EQ(game.heroes.isCanGrade("Hero1"), canGrade) << level;
        // A skill set to level 0 is removed from the record instead of being stored with a zero.
        EXPECT_EQ(std::ssize(game.heroes.getHeroData("Hero1").casts),
                  4 - std::ranges::count(learnt, 0));
    }
    game.heroes.resetHeroCasts("Hero1");
    EXPECT_EQ(game.heroes.getHeroFreeSkills("Hero1"), 20);
}

TEST(Heroes, ADamagedSaveIsRepairedAndThenStaysTheSame) {
    const TempFolder documents;
    // Each entry breaks a rule. Hero9 doesn't exist, level 99 is cut to 20 and skill level 9 to 4,
    // a skill of another hero is dropped, and of two records for Hero2 the first counts. Hero1 is
    // missing and gets added. From the selection go Hero3, who isn't owned, the repeated name and
    // the number.
    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", R"([{
        "selectedHeros": ["Hero2", "Hero3", "Hero2", 5, "Hero1"],
        "heroData": [{"name": "Hero9"}, {"name": "Hero2", "level": 99, "exp": 3, "casts": [
            {"name": "Hero2LineSpell", "level": 9}, {"name": "Hero1DroneSpell", "level": 1}]},
            {"name": "Hero2", "level": 1}]}])"));
    // The second start reads what the first one saved, so a repair that changes its own result
    // would show up here.
    for (int start = 1; start <= 2; ++start) {
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        EXPECT_EQ(game.heroes.getHeroNames(), (Names{"Hero2", "Hero1"}));
        EXPECT_EQ(game.heroes.selectedHeros, (Names{"Hero2", "Hero1"}));
        EXPECT_EQ(game.heroes.getHeroData("Hero2"),
                  (HeroRecord{"Hero2", 20, 3, {{"Hero2LineSpell", 4}}}));
        game.saves.save();
    }
}

TEST(Heroes, AHeroIsSelectedUnlessThePlayerWantsNone) {
    TestGame game;
    game.saves.init();
    // A value that isn't a list, or a list without a usable name, falls back to Hero1. An empty
    // list is the player's own choice and stays empty.
    const std::pair<const char*, Names> cases[] = {
        {"3", {"Hero1"}}, {R"(["Hero9", 5])", {"Hero1"}}, {"[]", {}}};
    for (const auto& [stored, selected] : cases) {
        Json record = game.saves.getDataToSave();
        record["selectedHeros"] = Json::parse(stored);
        ASSERT_TRUE(game.saves.loadThisData(record));
        EXPECT_EQ(game.heroes.selectedHeros, selected) << stored;
    }
}

TEST(Heroes, NoMoreAreSelectedThanTheDeckHasPlacesFor) {
    TestGame game;
    game.saves.init();
    for (const char* hero : {"Hero2", "Hero3", "Hero4"}) game.heroes.addHeroByName(hero);
    game.heroes.selectedHeros = {"Hero1", "Hero2", "Hero3", "Hero4"};
    // Loading keeps the first three in their order and drops the rest.
    ASSERT_TRUE(game.saves.loadThisData(game.saves.getDataToSave()));
    EXPECT_EQ(game.heroes.selectedHeros, (Names{"Hero1", "Hero2", "Hero3"}));
}

TEST(Loadout, GradeCardsOfOneCategoryAddUp) {
    TestGame game;
    const auto put = [&](UnitType type, const char* slot, const char* name, int level) {
        game.cards.addUnitCard(type, slot, {name, CardKind::Grade, level});
    };
    put(UnitType::ARCHER, "slot1", "ArcherDamage", 2);
    put(UnitType::ARCHER, "slot2", "ArcherCrit", 7);
    put(UnitType::ARCHER, "slot3", "ArcherDamage", 1);
    put(UnitType::MAGE, "slot1", "MageReloading", 1);
    put(UnitType::MAGE, "slot2", "MageReloading", 2);
    const BattleSetup setup = setupFor(game, {});

    const auto gains = [&game](const char* card, int level) {
        return game.cardDefinitions.find(card)->getGains(level);
    };
    const Gains& archers = setup.gradeGains.at(UnitType::ARCHER);
    EXPECT_EQ(archers.stats[Stat::damage], gains("ArcherDamage", 2).stats[Stat::damage] +
                                               gains("ArcherDamage", 1).stats[Stat::damage]);
    ASSERT_EQ(archers.spells.size(), 1);
    EXPECT_EQ(archers.spells[0].get<int>("crit"),
              gains("ArcherCrit", 7).spells[0].get<int>("crit"));
    // Cuts are kept one per card and not added up, because they work one after the other.
    const std::vector<double> cuts{gains("MageReloading", 1).reloadCuts.at(0),
                                   gains("MageReloading", 2).reloadCuts.at(0)};
    EXPECT_EQ(setup.gradeGains.at(UnitType::MAGE).reloadCuts, cuts);
    // Each cut is taken from what the previous one left: 100 - 20 = 80, then 80 - 24 = 56. With
    // 24, the first cut of 4.8 counts as 4 and leaves 20, and the second takes 6, which gives 14.
    // Rounding down the remaining time instead would give 13.
    const Gains mages{.reloadCuts = {0.2, 0.3}};
    EXPECT_EQ(mages.cutReloading(100), 56);
    EXPECT_EQ(mages.cutReloading(24), 14) << "each cut is rounded down";
    // Towers without cards still need an entry, or at() would throw.
    EXPECT_EQ(setup.gradeGains.at(UnitType::WARRIOR).stats, Stats());
}

TEST(Loadout, AHerosLevelSkillsAndEquipmentCountOnceEach) {
    TestGame game;
    raiseTo(game, "Hero1", 3);
    game.heroes.setHeroCastLevel("Hero1", "Hero1ShotgunSpell", 2);
    game.cards.addHeroCard("Hero1", "armor", {"BatmanArmor", CardKind::Item});
    game.cards.addHeroCard("Hero1", "stuff", {"StuffTpRing", CardKind::Item});
    game.cards.addHeroCard("Hero1", "pet", {"PetDog", CardKind::Item});
    game.cards.addHeroCard("Hero1", "sword", {"SwordSmallGreen", CardKind::Item, 2});
    const BattleSetup setup = setupFor(game, {});

    EXPECT_EQ(setup.selectedHeros, Names{"Hero1"});
    const HeroSetup& hero = *setup.getHeroByUnit(1001);
    // The first level counts too, so level 3 gives three times the gain per level.
    const double levelHp = 3 * game.heroDefinitions.getHeroDataFile("Hero1").perLevel[Stat::maxHp];
    EXPECT_EQ(hero.levelStats[Stat::maxHp], levelHp);
    const auto inArmour = game.cardDefinitions.find("BatmanArmor")->getGains(1).stats[Stat::maxHp];
    EXPECT_GT(inArmour, 0);
    // Level and equipment are kept apart in the setup and only added up here. If the armour were
    // already part of levelStats, it would count twice.
    EXPECT_EQ(getHeroInfoCardData(hero)[Stat::maxHp], levelHp + inArmour);
    // A skill record holds only what differs from the definitions, so it is completed before its
    // damage is read.
    const auto damageOf = [&game](const Record& skill) {
        return game.effectDefinitions.withDefaults(skill).get<int>("damage");
    };
    EXPECT_EQ(damageOf(hero.skills.at(0)),
              damageOf(Record().with("name", "Hero1ShotgunSpell").with("level", 2)));
    const Gains inSword = game.cardDefinitions.find("SwordSmallGreen")->getGains(2);
    EXPECT_EQ(hero.itemGains.spells.at(0)["data"].get<int>("perDamage"),
              inSword.spells.at(0)["data"].get<int>("perDamage"));
    EXPECT_EQ(hero.itemGains.moveCommand, "ActTpTo");
    EXPECT_EQ(hero.itemGains.pets, std::vector{1});
    // The setup also knows heroes the player doesn't own, such as Hero4 here.
    EXPECT_EQ(setup.findHero("Hero4")->level, 5);
}

TEST(Loadout, LentItemsFitTheFigureAndStayOutOfTheCollection) {
    TestGame game;
    // The same armour has three body pictures, and the hero's figure decides which one is used.
    const std::pair<const char*, const char*> cases[] = {{"Hero2", "items/BigKnightArmor/Body"},
                                                         {"Hero6", "items/GirlKnightArmor/Body"},
                                                         {"Hero5", "items/KnightArmor/Body"}};
    for (const auto& [name, picture] : cases) {
        HeroSetup guest = getHeroSetup(game, name);
        // Changes only this copy of the setup. A fresh setup of the same hero must still be bare,
        // so nothing lent ends up among the player's cards.
        setHeroItems(guest, game, {{"armor", {"KnightArmor", CardKind::Item}}});
        EXPECT_EQ(std::ranges::count(guest.outfit, WornPicture{"Body", picture}), 1) << name;
        EXPECT_TRUE(getHeroSetup(game, name).outfit.empty());
    }
}

TEST(Loadout, EveryItemHasItsPicturesOnEveryHero) {
    TestGame game;
    for (const std::string& name : game.heroDefinitions.HERO_NAMES) {
        HeroSetup hero = getHeroSetup(game, name);
        for (const auto& [item, data] : game.cardDefinitions.all()) {
            // Only items have a place on a hero; other cards must be skipped before item() is
            // asked for one.
            if (data->cardType != CardKind::Item) continue;
            setHeroItems(hero, game,
                         {{game.cardDefinitions.item(item).place, {item, CardKind::Item}}});
            // Items are tried on every hero, whether or not he could wear them in the game, so a
            // missing picture is found for each figure.
            for (const WornPicture& worn : hero.outfit) {
                EXPECT_TRUE(game.pictures.has(worn.picture)) << worn.picture;
            }
        }
    }
}

}  // namespace
}  // namespace ravel
