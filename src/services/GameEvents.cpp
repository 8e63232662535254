/*
 * Turns event data into facts with names, so that quests can filter events without knowing their
 * types. The keys are what a filter has to spell, so renaming one also concerns the data.
 */
#include "services/GameEvents.h"

namespace ravel {

Facts factsOf(const GameStart& data) {
    return {{"level", data.level}, {"mapLevel", data.mapLevel}};
}

Facts factsOf(const WaveStart& data) {
    return {{"wave", data.wave}, {"waveCount", data.waveCount}, {"level", data.level}};
}

// The unit itself stays out; only the hero's name can be filtered by.
Facts factsOf(const HeroNews& data) { return {{"hero", data.hero}}; }

Facts factsOf(const GunKill& data) {
    // The type goes out as its name in data, so NONE becomes an empty text.
    return {{"unitType", std::string(nameOf(data.unitType))}, {"type", data.type}};
}

Facts factsOf(const MagicUse& data) { return {{"name", data.name}}; }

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
