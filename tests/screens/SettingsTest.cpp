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

struct PhoneOfRecord final : Phone {
    void composeMail(const Mail& mail) override { asked.push_back(mail.body); }
    void showRating() override { asked.emplace_back("store"); }
    bool openPage(const std::string& url) override {
        asked.push_back(url);
        return true;
    }
    void presentShare(const Share& share, const Answer<bool>&) override {
        asked.push_back(share.url);
    }
    std::vector<std::string> asked;
};

struct WithPhone {
    WithPhone() : game(platform()) { game.saves.init(); }
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.providers.phone = &phone;
        return platform;
    }
    Vec2 placeOf(const std::string& name) const {
        const Ref<Node> node = game.stage.find(name);
        if (!node) throw std::runtime_error(name + " is not shown");
        return node->localToContent({});
    }
    void settle() { game.run(45); }

    TempFolder documents;
    PhoneOfRecord phone;
    TestGame game;
};

TEST(RateMenu, TheStarOnWhichTheFingerIsLiftedCountsAndNobodyIsAskedTwice) {
    const std::pair<int, std::vector<std::string>> cases[]{{1, {"I rate you 1 stars because:\n"}},
                                                           {3, {"I rate you 3 stars because:\n"}},
                                                           {4, {}},
                                                           {5, {"store"}}};
    for (const auto& [stars, asked] : cases) {
        WithPhone on;
        int closings = 0;
        RateMenu::showRateOnClose(on.game) = true;
        RateMenu::check(on.game, [&] { ++closings; });
        on.settle();
        on.game.stage.touch(Touch::Phase::Began, 0, on.placeOf("rate 5"));
        on.game.stage.touch(Touch::Phase::Ended, 0, on.placeOf("rate " + std::to_string(stars)));
        on.settle();
        EXPECT_EQ(on.phone.asked, asked);
        EXPECT_EQ(closings, 1);
        EXPECT_EQ(RateMenu::showRateOnClose(on.game), stars < 5);

        TestGame later(on.platform());
        later.saves.init();
        RateMenu::check(later, [&] { ++closings; });
        EXPECT_EQ(closings, 2);
    }
}

TEST(RateMenu, NeitherASlipNorPuttingItOffIsARating) {
    for (const std::string way : {"b_later", "buttons/close", "backdrop"}) {
        WithPhone on;
        const auto menu = on.game.stage.add<RateMenu>(on.game);
        on.game.run(20);
        on.game.tap(on.placeOf("rate 2"));  // too early to be meant for this window
        on.settle();
        on.game.tap(on.placeOf("rate 1") - Vec2{80, 0});
        on.game.stage.touch(Touch::Phase::Began, 0, on.placeOf("rate 1") - Vec2{80, 0});
        on.game.stage.touch(Touch::Phase::Ended, 0, on.placeOf("b_later"));
        on.game.stage.touch(Touch::Phase::Began, 0, on.placeOf("b_later"));
        on.game.stage.touch(Touch::Phase::Ended, 0, on.placeOf("rate 3"));
        // This drag is meant for the map below the window.
        on.game.drag(on.placeOf("rate 2") + Vec2{0, 90}, on.placeOf("rate 4"));
        EXPECT_FALSE(menu->isClosing());

        on.game.tap(way == "backdrop" ? Vec2{20, 20} : on.placeOf(way));
        EXPECT_TRUE(menu->isClosing()) << way;
        EXPECT_TRUE(RateMenu::showRateOnClose(on.game));
        EXPECT_FALSE(on.game.data.isHelpShown(RateMenu::RATE_DONE));
    }
}

TEST(RateMenu, WhoTapsOnAfterHisVictoryRatesNothingUntilHePauses) {
    for (const int apart : {5, 12, 20, 28}) {
        WithPhone on;
        on.game.run(30);
        on.game.tap(SCREEN_CENTRE);
        const auto menu = on.game.stage.add<RateMenu>(on.game);
        for (int taps = 0; taps < 40; ++taps) {
            on.game.run(apart);
            // Both thumbs tap, at several points.
            on.game.tap(taps % 4 == 3 ? Vec2{20, 20} : SCREEN_CENTRE + Vec2{taps % 3 * 90.F, -78});
            ASSERT_FALSE(menu->isClosing()) << "tap " << taps << " of those " << apart << " apart";
        }
        on.game.run(31);
        on.game.tap(on.placeOf("rate 3"));
        EXPECT_TRUE(menu->isClosing());
    }
}

TEST(RateMenu, ComesToRestThoughSomebodyHammersWhereLaterPassesBy) {
    WithPhone on;
    on.game.run(30);
    const Vec2 place{GW / 2, 560};
    on.game.tap(place);
    const auto menu = on.game.stage.add<RateMenu>(on.game);
    for (int frame = 0; frame < 40; ++frame) on.game.run(1), on.game.tap(place);
    EXPECT_FALSE(menu->isClosing());
}

TEST(Policy, OnlyAcceptingEndsItAndThatOnce) {
    WithPhone on;
    int consents = 0;
    const auto policy = on.game.stage.add<Policy>(on.game, [&] { ++consents; });
    on.settle();
    on.game.tap({20, 20});
    on.game.tap(on.placeOf("privacy"));
    pressBack(on.game);
    EXPECT_FALSE(policy->isClosing());
    EXPECT_THAT(on.phone.asked, ElementsAre(on.game.settings.privacyPage));
    on.game.tap(on.placeOf("accept"));
    on.game.tap(on.placeOf("accept"));
    EXPECT_EQ(consents, 1);
}

TEST(SettingsMenu, LeadsOutOfTheGameAndClosesOnlyAtTheSides) {
    WithPhone on;
    on.game.log.info("what went before");
    const auto menu = on.game.stage.add<SettingsMenu>(on.game);
    on.settle();
    for (const char* button : {"community", "share", "like", "privacy", "support"}) {
        on.game.tap(on.placeOf(button));
    }
    const Settings& pages = on.game.settings;
    EXPECT_THAT(on.phone.asked, ElementsAre(pages.communityPage, pages.storePage, pages.socialPage,
                                            pages.privacyPage, HasSubstr("what went before")));
    on.game.tap({GW / 2, 20});
    EXPECT_FALSE(menu->isClosing());
    on.game.tap({50, 400});
    EXPECT_TRUE(menu->isClosing());
}

}  // namespace
}  // namespace ravel
