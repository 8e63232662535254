/*
 * Checks how the units of a battle take damage, gain strength, show their health, die and leave
 * corpses or copies, and where and how long their speech bubbles stand. Tests build a battle,
 * place units in it, let ticks pass and compare the state. Several expectations are exact tick
 * counts from runUntil, so a change in timing shows up here as well as a change in outcome. The
 * tests of sayText find the bubbles by their node name in the effects container and measure their
 * boxes.
 */
#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/hud/SayText.h"
#include "battle/towers/TowerMenu.h"
#include "battle/units/CreateFriend.h"
#include "services/Localization.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"
#include "support/TestBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr int DOG = 1, SHEEP = 2, BIRD = 52, ARCHER = 140, HERO = 1001;

TEST(GameUnit, TakesAHitThroughItsArmour) {
    struct Case {
        double damage;
        DamageType type;
        double armor, lostHp;
    };
    using enum DamageType;
    TestBattle test;
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {});
    // Armour takes its percentage off physical damage: 10 less 25 % is 7.5 and costs 8, 25 less 90
    // % is 2.5 and costs 3. At 100 % one point is still lost, and magic and pure damage ignore the
    // armour.
    for (const Case& hit : {Case{10, PHYS, 25, 8},
                            {25, PHYS, 90, 3},
                            {10, PHYS, 100, 1},
                            {10, MAGIC, 50, 10},
                            {10, PURE, 50, 10}}) {
        knight.hp = knight.maxHp = 100;
        knight.armor.setBase(hit.armor);
        knight.haveDemage({hit.damage, hit.type});
        EXPECT_EQ(100 - knight.hp, hit.lostHp) << hit.damage << " on " << hit.armor;
    }
}

TEST(GameUnit, GetsTheGainsOfCardsOnceAndACopyGetsOnlyThePetOfItsKind) {
    BattleSetup setup = straightRoad();
    // A copy, because the temporary game with its roster is gone after this line.
    const UnitDefinition plain = TestGame().roster.getData(HERO);
    auto& gainsOfKind = setup.gradeGains[plain.unitType];
    gainsOfKind.stats[Stat::damage] = 5;
    gainsOfKind.reloadCuts = {0.5};
    gainsOfKind.pets = {SHEEP};
    HeroSetup& hero = setup.heroes.emplace_back(HeroSetup{.name = "Hero1", .type = HERO});
    hero.itemGains = {.immunity = {"Poison"}, .moveCommand = "ActTpTo", .pets = {DOG}};
    hero.itemGains.stats[Stat::damage] = 2;
    hero.itemGains.stats[Stat::maxHp] = 40;
    TestBattle test(setup);

    for (const bool isCopy : {false, true}) {
        const GameUnit& man =
            *test.battle.createMan({.type = HERO, .team = TEAM_PLAYER, .isCopy = isCopy});
        EXPECT_EQ(man.damage, plain.damage + 5 + 2);
        EXPECT_EQ(man.hp, plain.maxHp + 40);
        EXPECT_EQ(man.reloading, plain.reloading - plain.reloading / 2);
        EXPECT_EQ(man.immunity, std::vector<std::string>{"Poison"});
        EXPECT_EQ(man.moveCommand, "ActTpTo");
        // Both pets follow the hero himself, the sheep of his kind and the dog of his items; a
        // copy has just one.
        EXPECT_EQ(man.friendChildsArray.size(), isCopy ? 1U : 2U);
    }
    const GameUnit& orc = test.walker(ORC);
    EXPECT_EQ(orc.damage, orc.data.damage);
}

TEST(GameUnit, GetsMoreHealthWithEachWaveOfSurvival) {
    BattleSetup setup = straightRoad();
    setup.rules.isSurvival = true;
    setup.rules.SurvivalManHpUp = 0.5;
    TestBattle test(setup);
    test.battle.waves().startNextWave();
    const GameUnit& orc = test.walker(ORC);
    // One wave has started, which adds 0.5 once: 1.5 times the health of the definition.
    EXPECT_EQ(orc.hp, orc.data.maxHp * 1.5);
}

