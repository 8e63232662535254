/*
 * Starts two independent tasks for one level: a dialogue at the start, told once, and chatter
 * among the orcs. The chatter finds its speaker through a callback, which looks at a small area by
 * the right edge and gives null when no pair is there.
 */
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/meadows/Meadows.h"

namespace ravel::levels {
namespace {

/// Returns an orc who has just come in together with another one, or null.
GameUnit* findGossip(GameEngine& battle) {
    // The circle reaches from x = GW - 100 to GW, just inside the edge. The order is shuffled, so
    // the front one is a random speaker.
    const auto orcs = findUnits(battle, {.centre = {GW - 50, 200},
                                         .radius = 50,
                                         .order = UnitOrder::Shuffled,
                                         .count = 10,
                                         .noFlying = true});
    // A lone orc has nobody to talk to and stays silent.
    const bool hasListener = orcs.size() > 1;
    return hasListener ? orcs.front() : nullptr;
}

}  // namespace

void hillGossip(GameEngine& battle, Scope& scope) {
    scope.start(tellOnceAtStart(
        battle, {{.text = "storyLevel7_1", .isLeft = false},
                 {.text = "storyLevel7_2", .anim = "HelpHero"},
                 {.text = "storyLevel7_3", .isLeft = false},
                 {.text = "storyLevel7_4", .isLeft = false},
                 {.text = "storyLevel7_5", .anim = "HelpHeroCool"},
                 {.text = "storyLevel7_6", .anim = "HelpKnightHate", .isLeft = false}}));
    scope.start(chatter(battle,
                        {"storyLevel7_Florrit_1", "storyLevel7_Florrit_2", "storyLevel7_Florrit_3",
                         "storyLevel7_Florrit_4"},
                        ticks(300), [&battle] { return findGossip(battle); }));
}

}  // namespace ravel::levels
