/*
 * Drives the star rating window, the policy window and the settings window with simulated fingers
 * and checks what they ask of the phone. RecordingPhone takes the device's place and appends
 * requests to one list, in the order in which they come. WithPhone builds a game on that phone and
 * on a temporary folder and then loads the saves, so a second game made from the same platform
 * finds what the first one stored. The tests open a window, let it settle, touch nodes found by
 * name, and compare the list and the window's state.
 */
#include <gmock/gmock.h>

#include "screens/settings/Policy.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "services/Localization.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct RecordingPhone final : Phone {
    void composeMail(const Mail& mail) override { asked.push_back(mail.body); }
    // A rating request carries no data, so a fixed word marks it in the list.
    void showRating() override { asked.emplace_back("store"); }
    bool openPage(const std::string& url) override {
        asked.push_back(url);
        return true;
    }
    // The answer is never called, so for the game a share stays undecided.
    void presentShare(const Share& share, const Answer<bool>&) override {
        asked.push_back(share.url);
    }
    std::vector<std::string> asked;
};

struct WithPhone {
    WithPhone() : game(platform()) { game.saves.init(); }
    // Can be called again later: a further game built from it shares the folder and the phone, as
    // after a restart.
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.providers.phone = &phone;
        return platform;
    }
    // Returns the node's origin in the coordinates that touches use. A missing node throws, so the
    // test ends here with its name instead of touching a wrong place.
    Vec2 placeOf(const std::string& name) const {
        const Ref<Node> node = game.stage.find(name);
        if (!node) throw std::runtime_error(name + " is not shown");
        return node->localToContent({});
    }
    // Long enough for a new window to arrive and to accept taps; after 20 frames it still ignores
    // them, as one of the tests below relies on.
    void settle() { game.run(45); }

    // The order matters: platform() reads the folder's path and the phone's address while game is
    // being built, so game must stay last. Destruction runs backwards, so the game is gone before
    // the phone it points to.
    TempFolder documents;
    RecordingPhone phone;
    TestGame game;
};

TEST(RateMenu, TheStarOnWhichTheFingerIsLiftedCountsAndNobodyIsAskedTwice) {
    // Pairs the star under the lifted finger with the requests that must have reached the phone: a
    // mail for 1 and 3, nothing for 4, the rating page for 5.
    const std::pair<int, std::vector<std::string>> cases[]{{1, {"I rate you 1 stars because:\n"}},
                                                           {3, {"I rate you 3 stars because:\n"}},
                                                           {4, {}},
                                                           {5, {"store"}}};
    for (const auto& [stars, asked] : cases) {
        WithPhone fixture;
        int closings = 0;
        RateMenu::showRateOnClose(fixture.game) = true;
        RateMenu::check(fixture.game, [&] { ++closings; });
        fixture.settle();
        // The finger lands on the fifth star and slides to the one under test. A window that
        // counted the first touch would fail for 1, 3 and 4.
        fixture.game.stage.touch(Touch::Phase::Began, 0, fixture.placeOf("rate 5"));
        fixture.game.stage.touch(Touch::Phase::Ended, 0,
                                 fixture.placeOf("rate " + std::to_string(stars)));
        fixture.settle();
        EXPECT_EQ(fixture.phone.asked, asked);
        EXPECT_EQ(closings, 1);
        EXPECT_EQ(RateMenu::showRateOnClose(fixture.game), stars < 5);

        // The second game loads what the first has stored. Its check() must run the callback at
        // once, without a window: closings goes from 1 to 2 although no frame has run, and
        // although the flag above is still set after 1, 3 or 4 stars.
        TestGame later(fixture.platform());
        later.saves.init();
        RateMenu::check(later, [&] { ++closings; });
        EXPECT_EQ(closings, 2);
    }
}