TEST(GameUnit, AHerosDeathIsReportedOnceAndNotAfterTheBattle) {
    BattleSetup setup = straightRoad();
    setup.heroes.push_back({.name = "Hero1", .type = HERO});
    std::string reports;
    TestBattle test(setup);
    test.game.observer.addEventListener(test.battle.scope, HERO_DIE,
                                        [&](const HeroNews& news) { reports += news.hero + " "; });
    const auto addHero = [&]() -> GameUnit& {
        GameUnit& man = test.put(HERO, TEAM_PLAYER, {});
        man.isHero = true;
        man.hpChanged.connect([&] { reports += "hp "; });
        man.heroFell.connect([&] { reports += "fell "; });
        return man;
    };
    GameUnit& first = addHero();
    first.haveDemage({.damage = 5});
    first.addHp(1);
    first.haveDemage({.damage = 1e6});
    // He has fallen already, so removing him now must not report his death a second time.
    first.deleteIt();
    GameUnit& second = addHero();
    second.deleteIt();
    test.battle.decide(true);
    test.game.run(12);  // before that, the battle could still be lost
    GameUnit& afterTheBattle = addHero();
    afterTheBattle.deleteIt();
    // Two changes of health, the fatal blow without a further "hp", the removal of the second hero
    // while he was alive, and nothing from the third.
    EXPECT_EQ(reports, "hp hp fell Hero1 fell Hero1 ");
}

TEST(GameUnit, FacesTheSideThatItsDefinitionNamesEvenIfItWalksTheOtherWay) {
    TestBattle test(straightRoad(), [](Game& game) {
        const_cast<Roster&>(game.roster).rewrite("Man41", Record::parse(R"({"leftOrRight": -1})"));
    });
    const GameUnit& orc = test.walker(ORC);
    const float start = orc.position().x;
    test.game.run(20);
    EXPECT_GT(orc.position().x, start);
    EXPECT_EQ(orc.leftOrRight(), -1);
}

TEST(GameUnit, RunsFasterWithMoreSpeedButStrikesAtTheUsualPace) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    EXPECT_NEAR(orc.mcGuy->timeScale, 1, 0.01);
    // Adds the orc's current speed to itself, which doubles it, so the walking clip runs at twice
    // its pace.
    orc.speed.add(&test, orc.speed);
    EXPECT_NEAR(orc.mcGuy->timeScale, 2, 0.01);

    // The stun keeps him from starting other clips while the strike is measured.
    orc.addUrgentState(StunState(orc, 1000));
    test.game.run(5);
    orc.loadSkin(ANIM_ATTACK1);
    const int clipLength = orc.mcGuy->numFrames();
    const auto stands = [&] { return orc.currentAnim == ANIM_STAY; };
    // The speed is still doubled, yet the strike takes its usual number of ticks; at twice the
    // pace it would be over in about half of them.
    EXPECT_EQ(test.runUntil(stands), clipLength - 2);
    orc.loadSkin(ANIM_ATTACK1);
    orc.loopClip();
    // A looped clip does not fall back to standing, so runUntil gives up after 200 ticks with -1.
    EXPECT_EQ(test.runUntil(stands, 200), -1);
}

TEST(GameUnit, EveryHealthBarLiesJustAboveItsFigure) {
    constexpr float WIDEST_GAP = 30;
    TestBattle test;
    for (const auto& [type, unit] : test.game.roster.all()) {
        const GameUnit& man = test.put(type, TEAM_ENEMY, {500, 400});
        // y grows downwards, so a positive gap means that the bar lies above the figure's top.
        const float gap = man.mcGuy->bounds().top - man.model->find("health")->y;
        EXPECT_TRUE(gap >= 0 && gap <= WIDEST_GAP) << type << " " << unit.skin << ": " << gap;
        test.clearField();
    }
}

TEST(GameUnit, AShootersRangeAppearsWithHisHealthBarButNotWhileTheBarIsShownAlready) {
    TestBattle test;
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {});
    knight.showHp(true);
    EXPECT_FALSE(knight.model->find("range"));

    GameUnit& archer = test.put(ARCHER, TEAM_PLAYER, {});
    archer.showHp();
    test.game.run(50);  // the health bar is fading out by now
    archer.showHp(true);
    // The bar from the first showHp is still visible, so asking for the range now does not bring
    // it up.
    EXPECT_FALSE(archer.model->find("range"));
    test.game.run(30);
    archer.showHp(true);
    test.game.run(20);
    ASSERT_TRUE(archer.model->find("range"));
    // The picture is scaled by a 200th of the range, so a range of 150 would show at 0.75.
    EXPECT_FLOAT_EQ(archer.model->find("range")->xScale * 200, archer.range);
    test.game.run(45);
    EXPECT_FALSE(archer.model->find("range"));
}

