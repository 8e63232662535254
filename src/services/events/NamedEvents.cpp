/*
 * Lists the events that quests may count, and turns the data of events into named facts.
 * `eventByName` pairs each listed event with sample facts that show the names and types of its
 * values, while the `factsOf` functions fill the same names from real data. A change to a name
 * must therefore be made wherever it is repeated.
 */
#include "services/events/NamedEvents.h"

#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/events/QuestEvents.h"
#include "services/events/ResultEvents.h"

namespace ravel {

std::optional<NamedEvent> eventByName(std::string_view name) {
    // The zeros and empty strings are samples. Where the data is a struct with a reference, such
    // as `HeroNews`, no empty one can be built, so its facts are written out by hand and must
    // match its `factsOf`. Events that carry a bare string use BARE_NAME.
    const NamedEvent events[] = {
        {START_GAME.name, factsOf(GameStart{})},
        {START_WAVE.name, factsOf(WaveStart{})},
        {MONSTER_DIE.name, {{"type", 0}, {"unitType", ""}, {"team", 0}}},
        {HERO_DIE.name, {{"hero", ""}}},
        {CAST_ADDED.name, {{"type", 0}, {"unitType", ""}, {"team", 0}, {"name", ""}}},
        {KILL_GUN.name, factsOf(GunKill{})},
        {KILL_GUN_4.name},
        {MAGIC_ICON_USE.name, factsOf(MagicUse{})},
        {TOWER_GRADE_UNIT.name, {{"type", 0}}},
        {TIME_PASS.name, factsOf(TimePassed{})},
        {WIN_MAP_LEVEL.name, factsOf(MapLevelWin{})},
        {WIN_AVANPOST.name, factsOf(AvanpostWin{})},
        {WIN_TOURNAMENT.name, factsOf(TournamentEnd{})},
        {MAP_LEVEL_ADDED.name, {{BARE_NAME, ""}}},
        {NO_MORE_LEVELS.name},
        {CARD_ADDED.name, {{"name", ""}, {"level", 0}}},
        {BUY_HERO.name, {{BARE_NAME, ""}}},
        {INVITE_FRIEND.name},
    };
    for (const NamedEvent& event : events) {
        // Returns a copy, because the array ends with this call.
        if (event.name == name) return event;
    }
    return std::nullopt;
}

Facts factsOf(const GameStart& data) {
    return {{"level", data.level}, {"mapLevel", data.mapLevel}};
}

Facts factsOf(const WaveStart& data) {
    return {{"wave", data.wave}, {"waveCount", data.waveCount}, {"level", data.level}};
}

Facts factsOf(const HeroNews& data) { return {{"hero", data.hero}}; }

// The category is given as text, so that it can be compared with names in quest data. NONE gives
// an empty string.
Facts factsOf(const GunKill& data) {
    return {{"unitType", std::string(nameOf(data.unitType))}, {"type", data.type}};
}

Facts factsOf(const MagicUse& data) { return {{"name", data.name}}; }

Facts factsOf(const TowerOffer& data) { return {{"type", data.type}}; }

Facts factsOf(const TimePassed& data) {
    return {{"map", data.map}, {"level", data.level}, {"time", data.time}};
}

Facts factsOf(const MapLevelWin& data) {
    return {{"level", data.level}, {"mod", data.mod}, {"progress", data.progress}};
}

Facts factsOf(const AvanpostWin& data) { return {{"day", data.day}}; }

Facts factsOf(const TournamentEnd& data) {
    return {{"league", data.league}, {"position", data.position}};
}

}  // namespace ravel
