// Checks that single figures have the clips, frames and parts that the code asks for by name.
// RosterTest checks the clips that all units need.
#include "animation/BoneSprite.h"
#include "engine/Random.h"
#include "support/Folders.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

/// Returns the names of a line's figures from tier `first` on: "Knight", "Knight2" and so on. Only
/// the first TowerElf has a number, too.
Names tiers(const std::string& line, int first = 1) {
    // Tiers run from `first` to 5, so `tiers("TowerFatMan", 2)` gives TowerFatMan2 to
    // TowerFatMan5. A `first` above 5 would give an empty list, and a row with no names checks
    // nothing.
    Names skins;
    for (int tier = first; tier <= 5; ++tier) {
        const bool hasNumber = tier > 1 || line == "TowerElf";
        skins.push_back(hasNumber ? line + std::to_string(tier) : line);
    }
    return skins;
}

// Loads the figures from the shipped assets, not from test data, so a changed or missing asset
// shows up here.
struct ShippedFigures : TestStage {
    // Runs after the body of each test, so an error logged while figures are loaded or posed fails
    // the test even if its own expectations held.
    ~ShippedFigures() override { EXPECT_EQ(log.errorCount(), 0); }

    Random random{1};
    // Declared before `animations`, whose constructor takes it: members are built in the order of
    // their declaration.
    Pictures pictures{log, shippedFolders().assets};
    AnimationsManager animations{log, pictures, shippedFolders().assets};
};

TEST_F(ShippedFigures, HaveTheClipsAndFramesThatTheCodeNeeds) {
    const struct {
        // Each skin of a row must have each clip of that row. A skin may stand in several rows, as
        // Knight does, if its clips need different lengths.
        Names skins, clips;
        // Rows that leave out the third value ask for at least one frame.
        int leastFrames = 1;
    } demands[]{
        {tiers("Knight"), {"sheildBang"}, 9},
        {tiers("Knight"), {"swordUp"}, 15},
        {{"Knight"}, {"give5", "cast", "cast2", "cast3"}},
        {{"Shaman"}, {"dance", "endDance", "cast", "cast2", "cast3"}},
        {{"Ninja", "DarkElf"}, {"cast", "cast2", "cast3"}},
        {{"Elf", "FatMan", "Naruto", "GreenGuy", "Healer"}, {"cast", "cast2"}},
        {{"OrkShaman", "OrkDrum", "Ogre", "MinotaurMage", "MinotaurGrand"}, {"cast"}},
        {{"Dl_soul"}, {"up"}},
        {{"Dl_victim"}, {"cry", "fly", "getUp"}},
        {{"Dl_quin_ball", "G_mops"}, {"stay", "run", "wait"}},
        {{"AngelBoss", "Baba", "G_hamster", "G_plane", "MapSukkubSeat"}, {"stay", "run"}},
        {{"Orel"}, {"fly", "fly2", "cast"}},
        {{"EggSpider"}, {"stay"}, 39},
        {{"Totem2"}, {"stay"}, 20},
        {tiers("TowerKnight"), {"cast"}, 91},
        {tiers("TowerElf"), {"stay", "cast"}},
        {tiers("TowerFatMan", 2), {"cast"}, 19},
        {tiers("TowerNaruto"), {"stay", "cast"}},
        {{"Forge"}, {"stay", "run", "stop"}},
        {{"MapPortal", "Stump"}, {"stay", "run"}},
        {{"TimePortal"}, {"stay", "run", "go"}},
        {{"Chest"}, {"stay", "wait", "open", "close"}},
        {{"Chest1", "Chest5", "Chest9"}, {"stay", "open"}},
        {{"Avanpost", "CardsShop", "HeroItems", "Quests", "Ostrov", "TowerDefault"}, {"stay"}},
        {{"HelpKnight", "HelpHero", "HelpPrinces", "HelpDick", "HelpPtulFu", "HelpNim"}, {"stay"}},
        {{"large/Hero1", "large/Hero2", "large/Hero3", "large/HeroMage", "large/Hero5",
          "large/HeroGirl"},
         {"stay", "wait", "meleeHand", "cheer"}},
        {{"large/Ninja", "large/Elf"}, {"stay", "cheer"}},
    };
    for (const auto& [skins, clips, leastFrames] : demands) {
        for (const std::string& skin : skins) {
            const auto& drawn = animations.getUnitData(skin).clips;
            for (const std::string& clip : clips) {
                // Names the figure and the clip in a failure, since the expectations below don't
                // mention them.
                SCOPED_TRACE(skin + " " + clip);
                EXPECT_TRUE(drawn.contains(clip));
                // `at` would throw for a missing clip and end the test. Going on lets one run
                // report the other gaps, too.
                if (!drawn.contains(clip)) continue;
                // A clip can have several ranges, and each must be long enough by itself; their
                // lengths aren't added up. Both ends count: a range from 1 to 15 has 15 frames.
                for (const auto& range : drawn.at(clip))
                    EXPECT_GE(range.last - range.first + 1, leastFrames);
            }
        }
    }
}