TEST(Companions, ReturnWhileTheirOwnerLivesAndDieWithHim) {
    std::vector<const GameUnit*> dead;
    TestBattle test;
    test.game.observer.addEventListener(test.battle.scope, MONSTER_DIE,
                                        [&](GameUnit& unit) { dead.push_back(&unit); });
    GameUnit& owner = test.put(KNIGHT, TEAM_PLAYER, {500, 300});
    createFriend(owner, Friend::pet(SHEEP))->death();
    // Not made as a pet, so the dog stays dead while the sheep comes back after 301 ticks.
    createFriend(owner, {DOG})->death();
    EXPECT_EQ(test.runUntil([&] { return !owner.friendChildsArray.empty(); }), 301);
    ASSERT_EQ(owner.friendChildsArray.size(), 1U);
    GameUnit* sheep = owner.friendChildsArray[0];
    EXPECT_EQ(sheep->type, SHEEP);
    EXPECT_NEAR((sheep->position() - owner.position()).length(), 30, 0.01);

    GameUnit* dog = createFriend(owner, Friend::pet(DOG));
    // This sheep's return is pending when the owner dies, and the 400 ticks below are longer than
    // the 301 it would need.
    createFriend(owner, Friend::pet(SHEEP))->death();
    dead.clear();
    owner.death();
    // The owner comes first and then his living companions, the latest first.
    EXPECT_EQ(dead, (std::vector<const GameUnit*>{&owner, dog, sheep}));
    test.game.run(400);
    EXPECT_TRUE(test.battle.manArray().empty());
}

TEST(Corpses, StayForAWhileUnlessTheUnitFlew) {
    TestBattle test;
    for (const auto& [type, timeOnTheGround] : {std::pair(ORC, 61), {BIRD, 0}}) {
        GameUnit& man = test.walker(type);
        man.death();
        // The clip of the dying unit is over after its frames less 2; then the orc lies there for
        // 61 more ticks, while the bird is removed at once.
        const int timeOfFall = man.mcGuy->numFrames() - 2;
        EXPECT_EQ(test.runUntil([&] { return man.model->isRemoved(); }),
                  timeOfFall + timeOnTheGround);
    }
    test.game.run(300);  // until the bloodstains have disappeared
    const std::size_t marksBefore = test.battle.mcBackContainer->children().size();
    GameUnit& blownUp = test.walker(ORC);
    blownUp.death();
    // Removed in the middle of his fall, so he must not leave anything more on the ground than was
    // there before.
    blownUp.deleteIt();
    test.game.run(25);
    EXPECT_LE(test.battle.mcBackContainer->children().size(), marksBefore);
    // Nothing is compared after these ticks; they let whatever the death had scheduled come due
    // after the unit is gone.
    test.game.run(100);
}

TEST(Copies, BreakIntoPartsThatLieWhereTheUnitShowedThem) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC, 30);
    test.game.run(17);
    orc.rotateUnit(-1);
    const auto partsOfUnit = orc.mcGuy->shownParts();
    const Affine transformOfUnit = orc.mcGuy->contentTransform();

    Group& layer = *test.battle.mcEffectsContainer;
    const Ref<BoneSprite> copy = createManCopy(orc, layer);
    // From here on the copy has to do without the unit it was made from.
    orc.deleteIt();
    test.game.run(5);
    const auto parts = getParts(*copy, layer);
    EXPECT_TRUE(copy->isRemoved());
    ASSERT_EQ(parts.size(), partsOfUnit.size());
    // A point off the origin, because the origin alone would not reveal a wrong turn or mirroring.
    const Vec2 somePoint{9, 5};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        // getParts returns the parts in the opposite order to shownParts, so the first belongs to
        // the last.
        const auto& original = partsOfUnit[partsOfUnit.size() - 1 - i];
        EXPECT_EQ(&parts[i]->picture(), original.picture);
        const Vec2 wasShownAt = transformOfUnit * original.transform * somePoint;
        EXPECT_LT(dist2(parts[i]->localToContent(somePoint), wasShownAt), 0.01) << original.name;
    }
    EXPECT_TRUE(getManPart(test.battle, layer, "Knight", "Sword"));
    EXPECT_FALSE(getManPart(test.battle, layer, "Knight", "Tail of a comet"));
}

// Returns the boxes of the bubbles in the order of the container's children, which is how a caller
// can take the latest one with back().
std::vector<Rect> bubblesIn(const GameEngine& battle) {
    std::vector<Rect> bubbles;
    for (const Ref<Node>& node : battle.mcEffectsContainer->children()) {
        if (node->name == "help") bubbles.push_back(node->contentBounds());
    }
    return bubbles;
}

