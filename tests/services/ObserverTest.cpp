#include "services/GameEvents.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using EventBus = TestStage;

TEST_F(EventBus, CallsWhoeverWasAndStillIsSubscribedOnce) {
    Observer observer;
    std::string heard;
    Handle a, c;
    a = observer.addEventListener(scope, ADD_STAR, [&] {
        heard += 'A';
        a.cancel();
        c.cancel();
        observer.addEventListener(scope, ADD_STAR, [&] { heard += 'D'; });
    });
    observer.addEventListener(scope, ADD_STAR, [&] { heard += 'B'; });
    c = observer.addEventListener(scope, ADD_STAR, [&] { heard += 'C'; });
    observer.dispatchEvent(ADD_STAR);
    EXPECT_EQ(heard, "AB");
    observer.dispatchEvent(ADD_STAR);
    EXPECT_EQ(heard, "ABBD");
}

TEST_F(EventBus, TellsFactsToThoseWhoKnowOnlyTheName) {
    Observer observer;
    Facts told;
    observer.addFactListener(scope, std::string("WIN_") + "AVANPOST",
                             [&](const Facts* facts) { told = *facts; });
    observer.dispatchEvent(WIN_AVANPOST, {7});
    ASSERT_EQ(told.size(), 1U);
    EXPECT_EQ(told[0].name, "day");
    EXPECT_EQ(std::get<int>(told[0].value), 7);
}

}  // namespace
}  // namespace ravel
