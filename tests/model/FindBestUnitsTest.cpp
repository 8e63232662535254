#include <gtest/gtest.h>

#include "model/levels/FindBestUnits.h"

namespace ravel {
namespace {

using namespace FindBestUnits;

WaveSet smallSet() {
    return {
        .SurvivalLastLevelPick = 12,
        .SurvivalStartHps = 500,
        .SurvivalNextHpsCoeficient = 1.5,
        .BossWave = 10,
        .bosesArray = {90},
        .melleEnemys = {{1, 75, 5},
                        {2, 170, 13},
                        {3, 340, 20},
                        {4, 370, 5},
                        {5, 430, 20},
                        {6, 900, 160},
                        {7, 2000, 45}},
        .distEnemys = {21, 22, 23},
        .supports = {31, 32, 33},
        .flyEnemys = {{41, 260, 0}, {42, 570, 0}, {43, 900, 0}},
    };
}

WaveTable generate(Options options, std::uint64_t seed) {
    Random random(seed);
    return getLevelEnemys(smallSet(), options, random);
}

/// Describes a wave as text: "3x2" are three units of type 2, "-4" is a pause of four slots, and
/// "|" separates the roads.
std::string describe(const Wave& wave) {
    std::string text;
    for (const WaveLine& line : wave) {
        if (&line != &wave.front()) text += " |";
        for (const auto [type, count] : line) {
            text += type == 0 ? " -" + std::to_string(count)
                              : " " + std::to_string(count) + "x" + std::to_string(type);
        }
    }
    return text.erase(0, 1);
}

// These waves were calculated independently of this code. They must never change: players of one
// tournament may have different versions of the game, and have to meet the same waves.
TEST(FindBestUnits, ProducesTheCalculatedWaves) {
    const struct {
        const char* what;
        Options options;
        std::uint64_t seed;
        const char* lastWave;
    } cases[] = {
        {"the first has no pauses", {.lines = 1, .waves = 1}, 1, "1x1 3x2"},
        {"small shares buy the weakest",
         {.lines = 3, .waves = 1},
         2,
         "1x1 1x1 | 1x1 1x1 | 1x1 1x1"},
        {"with start pause", {.lines = 2, .waves = 2}, 3, "-11 1x2 -10 5x2 | -0"},
        {"without", {.lines = 2, .waves = 2, .isStaggered = false}, 3, "-3 1x2 -8 5x3 | -0"},
        {"no escorts yet", {.lines = 2, .waves = 5}, 4, "-14 1x4 -7 3x4 | -17 1x4 -7 2x5"},
        {"shooters", {.lines = 2, .waves = 6}, 5, "-12 2x4 1x21 -7 6x4 1x23 | -0"},
        {"supports", {.lines = 2, .waves = 7}, 6, "-9 2x3 1x32 -6 7x3 1x31 | -0"},
        {"flyers", {.lines = 3, .waves = 9}, 7, "-0 | -14 1x42 -9 1x43 -10 2x42 -17 2x43 | -0"},
        {"flyers without start pause",
         {.lines = 1, .waves = 9, .isStaggered = false},
         8,
         "-8 1x42 -7 1x43 -10 3x42"},
        {"boss", {.lines = 2, .waves = 10}, 9, "-0 | -12 1x90 -13 1x5 -9 5x5"},
        {"shooters by twos", {.lines = 1, .waves = 12}, 10, "-12 2x6 2x23 -6 7x6 2x23"},
        {"out of bosses", {.lines = 2, .waves = 20}, 11, "-0 | -14 3x6 -7 10x6"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(describe(generate(c.options, c.seed).back()), c.lastWave) << c.what;
    }

    std::uint64_t hash = 0;
    for (const Wave& wave : generate({.lines = 5, .waves = 200}, 2024)) {
        for (const unsigned char letter : describe(wave)) hash = hash * 31 + letter;
    }
    EXPECT_EQ(hash, 0x8c76db12180a50f1);
}

// With many roads, the first ones can use up more than the whole budget before the last one is
// filled.
TEST(FindBestUnits, SendsAtLeastOneUnitInEveryGroup) {
    for (const Wave& wave : generate({.lines = 40, .waves = 200}, 5)) {
        ASSERT_EQ(wave.size(), 40U);
        for (const WaveLine& line : wave) {
            for (const WaveGroup group : line) ASSERT_GE(group.count, group.type == 0 ? 0 : 1);
        }
    }
}

TEST(FindBestUnits, RemovesOnlyThePauseAtTheStartOfALine) {
    const Wave wave{{{0, 9}, {90, 1}, {0, 4}, {1, 2}}, {{1, 3}, {0, 2}}, {{0, 0}}, {}};
    EXPECT_EQ(describe(removeStartPauses({wave}).front()), "1x90 -4 2x1 | 3x1 -2 | |");
}

}  // namespace
}  // namespace ravel