TEST_F(ShippedFigures, ShowThePartsThatCodeLooksUp) {
    const struct {
        Names skins;
        const char* clip;
        // The frame on which the parts must be there. For Knight's swordUp it is 15, which is also
        // the least length that the test above demands of that clip.
        int frame;
        Names parts;
    } demands[]{
        {{"OrkSmall", "OrkSneaky", "OrkArmored", "MinotaurSmall"}, "stay", 1, {"Shadow", "Head"}},
        {{"OrkSmall"}, "stay", 1, {"Sword"}},
        {tiers("Knight"), "swordUp", 15, {"Sword"}},
        {tiers("TowerElf"), "stay", 1, {"Arrow"}},
        {tiers("TowerFatMan", 3), "stay", 1, {"Rocket"}},
        {{"Dl_quin_ball"}, "stay", 1, {"eff/16RedC"}},
        {{"Dl_quin_ball"}, "wait", 1, {"eff/16RedC"}},
        {{"Dl_victim"}, "cry", 1, {"HeadCry"}},
        {{"G_plane"}, "run", 1, {"Bomb"}},
        {{"Sheep", "Chest"}, "stay", 1, {"Shadow"}},
        {{"Ostrov"}, "stay", 1, {"Niz"}},
    };
    for (const auto& [skins, clip, frame, parts] : demands) {
        for (const std::string& skin : skins) {
            // A new sprite for each skin, so that no clip or frame is left over from the figure
            // before.
            BoneSprite figure(animations.getUnitData(skin), {}, random, log);
            // The clip is chosen before the frame, because the frame numbers in the table are
            // meant within that clip.
            figure.setSequence(clip);
            figure.setFrame(frame);
            for (const std::string& part : parts)
                EXPECT_TRUE(figure.getPart(part)) << skin << " " << clip << " " << part;
        }
    }
}

// A rider who falls off a bird keeps his look: the bird's variants are two of its own, then the
// rider's.
TEST_F(ShippedFigures, RidersLookTheSameOnBirdsAndOnFoot) {
    // The first pair is spelled out as `std::pair` so that the type of the list can be deduced;
    // the second then needs only braces.
    for (const auto& [bird, rider] :
         {std::pair("BirdOrk", "OrkArmored"), {"BirdMinotaur", "MinotaurSmall"}}) {
        const AnimationDefinition& riding = animations.getUnitData(bird);
        const AnimationDefinition& walking = animations.getUnitData(rider);
        constexpr std::size_t OF_THE_BIRD = 2;
        // Guards the indexing below. If the rider has 3 variants on foot, the bird must have 5,
        // and the loop compares 2, 3 and 4 of the bird with 0, 1 and 2 of the rider.
        ASSERT_EQ(riding.variants.size(), OF_THE_BIRD + walking.variants.size()) << bird;
        for (std::size_t i = 0; i < walking.variants.size(); ++i) {
            // A variant refers to its parts by index, and the two figures have separate part
            // lists, so the indices can't be compared, only the names behind them. The first entry
            // of a variant stands for the whole.
            const auto& partOnBird = riding.parts[riding.variants[OF_THE_BIRD + i][0].part];
            const auto& partOnFoot = walking.parts[walking.variants[i][0].part];
            // The name on the bird may have something in front of the rider's own part name.
            EXPECT_THAT(partOnBird.name, testing::EndsWith(partOnFoot.name));
        }
    }
}

}  // namespace
}  // namespace ravel
