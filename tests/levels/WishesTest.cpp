// Checks the ring beside the hut of the third battle. It grants five wishes, each once, to a hero
// who steps into it.
#include "battle/FieldTouches.h"
#include "levels/Levels.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

// Heroes are put exactly here to open the ring, and at (700, 600) to be outside it.
constexpr Vec2 RING{250, 450};
constexpr int HERO_TYPE = 1001, PANDA = 39;
constexpr int FIRST_OFFER = 211, PAUSE = 1801;  // ticks

BattleSetup withHut() {
    BattleSetup setup = straightRoad();
    // Each point of the road keeps its x and gets the same y, so the road becomes level.
    for (Vec2& point : setup.field.roads.front()) point.y = 700;  // away from the hut
    setup.rules.Elements = {"SecondLevel"};
    return setup;
}

// Handed to TestBattle's constructor, so the scripts are registered and the lesson is marked as
// seen before the tests run a tick.
void addScripts(Game& game) {
    skills::registerAll(game);
    levels::registerAll(game);
    game.data.markSeen("HELP_GIVE_RABITS");  // or the hut would begin with its lesson
}

struct Ring : TestBattle {
    // The base class is built before the members, so dummy() can already be used for the hero here
    // and for the orc below.
    Ring() : TestBattle(withHut(), addScripts), hero(dummy({700, 600}, TEAM_PLAYER, HERO_TYPE)) {
        hero.isHero = true;
        // At half health a healing can be seen: it is granted when the health is back at DUMMY_HP.
        hero.hp = DUMMY_HP / 2;
    }

    bool isOffered(std::string_view wish) { return game.stage.find(wish) != nullptr; }

    GameUnit& hero;
    GameUnit& orc = dummy({512, 400});
};

struct Wish {
    // Also the name under which the wish's disc is found and tapped on the stage.
    const char* name;
    std::function<bool(Ring&)> isGranted;
};

void PrintTo(const Wish& wish, std::ostream* out) { *out << wish.name; }

class Wishes : public testing::TestWithParam<Wish> {};

// Runs through one whole round for each wish: nothing at tick 209, a tap that comes too early at
// 229, one that counts at 269, and then the pause until the next offer.
TEST_P(Wishes, AreEachGrantedOnceToAHeroInTheRing) {
    const auto& [name, isGranted] = GetParam();
    Ring ring;
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER - 2);
    EXPECT_FALSE(ring.isOffered(name));
    ring.game.run(20);
    // The tap finds the disc and so returns true, although it has no effect. Only the check of
    // isGranted() 40 ticks later proves that it was ignored.
    ASSERT_TRUE(ring.tapOn(name)) << "this tap is ignored, since the wish is still flying in";
    ring.game.run(40);
    EXPECT_FALSE(isGranted(ring));
    ASSERT_TRUE(ring.tapOn(name));
    // runUntil() returns -1 if the wish has not taken effect within 200 ticks.
    EXPECT_NE(ring.runUntil([&] { return isGranted(ring); }, 200), -1);

    ring.game.run(200);
    EXPECT_FALSE(ring.isOffered(name));
    ring.game.run(PAUSE);
    EXPECT_FALSE(ring.isOffered(name));
    // Shows that the ring has opened again, without which the check above would prove nothing. Two
    // names are asked for because one of them may be the wish just granted; the other is still
    // left then.
    EXPECT_TRUE(ring.isOffered("HealerHealSpell") || ring.isOffered("GreenPandaSpell"));
}

INSTANTIATE_TEST_SUITE_P(
    Hut, Wishes,
    testing::Values(Wish{"TrashHitSpell", [](Ring& ring) { return ring.orc.isDead; }},
                    Wish{"NinjaMonetSpell", [](Ring& ring) { return ring.battle.money() == 250; }},
                    Wish{"HealerHealSpell", [](Ring& ring) { return ring.hero.hp == DUMMY_HP; }},
                    Wish{"ShamanNearTargetsAttackSpell",
                         [](Ring& ring) {
                             // The exact loss of 40 and the cast are both required, so neither
                             // another source of damage nor a spell without its effect would pass.
                             return ring.orc.hp == DUMMY_HP - 40 &&
                                    ring.orc.isHaveCast("StunElectric");
                         }},
                    Wish{"GreenPandaSpell", [](Ring& ring) {
                             const auto& friends = ring.hero.friendChildsArray;
                             return friends.size() == 1 && friends[0]->data.type == PANDA;
                         }}));

TEST(WishingRing, InvitesTheHeroUnlessHeIsThereAlready) {
    // Neither hero moves during the run. The one who stands outside must get the invitation
    // exactly once, and the one in the ring not at all.
    for (const bool isThere : {false, true}) {
        Ring ring;
        if (isThere) ring.hero.setPosition(RING);
        ring.game.run(FIRST_OFFER + 80);
        const std::vector<std::string> words = wordsIn(*ring.battle.mcEffectsContainer);
        const std::string& invitation = ring.game.texts.getText("helpLevel3Baba2");
        EXPECT_EQ(std::ranges::count(words, invitation), isThere ? 0 : 1);
    }
}