TEST(SayText, StandsAboveTheSpeakerALittleHigherOrElsewhereBesideHim) {
    TestBattle test;
    const auto say = [&test](const Speaker& man) {
        sayText(test.battle, man, "I have more to say than a single word.");
        test.game.run(15);
        return bubblesIn(test.battle).back();
    };
    GameUnit& orc = test.dummy({500, 300});
    const Rect words = say(orc);
    EXPECT_NEAR(words.bottom, orc.overHead().y, 1);
    EXPECT_NEAR(words.centre().x, orc.overHead().x, 1);

    // Only 60 to the side, his words would overlap the first ones, so they move up until their
    // bottom meets the other's top.
    const Rect answer = say(test.dummy({560, 300}));
    EXPECT_NEAR(answer.bottom, words.top, 5) << "right above what is already there";

    GameUnit& atTop = test.dummy({800, 80});
    EXPECT_GT(say(atTop).top, atTop.position().y);

    // The mouth is at y 10, and the box stands for the giant's whole figure, which the words must
    // leave free.
    const auto giant = test.battle.mcUnitsContainer->addAt<Group>({200, 180});
    EXPECT_LT(hiddenArea(say(Speaker(giant, {0, -170})), {{165, 10, 235, 180}}), 1);
}

TEST(SayText, HidesNoOtherWords) {
    TestBattle test;
    for (const Vec2 mouth : {Vec2{500, 300}, {500, 90}, {60, 300}, {1000, 700}}) {
        sayText(test.battle, mouth, "Good day! I have something to sell, and I am a hut.");
        test.game.run(30);
        sayText(test.battle, mouth, "Nobody listens to huts.");
        test.game.run(40);
        const std::vector<Rect> bubbles = bubblesIn(test.battle);
        ASSERT_EQ(bubbles.size(), 2U);
        EXPECT_LT(hiddenArea(bubbles[0], {bubbles[1]}), 1) << mouth.x << ", " << mouth.y;
        for (const Rect& bubble : bubbles)
            EXPECT_TRUE(test.game.screen.visible().contains(bubble)) << mouth.x << ", " << mouth.y;
        test.runUntil([&] { return bubblesIn(test.battle).empty(); });
    }
}

TEST(SayText, HidesNoPortrait) {
    BattleSetup setup = straightRoad();
    setup.heroes = {{.name = "Hero1", .type = 1001}};
    setup.selectedHeros = {"Hero1"};
    TestBattle test(setup);
    const Rect portrait = test.game.stage.find("icon Hero1")->contentBounds();
    sayText(test.battle, portrait.centre() + Vec2{100, 20}, "Who is this?");
    test.game.run(15);
    EXPECT_LT(hiddenArea(bubblesIn(test.battle).at(0), {portrait}), 1);
}

/// Level scripts put signs, wishes and switches on the field without telling the speech bubbles.
TEST(SayText, CoversNothingThatCanBeTapped) {
    TestBattle test;
    const auto sign = test.battle.mcBackContainer->addAt<Group>({500, 300});
    sign->add<TouchArea>(40.F);
    sign->onTap([] {});
    // The mouth is 20 below the middle of the sign, so the usual place above the speaker is taken.
    sayText(test.battle, Vec2{500, 320}, "I am a hut, and what I sell hangs right above my door.");
    test.game.run(30);
    const std::vector<Rect> bubbles = bubblesIn(test.battle);
    ASSERT_EQ(bubbles.size(), 1U);
    EXPECT_LT(hiddenArea(bubbles.front(), {sign->contentBounds()}), 1);
}

TEST(SayText, StaysAsLongAsItTakesToRead) {
    TestBattle test;
    struct Case {
        const char *language, *text;
        int time;
    };
    // The time does not follow the number of bytes: the nine Japanese letters take 27 bytes in
    // UTF-8, yet that text goes sooner than the ten signs in English.
    for (const Case& c : {Case{"en", "Ten signs.", 75},
                          {"ru", "Раз, два.", 65},  // six letters of two bytes, three other signs
                          {"ja", "アンコールとアンコ!", 72}}) {
        test.game.texts.setLanguage(c.language);
        sayText(test.battle, test.dummy({500, 300}), c.text);
        EXPECT_EQ(test.runUntil([&] { return bubblesIn(test.battle).empty(); }), c.time) << c.text;
    }
}

TEST(SayText, CoversNoSpeakersFaceAlsoNotWithWhatOthersSay) {
    TestBattle test;
    for (const Vec2 place : {Vec2{500, 300}, {500, 60}}) {
        GameUnit& orc = test.dummy(place);
        sayText(test.battle, orc, "First of all, I have more to say than fits on one line.");
        test.game.run(15);
        // He stands 5 beside and 30 below the first speaker, so words right above him would lie on
        // the other's face.
        sayText(test.battle, test.dummy(place + Vec2{5, 30}), "Second!");
        test.game.run(25);
        const std::vector<Rect> bubbles = bubblesIn(test.battle);
        EXPECT_EQ(bubbles.size(), 2U);
        const Vec2 face = orc.model->parent()->localToContent(orc.overHead() + Vec2{0, 15});
        for (const Rect& box : bubbles) EXPECT_FALSE(box.contains(face)) << place.y;
        test.runUntil([&] { return bubblesIn(test.battle).empty(); });
    }
}

