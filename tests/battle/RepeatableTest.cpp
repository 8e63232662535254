// The same seed and orders must give the same battle in every build. The test has its own field,
// figures, units and towers, so new art or balance doesn't change the result.
#include <bit>
#include <filesystem>
#include <list>

#include "battle/Waves.h"
#include "battle/commands/AddBlood.h"
#include "battle/towers/Tower.h"
#include "services/constants/UnitType.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

namespace fs = std::filesystem;

constexpr int GUARD = 9001, ARCHER = 9002, BOMBER = 9003, RAIDER = 9004, SLINGER = 9005, BAT = 9006;

// A unit's key is "Man" followed by its type number, so GUARD (9001) finds "Man9001". Change the
// constants above and these keys together. Any new value here changes the fight and with it the
// golden number.
constexpr std::string_view UNITS = R"({
  "common": {"skin": "Doll", "towerSkin": "Doll", "timeToAttack": 8, "reloading": 17,
    "hartPoint": [0, -20], "firePoint": [9, -15], "coinsCount": 7, "lifeCount": 1},
  "units": {
    "Man9001": {"maxHp": 90, "armor": 15, "damage": 9, "speed": 1.7, "isFlying": false,
      "isHaveSecondAttack": false, "statesArray": "meleeSoldier"},
    "Man9002": {"maxHp": 40, "armor": 0, "damage": 7, "speed": 1.9, "isFlying": false,
      "isHaveSecondAttack": true, "range": 170, "statesArray": "shooter",
      "distAttackCommand": {"command": "AtDistArrow"}},
    "Man9003": {"maxHp": 60, "armor": 0, "damage": 11, "speed": 1.2, "isFlying": false,
      "isHaveSecondAttack": true, "range": 150, "statesArray": "bomber",
      "distAttackCommand": {"command": "AtDistBomb"}},
    "Man9004": {"maxHp": 170, "armor": 30, "damage": 14, "speed": 1.3, "isFlying": false,
      "isHaveSecondAttack": false, "statesArray": "plainWalker"},
    "Man9005": {"maxHp": 80, "armor": 0, "damage": 6, "speed": 1.1, "isFlying": false,
      "isHaveSecondAttack": true, "range": 140, "statesArray": "plainShootingWalker",
      "distAttackCommand": {"command": "AtDistArrow"}},
    "Man9006": {"maxHp": 130, "armor": 0, "damage": 0, "speed": 2.3, "isFlying": true,
      "isHaveSecondAttack": false, "statesArray": "flyer"}}})";

/// An invisible figure whose clips have 30 frames at most.
std::string dollFigure() {
    const std::string description = R"({"skin": "Doll", "sheet": "", "scale": 1, "parts": [],
      "variants": [], "clips": {"stay": [[1, 20]], "run": [[1, 16]], "wait": [[1, 30]],
      "melee": [[1, 18], [5, 26]], "dist": [[1, 21]], "death": [[1, 24]], "build": [[1, 10]],
      "raise": [[1, 10]]}})";
    // One more than the last frame used by a clip, which is 30 in "wait". The table at the end of
    // the file has this many entries of 4 bytes, 124 bytes in all.
    constexpr std::uint32_t STARTS = 31;
    const std::array<std::uint32_t, 3> header{static_cast<std::uint32_t>(description.size()),
                                              STARTS, 0};
    const auto bytes = std::bit_cast<std::array<char, sizeof header>>(header);
    // The order is a tag of 4 characters, the header of 12 bytes, the description and the table of
    // starts. The header holds the length of the description, so the text can be edited without
    // counting by hand. Its numbers are in the byte order of the machine.
    return "FIG1" + std::string(bytes.begin(), bytes.end()) + description +
           std::string(4 * STARTS, '\0');
}

BattleSetup windingRoad(std::uint64_t seed) {
    BattleSetup setup = straightRoad(
        {{{{RAIDER, 4}, {0, 2}, {SLINGER, 3}}}, {{{BAT, 3}, {RAIDER, 6}, {SLINGER, 4}, {BAT, 2}}}});
    // Bends the straight road into a V around x = 450. A point there moves by -60, one at x = 250
    // by 200 * 0.3 - 60 = 0, and one at x = 50 by +60.
    for (Vec2& point : setup.field.roads[0]) point.y += std::abs(point.x - 450) * 0.3F - 60;
    setup.field.spots = {{300, 310}, {450, 420}, {620, 320}};
    setup.balance.startMoney = 400;
    setup.balance.monstersTotal = 30;
    // The battle offers no cards of its own, as the towers get theirs from build().
    setup.towerCards = {};
    setup.seed = seed;
    return setup;
}

struct Checksum {
    // Mixes the bits of the number into the value so far and lets the random generator scramble
    // the result. The order of the numbers therefore counts, and a difference in the last bit of
    // one coordinate is enough to change the sum.
    void add(double number) { value = Random(value ^ std::bit_cast<std::uint64_t>(number)).next(); }
    void add(const GameEngine& battle) {
        // Units are added in the order of the array, so two battles with the same units in a
        // different order also differ.
        for (const GameUnit* man : battle.manArray()) {
            add(man->position().x);
            add(man->position().y);
            add(man->hp);
        }
        add(battle.money());
        add(battle.lives());
    }

