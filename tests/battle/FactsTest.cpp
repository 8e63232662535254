/*
 * Checks that the facts an event reports when it is dispatched have the names and value types that
 * its declaration lists, by comparing both with the values blanked out.
 */
#include "battle/towers/Tower.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/events/NamedEvents.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

Facts withoutValues(Facts facts) {
    // Resetting the held alternative keeps the variant's type, so a fact that carries a number
    // where text was declared still counts as different.
    for (Fact& fact : facts) std::visit([](auto& value) { value = {}; }, fact.value);
    return facts;
}

TEST(Facts, OfUnitsTowersAndCardsAreThoseThatTheirEventsDeclare) {
    TestBattle test;
    std::map<std::string, Facts> reported;
    const char* const names[] = {"MONSTER_DIE", "HERO_DIE", "CAST_ADDED", "TOWER_GRADE_UNIT",
                                 "CARD_ADDED"};
    for (const char* name : names) {
        test.game.observer.addFactListener(
            test.battle.scope, eventByName(name).value(),
            [&reported, name](const Facts* facts) { reported[name] = *facts; });
    }
    GameUnit& orc = test.walker(ORC);
    test.game.observer.dispatchEvent(HERO_DIE, {orc, "Hero1"});
    test.game.observer.dispatchEvent(CARD_ADDED, Card{"Ufo"});
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    orc.addCast("Stun", {.time = 60});
    orc.death();

    // An event that was not heard gets an empty entry here, so it fails unless it declares no
    // facts.
    for (const char* name : names)
        EXPECT_EQ(withoutValues(reported[name]), eventByName(name)->facts) << name;
    EXPECT_EQ(reported["MONSTER_DIE"], (Facts{{"type", ORC}, {"unitType", "ORK"}, {"team", 0}}));
}

}  // namespace
}  // namespace ravel
