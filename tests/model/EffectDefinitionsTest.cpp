#include <gmock/gmock.h>

#include "model/effects/EffectDefinitions.h"
#include "support/Folders.h"

namespace ravel {
namespace {

TEST(EffectDefinitions, FillsAnEntryUpWithTheNumbersOfItsLevel) {
    const EffectDefinitions effects(shippedFolders().data);
    const struct {
        const char* keys;
        double chance;
        int stun;
    } cases[] = {
        {"", 0.2, 60},
        {R"(, "level": 3)", 0.4, 90},
        {R"(, "level": 9)", 0.5, 90},
        {R"(, "level": 2, "stun": 5)", 0.3, 5},
    };
    for (const auto& c : cases) {
        const Record entry = effects.withDefaults(
            Record::parse(std::string(R"({"name": "PasivStunEllSpell")") + c.keys + "}"));
        EXPECT_EQ(entry.get<double>("chance"), c.chance) << c.keys;
        EXPECT_EQ(entry.get<int>("stun"), c.stun) << c.keys;
    }
}

TEST(EffectDefinitions, AnUnknownProjectileFliesUnseenLikeAnyOther) {
    const EffectDefinitions effects(shippedFolders().data);
    EXPECT_EQ(effects.projectile(777).image, "");
    EXPECT_EQ(effects.projectile(777).life, 300);
}

TEST(EffectDefinitions, AFlashShowsAtBothEndsAndLeavesNoRoomForAnother) {
    const CastDefinition cast =
        CastDefinition::read(Record::parse(R"({"flash": {"effect": "spark", "at": "head"}})"));
    ASSERT_TRUE(cast.start && cast.end);
    EXPECT_EQ(cast.end->at, CastLook::At::Head);
    for (const char* mistake : {R"({"flash": {"effect": "a"}, "end": {"effect": "b"}})",
                                R"({"loop": {"effect": "a", "at": "knee"}})"}) {
        EXPECT_THROW(CastDefinition::read(Record::parse(mistake)), DataError) << mistake;
    }
}

}  // namespace
}  // namespace ravel