TEST(WishingRing, ClosesWhenTheHeroStepsOut) {
    Ring ring;
    // The offer is due by now, but the hero is still outside, so nothing may be shown.
    ring.game.run(FIRST_OFFER + 40);
    EXPECT_FALSE(ring.isOffered("TrashHitSpell"));
    // The second round also shows that stepping out without a wish doesn't start the long pause,
    // since the ring offers again within 40 ticks.
    for (const bool isTapped : {false, true}) {
        ring.hero.setPosition(RING);
        ring.game.run(40);
        EXPECT_TRUE(ring.isOffered("TrashHitSpell"));
        ring.hero.setPosition({700, 600});
        ring.game.run(3);
        // The result is not checked, because the disc may or may not still be there 3 ticks after
        // the hero left. What matters is that the orc lives.
        if (isTapped) ring.tapOn("TrashHitSpell");
        ring.game.run(100);
        EXPECT_FALSE(ring.isOffered("TrashHitSpell"));
        EXPECT_FALSE(ring.orc.isDead);
    }
}

/// The player touches one wish, slides his finger to another, and lifts it there.
TEST(WishingRing, GrantsTheWishOverWhichTheFingerIsLifted) {
    Ring ring;
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER + 40);
    // The orc's survival shows that the wish first touched is not granted in addition to the
    // second.
    ring.game.drag("TrashHitSpell", "HealerHealSpell");
    ring.game.run(70);
    EXPECT_EQ(ring.hero.hp, DUMMY_HP);
    EXPECT_FALSE(ring.orc.isDead);
}

/// There may be a tower.
TEST(WishingRing, LeavesTapsBesideItsDiscsToTheField) {
    Ring ring;
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER + 40);
    int touches = 0;
    ring.battle.touches().pressed.connect([&] { ++touches; });
    // The point is given in the disc's own coordinates, 35 to the left of its origin. There the
    // press must reach the field and kill nobody.
    ring.game.tap(ring.game.stage.find("TrashHitSpell")->localToContent({-35, 0}));
    EXPECT_EQ(touches, 1);
    ring.game.run(70);
    EXPECT_FALSE(ring.orc.isDead);
}

/// The end of this touch must not reach the field, either.
TEST(WishingRing, GrantsNothingIfTheHeroLeavesBeforeTheFingerIsLifted) {
    Ring ring;
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER + 40);
    // Both places are taken while the discs are still shown, since they can't be relied on once
    // the hero has left.
    const Vec2 first = ring.game.stage.find("TrashHitSpell")->localToContent({});
    const Vec2 second = ring.game.stage.find("HealerHealSpell")->localToContent({});
    int touches = 0;
    ring.battle.touches().pressed.connect([&] { ++touches; });
    ring.game.stage.touch(Touch::Phase::Began, 0, first);
    // The hero leaves between the start and the end of the touch, so the finger is lifted where a
    // disc was when the touch began.
    ring.hero.setPosition({700, 600});
    ring.game.run(2);
    ring.game.stage.touch(Touch::Phase::Moved, 0, second);
    ring.game.stage.touch(Touch::Phase::Ended, 0, second);
    ring.game.run(70);
    EXPECT_EQ(ring.hero.hp, DUMMY_HP / 2);
    EXPECT_FALSE(ring.orc.isDead);
    EXPECT_EQ(touches, 0);
}

TEST(WishingRing, KeepsAWishThatWasTappedWhenTheHeroDied) {
    Ring ring;
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER + 40);
    ASSERT_TRUE(ring.tapOn("GreenPandaSpell"));
    ring.hero.death();
    ring.game.run(100);
    GameUnit& next = ring.dummy(RING, TEAM_PLAYER, HERO_TYPE);
    next.isHero = true;
    ring.game.run(40);
    // Only 140 ticks have passed since the first hero's death, far fewer than PAUSE. So the tap
    // has neither used up the wish nor started the wait for the next one.
    EXPECT_TRUE(ring.isOffered("GreenPandaSpell"));
}

TEST(WishingRing, KillsAnOwnSoldierIfThereIsNoEnemy) {
    Ring ring;
    // Without the orc, the soldier and the hero are the only men that this test leaves on the
    // field. The spell must choose the soldier.
    ring.orc.deleteIt();
    GameUnit& soldier = ring.dummy({300, 600}, TEAM_PLAYER, KNIGHT);
    ring.hero.setPosition(RING);
    ring.game.run(FIRST_OFFER + 40);
    ASSERT_TRUE(ring.tapOn("TrashHitSpell"));
    ring.game.run(2);
    EXPECT_TRUE(soldier.isDead);
    EXPECT_FALSE(ring.hero.isDead);
}

}  // namespace
}  // namespace ravel
