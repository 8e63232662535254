/*
 * Follows cards from their definitions through the player's collection into the save and back. The
 * definition tests parse small JSON records and compare what is shown at a given level, and the
 * name tests turn catalogue names into cards or amounts. The collection tests move cards between
 * the pool, the tower deck and the slots through CardManager. The save tests either let a second
 * game load what a first one wrote, or feed a damaged record to a game and check what remains.
 * Tests that need a game create their own, so no state passes from one to another.
 */
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/units/Roster.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/constants/NewGame.h"
#include "services/constants/UnitType.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Cards = std::vector<Card>;

// A card given only by name is a defender of level 1. A new game starts with the Ninja and the
// Elf, so they appear in most expected collections below.
const Card NINJA{"Ninja"}, ELF{"Elf"}, KNIGHT{"Knight"};
const Card HELMET{"KnightHead", CardKind::Item, 3};
const Card ARMOUR{"WarriorArmor", CardKind::Grade, 2};
const Card UFO{"Ufo", CardKind::Magic}, RABBITS{"RabitFall", CardKind::Magic};

// Joins all values into one string, so that a single comparison covers keys, numbers, signs and
// order. Each value is followed by a space, which is why the expected texts end with one.
std::string textOf(const std::vector<ShownValue>& values) {
    std::string text;
    for (const ShownValue& shown : values) {
        text += shown.key + "=" + numberText(shown.value) + shown.sign + " ";
    }
    return text;
}

TEST(CardData, EveryCardWorksAtEveryLevelAndNamesUnitsThatExist) {
    TestGame game;
    for (const auto& [name, data] : game.cardDefinitions.all()) {
        SCOPED_TRACE(name);
        for (int level = 1; level <= data->maxLevel; ++level) {
            // The results of these lookups are dropped, so only an exception can make them fail
            // the test.
            for (const int pet : data->getGains(level).pets) game.roster.getData(pet);
            data->getInfoData(level);
            data->getMagicData(level);
            // A card of the highest level can't be raised further, so no forging time is asked for
            // it.
            if (level == data->maxLevel) break;
            EXPECT_GT(game.cardDefinitions.getGradeTime({name, data->cardType, level}), 0);
        }
        if (data->cardType != CardKind::Defender) continue;
        for (const int type : game.cardDefinitions.defender(name).unitsArray) {
            game.roster.getData(type);
        }
    }
    // The times of a fast rare card and of a slow common one.
    const Record times = Record::load(game.folders.data + "/cards/forge.json");
    // Rarities and levels count from 1 but the arrays from 0. A fast card of rarity 2 and level 3
    // is therefore found in row 1, column 2.
    const auto timesOf = [&times](const char* table, std::size_t rarity) {
        return times[table].items().at(rarity - 1).as<std::vector<int>>();
    };
    EXPECT_EQ(game.cardDefinitions.getGradeTime({"Knight", CardKind::Defender, 3}),
              timesOf("GRADE_TIME_ARRAY_FAST", 2).at(3 - 1));
    EXPECT_EQ(game.cardDefinitions.getGradeTime({"ForestMage"}),
              timesOf("GRADE_TIME_ARRAY_SLOW", 1).at(0));
}

TEST(CardData, FaultsAreFoundWhenACardIsRead) {
    // The keys are pasted directly behind maxLevel, so each text has to begin with a comma.
    const auto read = [](const std::string& keys) {
        return GradeDefinition(
            "Test",
            Record::parse(R"({"unitType": "MAGE", "rarity": 1, "maxLevel": 3)" + keys + "}"));
    };
    EXPECT_NO_THROW(read(R"(, "getSettings": {"damage": [1, 2, 3]})"));
    // Each text holds one fault: a list of two values for three levels, a misspelt key, a key in
    // the wrong case, a short list nested in a spell, a shown value that the card doesn't have,
    // and a gradeType of 4.
    for (const char* keys :
         {R"(, "getSettings": {"damage": [1, 2]})", R"(, "getSettings": {"damge": 1})",
          R"(, "reloadcut": 0.2)", R"(, "spells": [{"name": "A", "data": {"time": [1, 2]}}])",
          R"(, "getInfoData": ["chance"])", R"(, "gradeType": 4)"}) {
        EXPECT_THROW(read(keys), DataError) << keys;
    }
}

