/*
 * Reads the definition of one status effect from its record. Numbers that are missing become 0,
 * and looks that are missing stay empty. `isStun` isn't set here, but by `EffectDefinitions`,
 * which has a separate list of the stunning effects.
 */
#include "model/effects/CastDefinition.h"

#include "model/units/Roster.h"

namespace ravel {
namespace {

std::optional<CastLook> readLook(const Record& cast, std::string_view key) {
    const std::optional<Record> record = cast.find(key);
    if (!record) return std::nullopt;
    CastLook look{
        .effect = record->get<std::string>("effect"),
        .at = static_cast<CastLook::At>(record->choice("at", {"feet", "heart", "head"})),
        .height = record->get("height", 0.F),
        .scale = record->get("scale", 1.F),
        .isBehind = record->get("isBehind", false),
    };
    record->expectNoMoreKeys();
    return look;
}

void readTeam(CastDefinition& cast, const Record& team) {
    // A single side 2 becomes [2, 2], so the first and last team are the same. The parentheses
    // matter: with braces, the vector would contain the number 2 and the side instead of the side
    // twice.
    const auto teams = team.isList() ? team.as<std::vector<int>>() : std::vector(2, team.as<int>());
    if (teams.size() != 2) team.fail("a side or [first, last] is expected");
    cast.team = teams.front();
    cast.lastTeam = teams.back();
}

}  // namespace

CastDefinition CastDefinition::read(const Record& record) {
    CastDefinition cast;
    cast.loop = readLook(record, "loop");
    // With `flash`, the keys `start` and `end` are never read, so a record that has them as well
    // is rejected by the check for leftover keys.
    const bool isFlash = record.find("flash").has_value();
    cast.start = readLook(record, isFlash ? "flash" : "start");
    cast.end = readLook(record, isFlash ? "flash" : "end");
    cast.sound = record.get<std::string>("sound", {});

    cast.time = record.get("time", 0);
    cast.every = record.get("every", 0);
    cast.delay = record.get("delay", 0);
    cast.damage = record.get("damage", 0.0);
    cast.armor = record.get("armor", 0.0);
    cast.magicArmor = record.get("magicArmor", 0.0);
    cast.speed = record.get("speed", 0.0);
    cast.proc = record.get("proc", 0.0);
    cast.count = record.get("count", 0.0);
    cast.damageType = readDamageType(record);
    cast.distance = record.get("distance", 0.F);
    cast.type = record.get("type", 0);
    if (const auto team = record.find("team")) readTeam(cast, *team);
    cast.statesArray = record.get<std::string>("statesArray", {});
    record.expectNoMoreKeys();
    return cast;
}

}  // namespace ravel
