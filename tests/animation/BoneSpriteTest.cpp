/*
 * Tests a BoneSprite on a small stage: its clips, guests, hidden and lent parts, and the effects
 * and emitters attached to it. The fixture builds a figure by hand whose parts have known x
 * positions, so most tests step the clocks and then compare the x of what is drawn, from back to
 * front. The frame clock and the tick clock are stepped separately where a test must show which of
 * them drives an object.
 */
#include "animation/Emitters.h"
#include "engine/DrawList.h"
#include "engine/Random.h"
#include "support/Folders.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using testing::ElementsAre;

/// A figure with a body at x 10 and a hand at x 20. In the clip "wave" the hand turns and moves to
/// 30; the third frame has no hand.
struct Figures : TestStage {
    Figures() {
        // `part` is an index into doll.parts: 0 is the body, 1 the hand.
        const auto pose = [](std::uint8_t part, float x, float angle = 0) {
            return AnimationDefinition::Pose{Affine::of({x, 50}, angle, {1, 1}), part, 0, 255};
        };
        doll.parts = {{"Body", dots}, {"Hand", dots}};
        doll.poses = {pose(0, 10), pose(1, 20), pose(0, 10), pose(1, 30, 90), pose(0, 10)};
        // Frame i, counted from 0, has the poses from starts[i] up to but not including starts[i +
        // 1]: two, two and one.
        doll.starts = {0, 2, 4, 5};
        // Clips count frames from 1, so "wave" plays all three frames and "stay" holds the first
        // one, with the hand at x 20.
        doll.clips = {{"wave", {{1, 3}}}, {"stay", {{1, 1}}}};
        figure = stage->add<Group>()->add<BoneSprite>(doll, SkinVariants(), random, log);
        figure->setSequence("wave");
        figure->play();
    }
    // The stage belongs to the base class and outlives the members below, to which its objects
    // refer. They must therefore be removed here. The check makes each test fail that has logged
    // an error.
    ~Figures() override {
        stage->removeChildren();
        EXPECT_EQ(log.errorCount(), 0);
    }

    /// Returns the x of the middle of each drawn picture, from back to front.
    std::vector<int> drawnAtX() {
        DrawList list(textures);
        stage->render(list, {});
        std::vector<int> places;
        const auto& corners = list.vertices();
        // Each picture has four corners, and i and i + 2 are opposite ones. A picture 4 wide at x
        // 10 gives (8 + 12) / 2 = 10, and this also holds for a turned one.
        for (std::size_t i = 0; i < corners.size(); i += 4)
            places.push_back(roundHalfUp((corners[i].position.x + corners[i + 2].position.x) / 2));
        return places;
    }
    Ref<Sprite> attachGuest(std::string_view part, Seat seat = {}) {
        const auto sprite = std::make_shared<Sprite>(dots);
        sprite->x = 3;
        sprite->play();
        figure->attach(part, sprite, seat);
        return sprite;
    }
    Ref<Group> addEmitter(const EmitterData& data) {
        // Keeps the hand at x 20 while the emitter works, since "stay" has a single frame.
        figure->setSequence("stay");
        return attachEmitter({scope, pictures, effects, random, weather, *stage}, *figure, "Hand",
                             data);
    }

    // The order of the members matters: pictures is passed to animations, and both are passed to
    // effects.
    Textures textures;
    Page page{Bitmap::filled(4, 4, 255)};
    // Five equal pictures. They look the same when drawn, but their addresses tell which frame of
    // a part is shown.
    std::vector<Picture> dots{5, Picture::whole(page, Rect::around({}, {4, 4}))};
    Random random{1};
    Weather weather;
    Pictures pictures{log, shippedFolders().assets};
    AnimationsManager animations{log, pictures, shippedFolders().assets};
    EffectsEngine effects{log, pictures, animations, random};
    AnimationDefinition doll;
    Ref<BoneSprite> figure;
};

TEST_F(Figures, GuestsAreDrawnWithTheirPartInFramesThatHaveIt) {
    attachGuest("Hand", {.isBehind = true});
    attachGuest("Hand", {Seat::Follows::Picture});
    attachGuest("");
    attachGuest("Body", {Seat::Follows::Depth});
    // From the back: the body, its guest, the guest behind the hand, the hand, the guest on the
    // hand, and the guest without a part. The guest that follows only the depth stays at its own x
    // 3, while those of the hand are at 20 + 3.
    EXPECT_THAT(drawnAtX(), ElementsAre(10, 3, 23, 20, 23, 3));
    figure->setPartVisible("Hand", false);
    run(1);
    // The hidden hand is missing, but its guests are still drawn. The hand is at x 30 and turned
    // by 90 degrees: the first guest follows only the place and is at 33, the second one turns
    // with the picture, so its offset of 3 no longer changes x.
    EXPECT_THAT(drawnAtX(), ElementsAre(10, 3, 33, 30, 3));
    run(1);
    // The third frame has no hand, so the guests of the hand aren't drawn either.
    EXPECT_THAT(drawnAtX(), ElementsAre(10, 3, 3));
}

