// Magic cards that remove enemies, or send them back to where they came from.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/PhoneShow.h"
#include "battle/commands/Tornado.h"
#include "battle/commands/Ufo.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// Each handler reads the card's numbers and leaves the real work to a battle command; nothing here
// waits or keeps state. Sending back is the one trick that picks its units here, and shaking them
// out ignores the place.
void killAll(GameEngine& battle, const Record& numbers, Vec2) {
    shakeThemOut(battle, numbers.get<int>("count"));
}

void tornado(GameEngine& battle, const Record& numbers, Vec2 place) {
    // The second point is the first one, shifted at random.
    raiseTornado(battle, place, place + battle.random.scatter(30), numbers.get<double>("damage"));
}

void sendBack(GameEngine& battle, const Record& numbers, Vec2 place) {
    battle.playSound("magic_teleport");
    const UnitQuery around{.centre = place,
                           .radius = numbers.get<float>("radius"),
                           .isHarts = false,
                           .count = numbers.get<int>("count")};
    // The list is complete before the first unit is sent back, so moving units can't disturb the
    // search.
    for (GameUnit* man : findUnits(battle, around)) tpBack(*man, numbers.get<int>("time"));
}

void ufo(GameEngine& battle, const Record& numbers, Vec2 place) {
    callUfo(battle, place,
            {.damage = numbers.get<double>("damage"),
             .count = numbers.get<int>("count"),
             .stun = numbers.get<int>("stun")});
}

}  // namespace

void skills::addTrickCards(BattleKinds& kinds) {
    kinds.magic.add("KillAll", killAll);
    kinds.magic.add("Tornado", tornado);
    kinds.magic.add("TpBack", sendBack);
    kinds.magic.add("Ufo", ufo);
    // Files and figures that belong to a card are listed under the key of its handler.
    kinds.preloads["KillAll"] = {.files = {PHONE_BACKDROP}};
    kinds.preloads["Ufo"] = {.figures = {"Sheep"}};
}

}  // namespace ravel
