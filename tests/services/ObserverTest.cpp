/*
 * Subscribes lambdas to an Observer, dispatches events and compares what the listeners recorded. A
 * listener gets either the event's own payload or the same payload as Facts, after finding the
 * event by its name alone.
 */
#include "services/events/MapEvents.h"
#include "services/events/NamedEvents.h"
#include "services/events/ResultEvents.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using EventBus = TestStage;

TEST_F(EventBus, CallsOnlyListenersThatWereAndStillAreSubscribed) {
    Observer observer;
    std::string heard;
    Handle a, c;
    // The first dispatch runs A, which cancels itself and C and adds D. D has to wait for the
    // second dispatch, so the record grows from AB to ABBD.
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

TEST_F(EventBus, PassesFactsToListenersThatKnowOnlyTheName) {
    Observer observer;
    Facts received;
    for (const std::string name : {"WIN_AVANPOST", "MAP_LEVEL_ADDED"}) {
        observer.addFactListener(scope, eventByName(name).value(),
                                 [&](const Facts* facts) { received = *facts; });
    }
    observer.dispatchEvent(WIN_AVANPOST, {7});
    EXPECT_EQ(received, (Facts{{"day", 7}}));
    // This event has no field name such as "day", so its value arrives under BARE_NAME.
    observer.dispatchEvent(MAP_LEVEL_ADDED, "island1");
    EXPECT_EQ(received, (Facts{{BARE_NAME, "island1"}}));
    EXPECT_FALSE(eventByName("WIN_AVANPOTS"));
}

TEST_F(EventBus, RefusesTwoEventsWithTheSameName) {
    Observer observer;
    // The first use ties the name to an int, so dispatching it with a string or subscribing
    // without a payload throws.
    observer.addEventListener(scope, Event<int>{"TWICE"}, [](int) {});
    EXPECT_THROW(observer.dispatchEvent(Event<std::string>{"TWICE"}, "text"), std::logic_error);
    EXPECT_THROW(observer.addEventListener(scope, Event<>{"TWICE"}, [] {}), std::logic_error);
}

}  // namespace
}  // namespace ravel
