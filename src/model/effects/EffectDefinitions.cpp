/*
 * Loads the definitions in the constructor and afterwards only looks them up. What happens with an
 * unknown name depends on the type: a projectile gets a fallback, an ability's record is returned
 * as it is, and a status effect or drone causes an error. The lookups of projectiles, status
 * effects and drones return references into this object, so they must not be used after it is
 * gone.
 */
#include "model/effects/EffectDefinitions.h"

#include "engine/NumberedKeys.h"

namespace ravel {
namespace {

template <class T>
const T& lookUp(const EffectDefinitions::ByName<T>& all, std::string_view name, const char* what) {
    const auto found = all.find(name);
    // The inner parentheses build a `std::string` first, because two plain C strings can't be
    // joined with +.
    if (found == all.end()) throw DataError("There is no " + (what + (" " + std::string(name))));
    return found->second;
}

// Only `height` and `flight` have to be in the data. `figureBelow` stays empty if the key is
// missing, which differs from a figure at distance 0.
DroneDefinition readDrone(const Record& record) {
    const DroneDefinition drone{
        .height = record.get<float>("height"),
        .figureBelow = record.maybe<float>("figure"),
        .lifted = record.get("lifted", 0.F),
        .start = record.get("start", 0.F),
        .aim = record.get("aim", 0.F),
        .radius = record.get("radius", 0.F),
        .rise = record.get("rise", 0),
        .flight = record.get<int>("flight"),
        .descent = record.get("descent", 0),
        .time = record.get("time", 0),
        .type = record.get("type", 0),
        .team = record.get("team", 0),
    };
    record.expectNoMoreKeys();
    return drone;
}

}  // namespace

EffectDefinitions::EffectDefinitions(const std::string& dataFolder) {
    const std::string folder = dataFolder + "/effects/";
    readProjectiles(Record::load(folder + "projectiles.json"));
    readCasts(Record::load(folder + "casts.json"));
    for (const auto& [name, record] : Record::load(folder + "drones.json").members()) {
        drones_[name] = readDrone(record);
    }
    // Both files fill the same map. If a name is in both, the hero skill replaces the earlier
    // entry, as its file is read last.
    for (const std::string& path : {folder + "spells.json", dataFolder + "/heroes/skills.json"}) {
        const Record file = Record::load(path);
        for (const auto& [name, record] : file["spells"].members()) {
            // The key "getData" is left out, because only the hero room uses it.
            spells_[name] = record.without("getData");
        }
        file.expectNoMoreKeys();
    }
}

void EffectDefinitions::readProjectiles(const Record& file) {
    const Record common = file["common"];
    // The fallback is built from the common values alone. They must therefore contain the keys for
    // which `ProjectileKind::read` has no default: `hitTolerance` and `life`.
    invisibleKind_ = ProjectileKind::read({}, common);
    for (const auto& [kind, record] : numberedMembers(file["kinds"], 0))
        projectiles_[kind] = ProjectileKind::read(record, common);
    file.expectNoMoreKeys();
}

void EffectDefinitions::readCasts(const Record& file) {
    for (const auto& [name, record] : file["casts"].members()) {
        casts_[name] = CastDefinition::read(record);
    }
    // The list only marks effects that are already in the map, so it must be read after the loop
    // above. A name without a definition is an error in the data.
    for (const Record& name : file["stunCasts"].items()) {
        const auto found = casts_.find(name.as<std::string>());
        if (found == casts_.end()) name.fail("there is no such status effect");
        found->second.isStun = true;
    }
    file.expectNoMoreKeys();
}

const ProjectileKind& EffectDefinitions::projectile(int kind) const {
    const auto found = projectiles_.find(kind);
    // `invisibleKind_` is a member, so the returned reference stays valid like one into the map.
    return found == projectiles_.end() ? invisibleKind_ : found->second;
}

const CastDefinition& EffectDefinitions::cast(std::string_view name) const {
    return lookUp(casts_, name, "status effect");
}

const DroneDefinition& EffectDefinitions::drone(std::string_view name) const {
    return lookUp(drones_, name, "drone");
}

// Values in `entry` win over the defaults. An entry with level 3 and its own damage keeps that
// damage and gets the other numbers for level 3. Without a level, those for level 1 are used.
Record EffectDefinitions::withDefaults(const Record& entry) const {
    const auto found = spells_.find(entry.get<std::string>("name"));
    if (found == spells_.end()) return entry;
    const int level = entry.get("level", 1);
    const Record defaults = found->second.atLevel(level, Record::Beyond::Nearest);
    return entry.withDefaults(defaults);
}

}  // namespace ravel