TEST(CardData, ValuesAreShownInSecondsAndPercent) {
    // The comma is part of the frame here, so the keys begin without one.
    const auto card = [](const std::string& keys) {
        return GradeDefinition(
            "Test",
            Record::parse(R"({"unitType": "MAGE", "rarity": 1, "maxLevel": 3, )" + keys + "}"));
    };
    // All cases are read at level 2 of 3, so the middle value of each list counts. A chance of
    // 0.07 is shown as 7, a crit of 2 times 100 as 200%, a stun of 75 frames as 2.5 seconds, and a
    // reloadCut of 0.3 times -100 as -30%.
    const std::pair<const char*, const char*> cases[] = {
        {R"("getSettings": {"armor": [5, 7.5, 9], "maxHp": 60})", "armor=7.5 maxHp=60 "},
        {R"("spells": [{"name": "A", "chance": [0.05, 0.07, 0.1], "crit": 2}], "getInfoData":
            ["chance", {"key": "damage", "of": "crit", "times": 100, "sign": "%"}])",
         "chance=7 damage=200% "},
        {R"("spells": [{"name": "A", "stun": 75}], "getInfoData": [{"key": "time", "of": "stun"}])",
         "time=2.5 "},
        {R"("reloadCut": 0.3, "getInfoData":
            [{"key": "reloading", "of": "reloadCut", "times": -100, "sign": "%"}])",
         "reloading=-30% "},
    };
    for (const auto& [keys, shown] : cases) EXPECT_EQ(textOf(card(keys).getInfoData(2)), shown);

    // A dot in "of" leads into a nested object: data.time is 180 frames at level 2, which is 6
    // seconds. "spell" counts from 1, so 2 means the spell C with its armor of 15.
    const std::vector<ShownAbility> rows =
        card(R"("spells": [{"name": "A", "data": {"name": "B", "time": [60, 180, 300]}},
                           {"name": "C", "armor": 15}],
                "getMagicData": [{"name": "A", "data": [{"key": "time", "of": "data.time"}]},
                                 {"name": "C", "spell": 2, "data": ["armor"]},
                                 {"name": "C", "spell": 2, "level": 3, "data": ["armor"]}])")
            .getMagicData(2);
    ASSERT_EQ(rows.size(), 2) << "the third row is only shown from level 3 on";
    EXPECT_EQ(textOf(rows[0].data), "time=6 ");
    EXPECT_EQ(textOf(rows[1].data), "armor=15 ");

    const TestGame game;
    // The expected text is calculated from the data file, so the test still holds when the numbers
    // of the skill are changed. atLevel picks the values of level 2 from the lists.
    const Record kick =
        Record::load(game.folders.data + "/heroes/skills.json")["spells"]["Hero1LegHitSpell"]
            .atLevel(2);
    EXPECT_EQ(textOf(game.heroDefinitions.getSpellData("Hero1LegHitSpell", 2)),
              "reloading=" + numberText(kick.get<double>("reloading") / FRAMES_PER_SECOND) +
                  " crit=" + numberText(100 * kick.get<double>("crit")) +
                  " stun=" + numberText(kick.get<double>("time") / FRAMES_PER_SECOND) + " ");
}

TEST(CardTypes, NamesBecomeCardsOrAmountsIfTheCatalogueHasThem) {
    TestGame game;
    const CardTypes& types = game.cardTypes;
    // A letter followed by digits stands for an amount of gems, stars or energy, and other names
    // stand for cards.
    EXPECT_EQ(types.getCards({"G1500", "S30", "E5", "Ufo"}),
              (std::vector<CardRecord>{ThingCard{Currency::THING_GEM, 1500},
                                       ThingCard{Currency::THING_STAR, 30},
                                       ThingCard{Currency::THING_ENERGY, 5}, UFO}));
    // G21 has the form of an amount, yet it is refused like an unknown card, because amounts have
    // to be in the catalogue too.
    for (const char* name : {"Panda", "StuffDiploma", "G21"}) {
        EXPECT_THROW(types.getCardByName(name), DataError) << name;
    }
    EXPECT_EQ(types.getAllCards().size(), 80);
    EXPECT_EQ(types.getDeck("COMMON_MAGE"), (Deck{"MageDamage", "MageRange"}));

    // The decks of all rarities together must hold as many cards as the catalogue. A card that is
    // in no deck makes the sum too small, and one in two decks makes it too large.
    std::size_t dealt = 0;
    for (int rarity = 1; rarity <= RARITY_COUNT; ++rarity)
        dealt += types.getDeck(types.rarityName(rarity)).size();
    EXPECT_EQ(dealt, 80);
}