TEST(SayText, KeepsItsPlaceBesideTheSpeakerWhateverOthersDo) {
    TestBattle test;
    const Tower& tower = *test.battle.towerArray().front();
    GameUnit& orc = test.dummy(tower.spot - Vec2{100, 0});
    sayText(test.battle, orc, "I am talking. Please don't walk through my words.");
    test.game.run(15);
    const Ref<Node> bubble = test.battle.mcEffectsContainer->find("help");
    ASSERT_TRUE(bubble);
    const Vec2 aside = bubble->position() - orc.position();
    GameUnit& passer = test.dummy(orc.position() - Vec2{100, 0}, TEAM_PLAYER);
    sayText(test.battle, passer, "Make way!");
    tower.menu().showMenu();
    for (int tick = 0; tick < 80; ++tick) {
        orc.setPosition(orc.position() + Vec2{1, 0});
        // He gains 3 per tick on the orc, who starts 100 ahead, and so passes him after about 34
        // of the 80 ticks.
        passer.setPosition(passer.position() + Vec2{4, 0});
        test.game.run(1);
        EXPECT_LT((bubble->position() - orc.position() - aside).length(), 2) << tick;
    }
}

/// Some units jump to an enemy, strike, and are back a few ticks later.
TEST(SayText, DoesNotJumpWithASpeakerWhoJumps) {
    TestBattle test;
    GameUnit& ninja = test.dummy({500, 300});
    sayText(test.battle, ninja, "I was never away. You only blinked.");
    test.game.run(15);
    const Ref<Node> bubble = test.battle.mcEffectsContainer->find("help");
    ASSERT_TRUE(bubble);
    // He jumps 200 away and back again after 8 ticks; at less than 6 per tick the bubble covers
    // under 48 of that.
    for (const float x : {700.F, 500.F}) {
        ninja.setPosition({x, 300});
        for (int tick = 0; tick < 8; ++tick) {
            const Vec2 before = bubble->position();
            test.game.run(1);
            EXPECT_LT((bubble->position() - before).length(), 6);
        }
    }
}

TEST(SayText, WaitsUntilTheSpeakerCanBeSeen) {
    BattleSetup setup = straightRoad();
    setup.heroes = {{.name = "Hero1", .type = 1001}};
    setup.selectedHeros = {"Hero1"};
    TestBattle test(setup);
    const Vec2 portrait = test.game.stage.find("icon Hero1")->contentBounds().centre();
    const auto isTalking = [&] { return !bubblesIn(test.battle).empty(); };
    GameUnit& orc = test.dummy({-30, portrait.y + 20});
    const Handle line = sayText(test.battle, orc, "Here I am!");
    // The orc walks 1 per tick from beyond the edge past the portrait, and his line waits until he
    // has come out from behind it.
    for (; orc.position().x < portrait.x + 150; orc.setPosition(orc.position() + Vec2{1, 0})) {
        test.game.run(1);
        const bool isHidden = orc.position().x < portrait.x;
        if (isHidden) EXPECT_FALSE(isTalking()) << orc.position().x;
    }
    EXPECT_TRUE(isTalking());

    waitFor(test.game, "the end of the line", [&] { return !line.isActive(); });
    const Handle unseen = sayText(test.battle, test.dummy({-300, 300}), "Can you hear me?");
    // A speaker who stays out of sight is waited for about 300 ticks, then the line ends without
    // having been shown.
    EXPECT_NEAR(test.runUntil([&] { return isTalking() || !unseen.isActive(); }), 300, 2);
    EXPECT_FALSE(isTalking());
}

TEST(SayText, LetsSpeakersAtTheSidesTalkInAWindowThatHasBecomeNarrower) {
    TestGame game;
    game.resize(ScreenGeometry::of(1700, 768));
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    game.resize(ScreenGeometry::of(1024, 768));
    // The place lies outside the window now that it is narrower, but panning can still reach it,
    // so the words must not be held back.
    sayText(battle, Vec2{-60, 300}, "You only have to pan a little to see me.");
    game.run(5);
    EXPECT_FALSE(bubblesIn(battle).empty());
}

}  // namespace
}  // namespace ravel
