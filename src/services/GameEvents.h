// Everything that goes over the event bus, with its data. Lower folders hear the events of upper
// ones, so the types of those are only named here. A window's private events live with it.
#pragma once

#include "services/GameConstants.h"
#include "services/Observer.h"

namespace ravel {

class GameEngine;
class GameUnit;
class MagicIcon;
class Tower;
struct Card;
struct CastData;
struct TowerCard;

// ---- battle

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
    GameEngine& battle;  ///< whoever has something to show first takes its `holdEnd()`
    bool isGoodEnd;
};

inline constexpr Event<GameStart> START_GAME{"START_GAME"};
inline constexpr Event<WaveStart> START_WAVE{"START_WAVE"};
/// A wave has spawned its last enemy; with the number of the next one.
inline constexpr Event<int> WAVE_ENDED{"WAVE_ENDED"};
/// The last thing in every tick of a battle.
inline constexpr Event<> ENTER_FRAME{"ENTER_FRAME"};
inline constexpr Event<GameUnit&> ENEMY_CREATED{"ENEMY_CREATED"};
inline constexpr Event<GameUnit&> ENEMY_PASS{"ENEMY_PASS"};
inline constexpr Event<> ENEMYS_HERE{"ENEMYS_HERE"};
inline constexpr Event<> ENEMYS_NOT_HERE{"ENEMYS_NOT_HERE"};
inline constexpr Event<DamageDealt> EVENT_DAMAGE{"EVENT_DAMAGE"};
/// A unit of any side is dying; it is not marked as dead yet.
inline constexpr Event<GameUnit&> MONSTER_DIE{"MONSTER_DIE"};
inline constexpr Event<HeroNews> HERO_DIE{"HERO_DIE"};
inline constexpr Event<HeroNews> HERO_RISE{"HERO_RISE"};
inline constexpr Event<CastAdded> CAST_ADDED{"CAST_ADDED"};
inline constexpr Event<SpellCast> CAST_SPELL{"CAST_SPELL"};
inline constexpr Event<GunKill> KILL_GUN{"KILL_GUN"};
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
inline constexpr Event<> REMOVE_TRON{"REMOVE_TRON"};
inline constexpr Event<GameEnd> GAME_ENDED{"GAME_ENDED"};
inline constexpr Event<> WIN_EVENT{"WIN_EVENT"};
inline constexpr Event<> LOSE_EVENT{"LOSE_EVENT"};
inline constexpr Event<> REMOVE_GAME{"REMOVE_GAME"};

// ---- results

struct MapLevelWin {
    std::string level;  ///< the node
    int mod;
    int progress;
};
struct AvanpostWin {
    int day;
};
struct PudgeWin {
    int progress;
};
struct TournamentEnd {
    int league;
    int position;
};

inline constexpr Event<MapLevelWin> WIN_MAP_LEVEL{"WIN_MAP_LEVEL"};
inline constexpr Event<AvanpostWin> WIN_AVANPOST{"WIN_AVANPOST"};
inline constexpr Event<PudgeWin> WIN_PUDGE{"WIN_PUDGE"};
inline constexpr Event<TournamentEnd> WIN_TOURNAMENT{"WIN_TOURNAMENT"};
inline constexpr Event<TournamentEnd> END_TOURNAMENT{"END_TOURNAMENT"};

// ---- screens, map and curtain

/// What SHOW_MENU asks for.
struct ScreenId {
    std::string_view name;
    friend constexpr bool operator==(ScreenId, ScreenId) = default;
};
inline constexpr ScreenId MENU_GAME{"MENU_GAME"};
inline constexpr ScreenId MENU_MAP{"MENU_MAP"};
inline constexpr ScreenId MENU_GAME_COMIX{"MENU_GAME_COMIX"};
inline constexpr ScreenId MENU_MAP_COMIX{"MENU_MAP_COMIX"};
inline constexpr ScreenId MENU_COMIX_GAME{"MENU_COMIX_GAME"};
inline constexpr ScreenId MENU_COMIX_MAP{"MENU_COMIX_MAP"};
inline constexpr ScreenId MENU_CARDS{"MENU_CARDS"};
inline constexpr ScreenId MENU_CARD_GAME{"MENU_CARD_GAME"};
inline constexpr ScreenId MENU_CARD_GAME_SELECT{"MENU_CARD_GAME_SELECT"};
inline constexpr ScreenId MENU_START{"MENU_START"};

/// An alert, a side button or an offer on the map.
struct MapNotice {
    std::string name;
    Callback back{};  ///< opens what it is about
    std::string image{};
    std::string text{};
    std::optional<std::int64_t> time{};  ///< when it ends
    // Of an offer: what is in it.
    std::string hero{};
    std::vector<std::string> cards{};
};