TEST(Cards, AmountsArePaidOutAndNotKeptAsCards) {
    TestGame game;
    game.heroes.addHeroByName("Hero2");
    for (const CardRecord& prize : game.cardTypes.getCards({"G10", "S2", "Knight"})) {
        game.cards.addThis(prize);
    }
    EXPECT_EQ(game.data.gems(), START_GEMS_COUNT + 10);
    EXPECT_EQ(game.heroes.getHeroData("Hero2").exp, 2);  // although he is not selected
    // A level of 8 and a kind that doesn't fit the name are both refused, and the comparison below
    // shows that neither attempt changed the pool.
    EXPECT_THROW(game.cards.addNewCard({"Knight", CardKind::Defender, 8}), DataError);
    EXPECT_THROW(game.cards.addNewCard({"Knight", CardKind::Magic}), DataError);
    EXPECT_EQ(game.cards.getMyCards(), (Cards{NINJA, ELF, KNIGHT}));
}

TEST(Cards, ACardIsNotLostWhenAnotherTakesItsSlot) {
    TestGame game;
    CardManager& cards = game.cards;
    cards.addMagicCard("slot1", UFO);
    cards.addMagicCard("slot1", RABBITS);
    // The magic slot holds only the newer card, and the older one has gone back to the pool, where
    // getCardsByType finds it.
    EXPECT_EQ(cards.getMagicCardsArray(), Cards{RABBITS});
    EXPECT_EQ(cards.getCardsByType(CardKind::Magic), Cards{UFO});

    // A hero's slot works differently: the call returns the card that was replaced, or nothing if
    // the slot was free, and it's up to the caller to keep that card.
    EXPECT_FALSE(cards.addHeroCard("Hero1", "head", HELMET));
    EXPECT_EQ(cards.addHeroCard("Hero1", "head", {"RedHead", CardKind::Item}), HELMET);
    EXPECT_EQ(cards.clearHeroSlot("Hero1", "head"), HELMET);
    EXPECT_FALSE(cards.clearHeroSlot("Hero1", "head"));
}

TEST(Cards, ACardIsRemovedFromThePoolBeforeItIsTakenFromASlot) {
    TestGame game;
    CardManager& cards = game.cards;
    cards.addUnitCard(UnitType::WARRIOR, "slot2", ARMOUR);
    cards.addMagicCard("slot1", UFO);
    cards.addHeroCard("Hero1", "head", HELMET);
    // There are now two equal armours, one in a unit's slot and one in the pool. The events tell
    // which was taken: CARD_REMOVE stands for the pool, and the slot is cleared only by the second
    // removal. The third attempt finds none and returns false.
    cards.addNewCard(ARMOUR);
    std::vector<std::string> reported;
    game.analytics.sent.connect(
        game.scope, [&](std::string_view event, const Facts&) { reported.emplace_back(event); });

    for (const Card& card : {ARMOUR, ARMOUR, UFO, HELMET}) EXPECT_TRUE(cards.removeThisCard(card));
    EXPECT_FALSE(cards.removeThisCard(ARMOUR));
    EXPECT_EQ(reported, (std::vector<std::string>{"CARD_REMOVE", "UNIT_SLOT_CLEAR",
                                                  "MAGIC_SLOT_CLEAR", "UNIT_SLOT_CLEAR"}));
    EXPECT_EQ(cards.getMyCards(), (Cards{NINJA, ELF}));
}

TEST(Cards, TheCollectionIsRestoredFromASave) {
    // Both games use this folder, so the second one loads what the first has saved.
    const TempFolder documents;
    TestGame before(testPlatform(documents.path));
    before.saves.init();
    EXPECT_EQ(before.cards.towerTypes(), (Cards{NINJA, ELF}));
    const Card better{"Knight", CardKind::Defender, 2};
    for (const Card& card : {KNIGHT, better, KNIGHT}) before.cards.addNewCard(card);
    before.cards.addTowerCard(better);
    before.cards.addHeroCard("Hero1", "head", HELMET);
    before.cards.addUnitCard(UnitType::WARRIOR, "slot2", ARMOUR);
    before.cards.addMagicCard("slot3", UFO);
    before.cards.setKnown("Elf");
    before.saves.save();

    TestGame game(testPlatform(documents.path));
    game.saves.init();
    CardManager& cards = game.cards;
    // Cards in the tower deck also stay in the pool, while those in the slots of heroes, units and
    // magic do not. Equal cards stand side by side, although the better Knight was added between
    // the other two.
    EXPECT_EQ(cards.cards(), (Cards{NINJA, ELF, KNIGHT, KNIGHT, better}));
    EXPECT_EQ(cards.getHeroCardsByName("Hero1"), (Slots{{"head", HELMET}}));
    EXPECT_EQ(cards.getUnitCardsByType(UnitType::WARRIOR), (Slots{{"slot2", ARMOUR}}));
    EXPECT_EQ(cards.magicCards(), (Slots{{"slot3", UFO}}));
    EXPECT_FALSE(cards.isNew("Elf"));
    EXPECT_TRUE(cards.isHaveNewCards());
    EXPECT_TRUE(cards.removeTowerCard(NINJA));
    EXPECT_EQ(cards.towerTypes(), (Cards{ELF, better}));

    // A card of level 1, 2 or 3 counts 1, 2 or 4. The pool gives 1 + 1 + 1 + 1 + 2 = 6, the helmet
    // 4, the armour 2 and the Ufo 1.
    EXPECT_EQ(cards.getCardProgress(), 6 + 4 + 2 + 1);
    cards.removeThisCard(KNIGHT);
    cards.removeThisCard(KNIGHT);
    // Without the two Knights the sum is 11. The card in the forge has level 2 and adds 2, which
    // gives 13 again.
    cards.cardsInForges = [&] { return Cards{better}; };
    EXPECT_EQ(cards.getCardProgress(), 13);
}

