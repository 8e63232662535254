/*
 * Turns a record into `EmitterData`, reading only the keys that suit its kind and keeping the
 * defaults for absent optional ones.
 */
#include "animation/EmitterData.h"

#include "engine/Record.h"

namespace ravel {

EmitterData readEmitter(const Record& record) {
    EmitterData data;
    if (record.find("name")) {
        // The names must stay in the order of `EmitterKind`, because the index of the choice
        // becomes the enum value: "Smoke" is index 6.
        data.name = static_cast<EmitterKind>(
            record.choice("name", {"Animation", "Emitter", "Fire", "FireEmitter", "FireSword",
                                   "FireSwordEmmiter", "Smoke", "Steam"}));
    }
    data.offset = {record.get("x", 0.F), record.get("y", 0.F)};
    data.scale = record.get("scale", data.scale);
    if (data.name == EmitterKind::Animation) {
        data.type = record.get<std::string>("type");
        data.rotation = record.maybe<float>("rotation");
        data.d = record.get("d", data.d);
    }
    if (data.name == EmitterKind::Smoke) data.random = record.get("random", data.random);
    // Must come last, since it judges which keys are left over.
    record.expectNoMoreKeys();
    return data;
}

}  // namespace ravel
