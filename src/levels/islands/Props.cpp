#include "levels/islands/Props.h"

#include "battle/GameEngine.h"
#include "engine/Record.h"

namespace ravel::levels {

void placeProps(GameEngine& battle, std::string_view script) {
    // Uses the battle's random generator for visuals, so that choosing props doesn't change the
    // fight.
    Random& random = battle.visualRandom;
    const Record file = Record::load(battle.game.folders.data + "/props.json");
    for (const Record& entry : file.get<std::vector<Record>>(script)) {
        const auto things = entry.get<std::vector<std::string>>("things");
        Group& layer =
            *(entry.get("isFlat", false) ? battle.mcBackContainer : battle.mcUnitsContainer);
        const auto prop = battle.effects.createAnimation(
            layer, random.pick(things), entry.get<Vec2>("place"), {.facing = random.sign()});
        prop->setFrame(random.integer(1, prop->numFrames()));
        entry.expectNoMoreKeys();
    }
}

}  // namespace ravel::levels