inline constexpr Event<ScreenId> SHOW_MENU{"SHOW_MENU"};
inline constexpr Event<> MAP_SHOWED_FIRST{"MAP_SHOWED_FIRST"};
inline constexpr Event<> MAP_SHOWED{"MAP_SHOWED"};
inline constexpr Event<std::string> MAP_LEVEL_ADDED{"MAP_LEVEL_ADDED"};
inline constexpr Event<> MAP_ANIMATIONS_ENDED{"MAP_ANIMATIONS_ENDED"};
inline constexpr Event<> NO_MORE_LEVELS{"NO_MORE_LEVELS"};
inline constexpr Event<> ADD_STAR{"ADD_STAR"};
inline constexpr Event<MapNotice> ADD_MAP_ALLERT{"ADD_MAP_ALLERT"};
inline constexpr Event<std::string> REMOVE_MAP_ALLERT{"REMOVE_MAP_ALLERT"};
inline constexpr Event<MapNotice> ADD_MAP_BUTTON{"ADD_MAP_BUTTON"};
inline constexpr Event<MapNotice> ADD_MAP_OFFER{"ADD_MAP_OFFER"};
inline constexpr Event<std::string> REMOVE_MAP_OFFER{"REMOVE_MAP_OFFER"};
inline constexpr Event<> HERO_ITEMS_MENU{"HERO_ITEMS_MENU"};
inline constexpr Event<> CLOSE_HERO_ITEMS{"CLOSE_HERO_ITEMS"};
inline constexpr Event<> UNITS_GRADE_MENU{"UNITS_GRADE_MENU"};
inline constexpr Event<> CLOSE_UNIT_ITEMS{"CLOSE_UNIT_ITEMS"};
inline constexpr Event<> OPEN_KAZANOVA{"OPEN_KAZANOVA"};
inline constexpr Event<> CLOSE_KAZANOVA{"CLOSE_KAZANOVA"};
inline constexpr Event<> HIDE_MENU_TOWER_MENU{"HIDE_MENU_TOWER_MENU"};
inline constexpr Event<> UPDATE_TOWER_MENU{"UPDATE_TOWER_MENU"};
/// The back key was released.
inline constexpr Event<> CLOSE_APP_TOUCH{"CLOSE_APP_TOUCH"};
inline constexpr Event<double> UPLOAD_PROGRESS{"UPLOAD_PROGRESS"};
inline constexpr Event<int> UPDATE_LOADING_TEXT{"UPDATE_LOADING_TEXT"};
inline constexpr Event<> INTERNET_FAIL{"INTERNET_FAIL"};
inline constexpr Event<> INTERNET_OK{"INTERNET_OK"};
inline constexpr Event<> LOADING_COMPLETE{"LOADING_COMPLETE"};

// ---- currencies and cards

struct HeroCardPlaced {
    std::string slot;
    const Card& card;
    std::string hero;
};
struct UnitCardPlaced {
    std::string slot;
    const Card& card;
    UnitType unitType;
};

/// A negative amount spends. GameData hears these two first, so other listeners see the new total.
inline constexpr Event<int> ADD_GEM{"ADD_GEM"};
inline constexpr Event<int> ADD_ENERGY{"ADD_ENERGY"};
inline constexpr Event<int> ADD_COIN{"ADD_COIN"};
inline constexpr Event<int> ADD_GOLD{"ADD_GOLD"};
inline constexpr Event<const Card&> CARD_ADDED{"CARD_ADDED"};
inline constexpr Event<> ADD_NEW_CARD{"ADD_NEW_CARD"};
inline constexpr Event<const Card&> TAKE_CARD{"TAKE_CARD"};
inline constexpr Event<const Card&> DROP_CARD_BACK{"DROP_CARD_BACK"};
inline constexpr Event<const Card&> ADD_FORGE_CARD{"ADD_FORGE_CARD"};
inline constexpr Event<std::string> ADD_HERO{"ADD_HERO"};
inline constexpr Event<HeroCardPlaced> ADD_HERO_CARD{"ADD_HERO_CARD"};
inline constexpr Event<const Card&> ADD_TOWER_CARD{"ADD_TOWER_CARD"};
inline constexpr Event<UnitCardPlaced> ADD_UNIT_CARD{"ADD_UNIT_CARD"};
inline constexpr Event<std::string> BUY_HERO{"BUY_HERO"};
inline constexpr Event<> BUY_CARDS{"BUY_CARDS"};
inline constexpr Event<int> BUY_GEMS{"BUY_GEMS"};
inline constexpr Event<> VIP_PASS_BUY_EVENT{"VIP_PASS_BUY_EVENT"};
inline constexpr Event<std::string> SALE_ENDED{"SALE_ENDED"};

// ---- quests, ads and small games

struct TaskSlot {
    std::string name;
    int level;
};

inline constexpr Event<std::string> TASK_DONE{"TASK_DONE"};
inline constexpr Event<TaskSlot> TASK_GET{"TASK_GET"};
inline constexpr Event<TaskSlot> TASK_RESET{"TASK_RESET"};
inline constexpr Event<TaskSlot> TASK_TIME_OUT{"TASK_TIME_OUT"};
inline constexpr Event<> INVITE_FRIEND{"INVITE_FRIEND"};
inline constexpr Event<> ADS_LOADED{"ADS_LOADED"};
inline constexpr Event<> ADS_STARTED{"ADS_STARTED"};
inline constexpr Event<> OFFERWALL_LOAD{"OFFERWALL_LOAD"};
inline constexpr Event<> OFFERWALL_CLOSE{"OFFERWALL_CLOSE"};
inline constexpr Event<int> ADD_OFFERWALL_COINS{"ADD_OFFERWALL_COINS"};
inline constexpr Event<> CG_TURN_END{"CG_TURN_END"};

// ---- what quests can filter by

/// None for a misspelt name, and for an event that nobody has opened to data yet.
std::optional<NamedEvent> eventByName(std::string_view name);

Facts factsOf(const GameStart& data);
Facts factsOf(const WaveStart& data);
Facts factsOf(const HeroNews& data);
Facts factsOf(const GunKill& data);
Facts factsOf(const MagicUse& data);
Facts factsOf(const TowerOffer& data);
Facts factsOf(const TimePassed& data);
Facts factsOf(const MapLevelWin& data);
Facts factsOf(const AvanpostWin& data);
Facts factsOf(const TournamentEnd& data);
// These are told by the folders that know the types; `eventByName` repeats their names.
Facts factsOf(const Card& card);
Facts factsOf(const GameUnit& unit);
Facts factsOf(const CastAdded& data);

}  // namespace ravel
