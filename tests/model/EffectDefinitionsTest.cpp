/*
 * Checks how effect data is completed and read from JSON, with the level figures taken from the
 * shipped data folder, so that a change of balance there doesn't break the test.
 */
#include <gmock/gmock.h>

#include "model/effects/EffectDefinitions.h"
#include "support/Folders.h"

namespace ravel {
namespace {

TEST(EffectDefinitions, CompletesAnEntryWithTheNumbersOfItsLevel) {
    const std::string data = shippedFolders().data;
    const EffectDefinitions effects(data);
    const Record shipped =
        Record::load(data + "/effects/spells.json")["spells"]["PasivStunEllSpell"];
    const auto chances = shipped.get<std::vector<double>>("chance");
    const auto stuns = shipped.get<std::vector<int>>("stun");
    // `keys` is pasted behind the name inside the JSON object, hence its leading comma. Level n
    // picks element n - 1 of a list: without a level it is the first, level 3 reads index 2, and
    // level 9 gets the last. A value already in the entry wins, so level 2 with stun 5 takes its
    // chance from index 1 and keeps 5.
    const struct {
        const char* keys;
        double chance;
        int stun;
    } cases[] = {
        {"", chances.at(0), stuns.at(0)},
        {R"(, "level": 3)", chances.at(2), stuns.at(2)},
        {R"(, "level": 9)", chances.back(), stuns.back()},
        {R"(, "level": 2, "stun": 5)", chances.at(1), 5},
    };
    for (const auto& c : cases) {
        const Record entry = effects.withDefaults(
            Record::parse(std::string(R"({"name": "PasivStunEllSpell")") + c.keys + "}"));
        EXPECT_EQ(entry.get<double>("chance"), c.chance) << c.keys;
        EXPECT_EQ(entry.get<int>("stun"), c.stun) << c.keys;
    }
}

TEST(EffectDefinitions, AnUnknownProjectileIsInvisibleAndFliesLikeOthers) {
    const EffectDefinitions effects(shippedFolders().data);
    EXPECT_EQ(effects.projectile(777).image, "");
    EXPECT_EQ(effects.projectile(777).life, 300);
}

TEST(EffectDefinitions, AFlashIsShownAtStartAndEndAndExcludesOtherEffectsThere) {
    const CastDefinition cast =
        CastDefinition::read(Record::parse(R"({"flash": {"effect": "spark", "at": "head"}})"));
    // Has to stop the test on failure, because the next line dereferences `end`.
    ASSERT_TRUE(cast.start && cast.end);
    EXPECT_EQ(cast.end->at, CastLook::At::Head);
    // The first record fills the end twice, by the flash and by itself; the second names an
    // unknown place.
    for (const char* mistake : {R"({"flash": {"effect": "a"}, "end": {"effect": "b"}})",
                                R"({"loop": {"effect": "a", "at": "knee"}})"}) {
        EXPECT_THROW(CastDefinition::read(Record::parse(mistake)), DataError) << mistake;
    }
}

}  // namespace
}  // namespace ravel