TEST(Cards, AllReadableCardsOfADamagedSaveAreKept) {
    const TempFolder documents;
    // The 7 and the unknown Nobody are dropped, and the Ninja's level of 99 is lowered to 7. The
    // helmet of the unknown Hero9 goes to the pool. The Knight and the Ufo are each named in two
    // places but are expected once. writeFile returns a false value on success.
    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", R"([{
        "cards": [{"name": "Elf", "type": "defender", "level": 1}, 7],
        "cardsData": [{"c": {"name": "Knight"}}, {"c": {"name": "Nobody"}, "n": 2},
                      {"c": {"name": "Ninja", "level": 99}, "n": 1}, {"c": {"name": "Ufo"}, "n": -4}],
        "towerTypes": [{"name": "Ufo"}, {"name": "Elf"}, {"name": "Elf"}, {"name": "Elf"}],
        "heroCards": [{"name": "Hero9", "cards": {"head": {"name": "KnightHead", "level": 3}}}],
        "magicCards": {"slot1": {"name": "Knight"}, "slot4": {"name": "Ufo"}}, "unitCards": 3}])"));
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    EXPECT_EQ(
        game.cards.cards(),
        (Cards{ELF, {"Ninja", CardKind::Defender, 7}, HELMET, KNIGHT, {"Ufo", CardKind::Magic}}));
    // The Ufo is no tower and is left out, and the three equal Elves become one.
    EXPECT_EQ(game.cards.towerTypes(), Cards{ELF});
    EXPECT_TRUE(game.cards.magicCards().empty());
}

/// With an empty deck the player couldn't build any tower in his next battle.
TEST(Cards, ADeckThatCantBeReadIsFilledFromThePool) {
    const Card better{"Knight", CardKind::Defender, 3};
    TestGame game;
    game.saves.init();
    // A refilled deck takes the best card of each defender. The Knight of level 3 therefore
    // replaces the one of level 1, and the Ufo stays out because it's magic.
    for (const Card& card : {UFO, KNIGHT, better}) game.cards.addNewCard(card);
    const Json undamaged = game.saves.getDataToSave();
    struct Case {
        const char* key;
        const char* stored;
        Cards deck;
    };
    for (const auto& [key, stored, deck] : std::initializer_list<Case>{
             {"towerTypes", "3", {NINJA, ELF, better}},
             {"towerTypes", R"([{"name": "Nobody"}, 7])", {NINJA, ELF, better}},
             {"towerTypes", "[]", {}},  // the player may have emptied the deck himself
             {"cardsData", "3", {NINJA, ELF}}}) {
        SCOPED_TRACE(stored);
        // Each case damages a fresh copy, so the faults don't add up. The game itself is reused,
        // so each load has to replace the state of the one before.
        Json record = undamaged;
        record[key] = Json::parse(stored);
        ASSERT_TRUE(game.saves.loadThisData(record));
        EXPECT_EQ(game.cards.towerTypes(), deck);
        // When cardsData is unreadable, this also shows that the pool has the Ninja and the Elf
        // again, not only the deck.
        for (const Card& tower : deck) EXPECT_TRUE(std::ranges::count(game.cards.cards(), tower));
    }
}

TEST(DailyChest, ItsRecordIsSavedUnchanged) {
    // The second case is a save without the key, which must still read as null after saving.
    for (const Json& stored : {Json{{"day", 4}, {"time", 1700000000}}, Json()}) {
        const TempFolder documents;
        Json record{{"gems", 1}};
        if (!stored.is_null()) record["saveData"] = stored;
        ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", Json::array({record}).dump()));
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        game.saves.save();
        // The game loads ravelmoor.dat but saves to support.dat, so this reads the new file and
        // not the input.
        const Json written = Json::parse(readFile(documents.path + "/support.dat").value())[0];
        EXPECT_EQ(member(written, "saveData"), stored);
    }
}

}  // namespace
}  // namespace ravel