TEST_F(Figures, AHiddenPartIsVisibleAgainAfterAFrameWithoutIt) {
    figure->setPartVisible("Hand", false);
    run(1);
    EXPECT_THAT(drawnAtX(), ElementsAre(10));
    figure->setPartVisible("Body", false);
    // Passes the frame without a hand and returns to the first one. The body is in each of these
    // frames and therefore stays hidden.
    run(2);
    EXPECT_THAT(drawnAtX(), ElementsAre(20));
}

TEST_F(Figures, AGuestHasTheFiguresClockAndIsRemovedWithItUnlessItHasLeft) {
    const auto rider = attachGuest("Body");
    const auto leaver = attachGuest("Body");
    // Set after the guests were attached, so they must take the clock from the figure and not keep
    // an earlier one.
    figure->parent()->setClock(tickClock);
    frameClock.step();
    EXPECT_EQ(rider->frame(), 1);
    tickClock.step();
    EXPECT_EQ(rider->frame(), 2);

    // Moves the guest to the stage, so the figure no longer takes it along when it is removed.
    stage->insert(leaver);
    figure->removeSelf();
    EXPECT_TRUE(rider->isRemoved());
    EXPECT_THAT(drawnAtX(), ElementsAre(3));
}

TEST_F(Figures, ALentPartIsDrawnInAnotherLayerAtItsPlaceInTheFigure) {
    const auto behind = stage->addAt<Group>({500, 7});
    behind->toBack();
    figure->x = 100;
    figure->xScale = -2;
    const auto hand = figure->lendPart("Hand", *behind);
    // The hand is at 100 - 2 * 20 = 60 and the body at 100 - 2 * 10 = 80. The hand comes first
    // because its new layer is at the back.
    EXPECT_THAT(drawnAtX(), ElementsAre(60, 80));
    run(1);
    // In the second frame the hand is at 100 - 2 * 30 = 40 on the stage, which is 40 - 500 = -460
    // in the layer; y is 50 - 7 = 43.
    EXPECT_EQ(hand->position(), (Vec2{-460, 43}));
    figure->x = 200;
    // No clock is stepped here: the lent part follows a moved figure at the next drawing.
    EXPECT_THAT(drawnAtX(), ElementsAre(140, 180));

    hand->removeSelf();
    // Removing the lent part gives it back to the figure, where it is drawn in front of the body
    // again.
    EXPECT_THAT(drawnAtX(), ElementsAre(180, 140));
    figure->lendPart("Hand", *behind);
    figure->removeSelf();
    EXPECT_TRUE(behind->children().empty());
}

TEST_F(Figures, AnimatedPartsPlayOnInAStoppedFigureButNotInAPausedOne) {
    run(1);
    figure->stop();
    run(2);
    EXPECT_THAT(drawnAtX(), ElementsAre(10, 30));
    // One tick before the stop and two after it make three, although the figure itself still
    // stands in its second frame.
    EXPECT_EQ(figure->shownParts()[0].picture, &dots[3]);
    figure->pause();
    run(1);
    EXPECT_EQ(figure->shownParts()[0].picture, &dots[3]);
}

TEST_F(Figures, ADelayedEffectWaitsForTicksAndFadesIn) {
    const auto layer = stage->add<Group>();
    effects.tCreateBitmapEffect(scope, *layer, "anim/Fire", {}, {.delay = 2, .isFadingIn = true});
    run(2);
    // The delay counts ticks, so a step of the frame clock must not create the effect.
    frameClock.step();
    EXPECT_TRUE(layer->children().empty());
    tickClock.step();
    ASSERT_EQ(layer->children().size(), 1U);
    // This reference keeps the effect alive, so its alpha can still be read after its removal.
    const Ref<Node> effect = layer->children()[0];
    EXPECT_EQ(effect->alpha, 0);
    run(100);
    EXPECT_FLOAT_EQ(effect->alpha, 0.9F);
    EXPECT_TRUE(effect->isRemoved());
}

