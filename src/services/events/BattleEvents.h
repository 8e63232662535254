// The events of a battle, from its start to its result.
#pragma once

#include "services/constants/DamageType.h"
#include "services/constants/UnitType.h"
#include "services/events/Observer.h"

namespace ravel {

class GameEngine;
class GameUnit;
class MagicIcon;
class Tower;
struct CastData;
struct TowerCard;

struct GameStart {
    std::string level;
    std::string mapLevel;
};
struct WaveStart {
    int wave;
    int waveCount;
    std::string level;
};
struct DamageDealt {
    int count;
    DamageType damageType;
};
struct HeroNews {
    GameUnit& man;
    std::string hero;
};
struct CastAdded {
    GameUnit& man;
    std::string_view name;
    const CastData& data;
};
struct SpellCast {
    GameUnit& man;
    std::string_view spell;
};
struct GunKill {
    UnitType unitType;
    int type;
};
struct MagicUse {
    std::string name;
};
struct TowerOffer {
    Tower& tower;
    const TowerCard& card;
    int type;  ///< of the unit that is offered or was bought
};
struct TimePassed {
    std::string map;
    std::string level;
    int time;  ///< seconds
};
struct GameEnd {
    GameEngine& battle;  ///< code that may still change the outcome calls its `holdOutcome()`
    bool isGoodEnd;
};

inline constexpr Event<GameStart> START_GAME{"START_GAME"};
inline constexpr Event<WaveStart> START_WAVE{"START_WAVE"};
/// Sent when the last enemy of a wave has appeared. The data is the number of the next wave.
inline constexpr Event<int> WAVE_ENDED{"WAVE_ENDED"};
/// Sent at the end of every tick of a battle.
inline constexpr Event<> ENTER_FRAME{"ENTER_FRAME"};
inline constexpr Event<GameUnit&> ENEMY_CREATED{"ENEMY_CREATED"};
inline constexpr Event<GameUnit&> ENEMY_PASS{"ENEMY_PASS"};
inline constexpr Event<> ENEMYS_HERE{"ENEMYS_HERE"};
inline constexpr Event<> ENEMYS_NOT_HERE{"ENEMYS_NOT_HERE"};
inline constexpr Event<DamageDealt> EVENT_DAMAGE{"EVENT_DAMAGE"};
/// Sent when a unit of either side dies, before it is marked as dead.
inline constexpr Event<GameUnit&> MONSTER_DIE{"MONSTER_DIE"};
inline constexpr Event<HeroNews> HERO_DIE{"HERO_DIE"};
inline constexpr Event<HeroNews> HERO_RISE{"HERO_RISE"};
inline constexpr Event<CastAdded> CAST_ADDED{"CAST_ADDED"};
inline constexpr Event<SpellCast> CAST_SPELL{"CAST_SPELL"};
/// Sent for each enemy that the first hero's shotgun kills.
inline constexpr Event<GunKill> KILL_GUN{"KILL_GUN"};
/// Sent when one shot of the first hero's shotgun has killed four or more enemies.
inline constexpr Event<> KILL_GUN_4{"KILL_GUN_4"};
inline constexpr Event<GameUnit&> HEAD_OFF{"HEAD_OFF"};
inline constexpr Event<MagicIcon&> MAGIC_ICON_CLICK{"MAGIC_ICON_CLICK"};
inline constexpr Event<MagicUse> MAGIC_ICON_USE{"MAGIC_ICON_USE"};
inline constexpr Event<Tower&> TOWER_SHOW_MENU{"TOWER_SHOW_MENU"};
inline constexpr Event<Tower&> TOWER_HIDE_MENU{"TOWER_HIDE_MENU"};
inline constexpr Event<Tower&> TOWER_SELL{"TOWER_SELL"};
inline constexpr Event<TowerOffer> TOWER_SHOW_HELP{"TOWER_SHOW_HELP"};
inline constexpr Event<TowerOffer> TOWER_GRADE_UNIT{"TOWER_GRADE_UNIT"};
inline constexpr Event<TimePassed> TIME_PASS{"TIME_PASS"};
inline constexpr Event<> START_STORY_ENDED{"START_STORY_ENDED"};
inline constexpr Event<> STORY_SHOWED{"STORY_SHOWED"};
/// Sent when the giant has smashed the king's throne.
inline constexpr Event<> REMOVE_TRON{"REMOVE_TRON"};
inline constexpr Event<GameEnd> GAME_ENDED{"GAME_ENDED"};
inline constexpr Event<> WIN_EVENT{"WIN_EVENT"};
inline constexpr Event<> LOSE_EVENT{"LOSE_EVENT"};
inline constexpr Event<> REMOVE_GAME{"REMOVE_GAME"};

// These functions return the values that quests can compare.
Facts factsOf(const GameStart& data);
Facts factsOf(const WaveStart& data);
Facts factsOf(const HeroNews& data);
Facts factsOf(const GunKill& data);
Facts factsOf(const MagicUse& data);
Facts factsOf(const TowerOffer& data);
Facts factsOf(const TimePassed& data);
// These two are defined in battle/, where the types are known. `eventByName` can't call them, so it
// repeats the names of their values.
Facts factsOf(const GameUnit& unit);
Facts factsOf(const CastAdded& data);

}  // namespace ravel