    std::uint64_t value = 0;
};

struct Repeatable : testing::Test {
    /// Has none of the shipped figures, so loading one of them would be an error.
    Platform ownPlatform() const {
        Platform platform = testPlatform();
        const fs::path assets = folder.path + "/assets", data = folder.path + "/data";
        fs::create_directory(assets);
        for (const fs::path& entry : fs::directory_iterator(platform.folders.assets)) {
            // All other assets are only linked, which saves copying them. The figures are left
            // out, so this folder gets nothing but the two dolls written below.
            if (entry.filename() != "figures") fs::create_symlink(entry, assets / entry.filename());
        }
        for (const char* file : {"Doll.figure", "TowerDefault.figure"})
            EXPECT_FALSE(writeFile(assets / "figures" / file, dollFigure()));
        // The data is copied and not linked, because the next line writes into its "units" folder.
        // Through a link that file would land among the shipped data.
        fs::copy(platform.folders.data, data, fs::copy_options::recursive);
        EXPECT_FALSE(writeFile(data / "units/dolls.json", UNITS));
        platform.folders = {assets, data, {}};
        return platform;
    }

    void build(Tower& tower, int type, int manCount) {
        TowerCard card(game.cardDefinitions, {"Knight"});
        // Works on a copy of the Knight's line, as the definition itself is shared by the whole
        // game. The copy is cut down to one level with one unit type and one price.
        DefenderDefinition& line = lines.emplace_back(*card.line);
        line.unitsArray = {type};
        line.costArray = {100};
        line.manCount = manCount;
        // The card ends with this method, but the line it points to lives on in the fixture.
        card.line = &line;
        tower.grade(card, 1);
    }

    void giveOrdersOfThisTick(GameEngine& battle) {
        const auto& towers = battle.towerArray();
        // Must be asked once per tick, before the frame runs, or an order would be given twice or
        // skipped. The script builds three towers, starts both waves, moves a rally point, and
        // sells the bomber's tower at 1200 to build guards on the same spot at 1250.
        switch (battle.tickCount()) {
            case 0: return build(*towers[0], GUARD, 3);
            case 10: return build(*towers[1], ARCHER, 2);
            case 20: return battle.waves().startNextWave();
            case 300: return build(*towers[2], BOMBER, 1);
            case 450: return towers[0]->rallyAt({390, 350});
            case 800: return battle.waves().startNextWave();
            case 1200: return towers[2]->sellTower();
            case 1250: return build(*towers[2], GUARD, 2);
        }
    }

    // Things that may happen during a battle without changing its course.
    struct Disturbance {
        bool hasPauses = false;
        bool hasBlood = false;
    };
    /// Returns a checksum of all ticks of the battle, up to its result.
    std::uint64_t play(std::uint64_t seed, const Disturbance& disturbance) {
        BattleHost host;
        GameEngine battle(game, game.stage, windingRoad(seed), host);
        Checksum sum;
        // The limit ends a battle that would go on forever. It then has no result, and the check
        // after the loop fails.
        while (!battle.result() && battle.tickCount() < 10'000) {
            giveOrdersOfThisTick(battle);
            if (disturbance.hasPauses && battle.tickCount() % 97 == 0) {
                // The pause lasts as long as this token, so it ends with the block and the frame
                // below moves the battle on. It comes at ticks 0, 97, 194 and so on.
                const Token pause = battle.pauseGame();
                game.run(7);
            }
            if (disturbance.hasBlood) AddBlood(battle, UnitType::ORK).add({500, 300});
            game.frame();
            // Summed after each frame and not just at the end, so a battle that strays for a while
            // and still ends alike is noticed.
            sum.add(battle);
        }
        EXPECT_TRUE(battle.result() && battle.result()->isWon);
        return sum.value;
    }

    // Must stand before the game, whose platform is built from the path of this folder.
    TempFolder folder;
    // A list keeps its elements in place as it grows, so the cards' pointers to earlier lines stay
    // valid. Each full battle adds four lines, which remain until the test ends.
    std::list<DefenderDefinition> lines;
    TestGame game{ownPlatform()};
};

// If you change a rule of the fight, or how often the battle draws a random number, put the new
// number in here. Two builds of the same code must always give the same one.
TEST_F(Repeatable, ABattleDependsOnlyOnItsSeedAndOrders) {
    constexpr std::uint64_t GOLDEN = 8489604421800623159U;
    EXPECT_EQ(play(7, {}), GOLDEN);
    // Proves that the checksum reacts to the seed at all. Otherwise a constant sum would pass the
    // other checks.
    EXPECT_NE(play(8, {}), GOLDEN);
    EXPECT_EQ(play(7, {.hasPauses = true}), GOLDEN) << "pauses and earlier battles must not matter";
    EXPECT_EQ(play(7, {.hasBlood = true}), GOLDEN) << "mere decoration must not matter";
}

}  // namespace
}  // namespace ravel