TEST_F(Figures, EveryEmitterShowsAFewObjectsAndLeavesNothingBehind) {
    using enum EmitterKind;
    for (const EmitterKind kind :
         {Animation, Emitter, Fire, FireEmitter, FireSword, FireSwordEmmiter, Smoke, Steam}) {
        SCOPED_TRACE(static_cast<int>(kind));
        const auto emitter = addEmitter({.name = kind, .type = "anim/Stun"});
        run(245);
        // Some objects may be added to the stage instead of the emitter, so both are counted,
        // without the group that holds the figure.
        const std::size_t shown = emitter->children().size() + stage->children().size() - 1;
        EXPECT_GT(shown, 0U);
        EXPECT_LT(shown, 250U);
        emitter->removeSelf();
        // Gives objects that outlive their emitter time to end.
        run(60);
        EXPECT_EQ(stage->children().size(), 1U);
        EXPECT_EQ(tickClock.timerCount(), 0);
    }
}

TEST_F(Figures, AFlameFollowsItsPartIntoANewClipAndIsRemovedWhenThePartIsReplaced) {
    const auto emitter = addEmitter({EmitterKind::Fire});
    figure->setSequence("wave");
    run(1);
    // The flame is at the x of the hand: 30 in the second frame of "wave", and 20 as soon as
    // "stay" is set, without a tick.
    EXPECT_EQ(emitter->children().at(0)->x, 30);
    figure->setSequence("stay");
    EXPECT_EQ(emitter->children().at(0)->x, 20);

    figure->changePart("Body", dots);
    EXPECT_FALSE(emitter->isRemoved());
    figure->changePart("Hand", dots);
    EXPECT_TRUE(emitter->isRemoved());
}

TEST_F(Figures, SteamRepeatsTheRhythmOfItsPuffsAndPauses) {
    const auto emitter = addEmitter({EmitterKind::Steam});
    std::vector<int> pauses;
    int pause = 0;
    while (pauses.size() < 60) {
        run(1);
        const bool hasPuffed = !emitter->children().empty();
        if (hasPuffed) {
            // Emptied after each puff, so the next child that appears is a new puff.
            emitter->removeChildren();
            pauses.push_back(pause);
            pause = 0;
        }
        // Also counts the tick of the puff itself, so puffs in two successive ticks give a pause
        // of 1.
        ++pause;
    }
    const auto [shortest, longest] = std::ranges::minmax(pauses);
    // The rhythm must mix quick puffs with long pauses: if the shortest pause is 1, the longest is
    // at least 11.
    EXPECT_LT(10 * shortest, longest);
    // The first pause is left out, since it began before the emitter.
    const auto repeatsAfter = [&pauses](int count) {
        // Compares the list with itself, shifted by `count`. With 60 pauses and a count of 5, 54
        // pairs must be equal.
        return std::equal(pauses.begin() + 1 + count, pauses.end(), pauses.begin() + 1);
    };
    int rhythmLength = 1;
    while (rhythmLength < 30 && !repeatsAfter(rhythmLength)) ++rhythmLength;
    // The search stops at 30, which means that no rhythm was found. Below that, at least 30 pairs
    // have been compared.
    EXPECT_LT(rhythmLength, 30);
}

TEST_F(Figures, SmokeDriftsWithTheWindWhicheverWayItsFigureFaces) {
    weather.start(scope, random);
    // The limit makes the test fail at the next line instead of running forever if the wind never
    // gets strong enough.
    for (int left = 3000; left > 0 && weather.wind() < 1; --left) frameClock.step();
    ASSERT_EQ(weather.wind(), 1);
    // From here on only the tick clock is stepped. The frame clock, with which the wind rose,
    // stands still.
    figure->parent()->setClock(tickClock);
    for (const float facing : {1.F, -1.F}) {
        figure->parent()->xScale = facing;
        const auto emitter = addEmitter({.name = EmitterKind::Smoke, .scale = 1});
        tickClock.step();
        const Ref<Node> puff = emitter->children().at(0);
        for (int left = 3000; left > 0 && !puff->isRemoved(); --left) tickClock.step();
        ASSERT_TRUE(puff->isRemoved());
        // The puff started at the hand, x 20. In a mirrored group a smaller x is further right on
        // the screen, so the product is positive in both cases if the smoke drifts to the right:
        // (15 - 20) * -1 = 5.
        EXPECT_GT((puff->x - 20) * facing, 0);
        // The hand is at y 50, and y grows downwards, so the puff has risen.
        EXPECT_LT(puff->y, 50);
    }
}

}  // namespace
}  // namespace ravel