TEST(RateMenu, NeitherASlipNorClosingItIsARating) {
    for (const std::string way : {"b_later", "buttons/close", "backdrop"}) {
        WithPhone fixture;
        const auto menu = fixture.game.stage.add<RateMenu>(fixture.game);
        fixture.game.run(20);
        fixture.game.tap(fixture.placeOf("rate 2"));  // too early to be meant for this window
        fixture.settle();
        fixture.game.tap(fixture.placeOf("rate 1") - Vec2{80, 0});
        // Press and release must hit the same target. Here a finger goes from beside the stars to
        // the later button, and then from that button to a star; neither counts.
        fixture.game.stage.touch(Touch::Phase::Began, 0, fixture.placeOf("rate 1") - Vec2{80, 0});
        fixture.game.stage.touch(Touch::Phase::Ended, 0, fixture.placeOf("b_later"));
        fixture.game.stage.touch(Touch::Phase::Began, 0, fixture.placeOf("b_later"));
        fixture.game.stage.touch(Touch::Phase::Ended, 0, fixture.placeOf("rate 3"));
        // This drag is meant for the map below the window.
        fixture.game.drag(fixture.placeOf("rate 2") + Vec2{0, 90}, fixture.placeOf("rate 4"));
        EXPECT_FALSE(menu->isClosing());

        // The corner lies outside the window, on the backdrop; the other two ways are nodes with
        // these names.
        fixture.game.tap(way == "backdrop" ? Vec2{20, 20} : fixture.placeOf(way));
        EXPECT_TRUE(menu->isClosing()) << way;
        EXPECT_TRUE(RateMenu::showRateOnClose(fixture.game));
        EXPECT_FALSE(fixture.game.data.hasSeen(RateMenu::RATE_DONE));
    }
}

TEST(RateMenu, TapsThatGoOnAfterAVictoryRateNothingUntilThePlayerPauses) {
    // Frames between two taps, all shorter than the pause of 31 frames at the end. Taps that
    // follow one another this closely must count as left over from the battle.
    for (const int interval : {5, 12, 20, 28}) {
        WithPhone fixture;
        fixture.game.run(30);
        fixture.game.tap(SCREEN_CENTRE);
        const auto menu = fixture.game.stage.add<RateMenu>(fixture.game);
        for (int taps = 0; taps < 40; ++taps) {
            fixture.game.run(interval);
            // Both thumbs tap, at several points.
            fixture.game.tap(taps % 4 == 3 ? Vec2{20, 20}
                                           : SCREEN_CENTRE + Vec2{taps % 3 * 90.F, -78});
            ASSERT_FALSE(menu->isClosing())
                << "tap " << taps << " of those " << interval << " apart";
        }
        fixture.game.run(31);
        fixture.game.tap(fixture.placeOf("rate 3"));
        EXPECT_TRUE(menu->isClosing());
    }
}

TEST(RateMenu, IsNotClosedByTapsWhereItsLaterButtonPassesBy) {
    WithPhone fixture;
    fixture.game.run(30);
    const Vec2 place{GW / 2, 560};
    fixture.game.tap(place);
    const auto menu = fixture.game.stage.add<RateMenu>(fixture.game);
    // Taps on 40 successive frames at one fixed point, so no moment of the window's arrival is
    // left out.
    for (int frame = 0; frame < 40; ++frame) {
        fixture.game.run(1);
        fixture.game.tap(place);
    }
    EXPECT_FALSE(menu->isClosing());
}

TEST(Policy, OnlyAcceptingClosesItAndOnlyOnce) {
    WithPhone fixture;
    int consents = 0;
    const auto policy = fixture.game.stage.add<Policy>(fixture.game, [&] { ++consents; });
    fixture.settle();
    fixture.game.tap({20, 20});
    fixture.game.tap(fixture.placeOf("privacy"));
    pressBack(fixture.game);
    EXPECT_FALSE(policy->isClosing());
    EXPECT_THAT(fixture.phone.asked, ElementsAre(fixture.game.settings.privacyPage));
    fixture.game.tap(fixture.placeOf("accept"));
    // The button must still be found right after the first tap, or placeOf would throw, but a
    // second tap may not give consent again.
    fixture.game.tap(fixture.placeOf("accept"));
    EXPECT_EQ(consents, 1);
}

TEST(SettingsMenu, OpensPagesOutsideTheGameAndClosesOnlyAtTheSides) {
    WithPhone fixture;
    // Logged first, so that the body of the support mail has a known line to contain.
    fixture.game.log.info("what went before");
    const auto menu = fixture.game.stage.add<SettingsMenu>(fixture.game);
    fixture.settle();
    // The order of these taps is the order of the expected list below; the support mail comes
    // last.
    for (const char* button : {"community", "share", "like", "privacy", "support"}) {
        fixture.game.tap(fixture.placeOf(button));
    }
    const Settings& pages = fixture.game.settings;
    EXPECT_THAT(fixture.phone.asked,
                ElementsAre(pages.communityPage, pages.storePage, pages.socialPage,
                            pages.privacyPage, HasSubstr("what went before")));
    fixture.game.tap({GW / 2, 20});
    EXPECT_FALSE(menu->isClosing());
    fixture.game.tap({50, 400});
    EXPECT_TRUE(menu->isClosing());
}

}  // namespace
}  // namespace ravel
