/*
 * Ties each kind of place to its classes and functions through one table. The templates turn a
 * class or a settling function into the signature that `NodeScreens` expects, so that a row of the
 * table needs only names. `screensOf` looks up a row, and `settleResult` uses it to choose what
 * happens after a battle. Kinds differ in what they fill in: some have only an object on the map,
 * and `towerLevel` has only a win.
 */
#include "screens/map/NodeKinds.h"

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/Outposts.h"
#include "model/map/TimeEvents.h"
#include "screens/cards/AdsSlot.h"
#include "screens/cards/BuyCardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/map/MineMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/map/TowerRoom.h"
#include "screens/map/nodes/AdsChestNode.h"
#include "screens/map/nodes/AdsSlotNode.h"
#include "screens/map/nodes/ArenaNode.h"
#include "screens/map/nodes/CardsShopNode.h"
#include "screens/map/nodes/EventNode.h"
#include "screens/map/nodes/ForgeNode.h"
#include "screens/map/nodes/IslandNode.h"
#include "screens/map/nodes/KazanovaNode.h"
#include "screens/map/nodes/LevelNode.h"
#include "screens/map/nodes/Locks.h"
#include "screens/map/nodes/MineNode.h"
#include "screens/map/nodes/OutfitterNode.h"
#include "screens/map/nodes/OutpostNode.h"
#include "screens/map/nodes/PortalNode.h"
#include "screens/map/nodes/QuestsNode.h"
#include "screens/map/nodes/Sight.h"
#include "screens/map/nodes/TournamentNode.h"
#include "screens/map/nodes/TowerNode.h"
#include "screens/online/TournamentMenu.h"
#include "screens/results/BattleMenus.h"
#include "screens/results/SideWinMenu.h"
#include "screens/results/SurvivalMenu.h"
#include "screens/results/WinMenuTower.h"
#include "screens/results/WinTournamentMenu.h"
#include "screens/sidebattles/StartAvanpostMenu.h"
#include "screens/sidebattles/StartEventMenu.h"
#include "screens/sidebattles/StartPudgeMenu.h"
#include "screens/sidebattles/StartSurvivalMenu.h"

namespace ravel {
namespace {

// Makes a start dialog from a window class whose constructor takes the game and the place. The
// explicit return type turns the pointer to the class into one to `Window`.
template <class Dialog>
constexpr auto DIALOG = [](Game& game, const NodeData& place) -> Ref<Window> {
    return game.stage.add<Dialog>(game, place);
};

// Fits `settleSideWin` to the signature of a result. The battle's result is dropped, because this
// is used only as `win`. `settle` stores what this kind of place brings; `pick` stays null except
// for time events, which pass `pickEventPrize`.
template <auto settle, SidePick pick = nullptr>
constexpr auto SIDE_WIN = [](Game& game, GameEngine& battle, const BattleResult&) {
    return settleSideWin(game, battle, settle, pick);
};

template <class Kind>
constexpr auto NODE = [](MapMenu& map, const NodeData& place, Standing standing) -> Ref<MapNode> {
    return std::make_shared<Kind>(map, place, standing);
};

// Makes places that are drawn from a single picture and need no class of their own. The picture's
// name is moved into the function, which therefore doesn't depend on the caller's string.
NodeScreens::Maker sight(std::string picture) {
    return [picture = std::move(picture)](MapMenu& map, const NodeData& place, Standing standing) {
        return std::make_shared<Sight>(map, place, standing, picture);
    };
}

}  // namespace

const NodeScreens& screensOf(NodeKind kind) {
    using enum NodeKind;
    // Built at the first call and kept until the program ends, so the references that `screensOf`
    // returns stay valid. A field that a row leaves out is an empty function, which has to be
    // tested before it is called. Arenas and tournaments name one function for both results, so
    // that function has to look at the result itself if the two differ.
    static const std::map<NodeKind, NodeScreens> KINDS{
        {level,
         {.node = NODE<LevelNode>,
          .startDialog = DIALOG<StartLevelMenu>,
          .win = settleLevelWin,
          .lose = settleDefeat}},
        {avanpost,
         {.node = NODE<OutpostNode>,
          .startDialog = DIALOG<StartAvanpostMenu>,
          .win = SIDE_WIN<winOutpost>}},
        {pudgeIslend,
         {.node = NODE<IslandNode>,
          .startDialog = DIALOG<StartPudgeMenu>,
          .win = SIDE_WIN<winIsland>}},
        {survivalLevel,
         {.node = NODE<ArenaNode>,
          .startDialog = DIALOG<StartSurvivalMenu>,
          .win = settleArena,
          .lose = settleArena}},
        {timeEvent,
         {.node = NODE<EventNode>,
          .startDialog = DIALOG<StartEventMenu>,
          .win = SIDE_WIN<winEvent, pickEventPrize>}},
        {tournament,
         {.node = NODE<TournamentNode>,
          .startDialog = DIALOG<TournamentMenu>,
          .win = settleTournament,
          .lose = settleTournament}},
        {bridge, {.node = NODE<PortalNode>}},
        {starBridge, {.node = NODE<StarLock>}},
        {cardBridge, {.node = NODE<CardLock>}},
        {heroBridge, {.node = NODE<HeroLock>}},
        {tower, {.node = NODE<TowerNode>, .startDialog = DIALOG<TowerRoom>}},
        {towerLevel, {.win = settleTowerWin}},
        {story, {.node = NODE<StoryNode>}},
        {mine, {.node = NODE<MineNode>, .startDialog = DIALOG<MineMenu>}},
        {adsChest, {.node = NODE<AdsChestNode>}},
        {forge, {.node = NODE<ForgeNode>}},
        {kazanova, {.node = NODE<KazanovaNode>}},
        {heroTasks, {.node = NODE<QuestsNode>}},
        {cardsShop, {.node = NODE<CardsShopNode>, .startDialog = DIALOG<BuyCardsMenu>}},
        {adsSlot,
         {.node = NODE<AdsSlotNode>,
          .startDialog = [](Game& game, const NodeData& place) -> Ref<Window> {
              // `AdsSlot` takes what the levels manager holds under the place's name, and not the
              // place itself, so `DIALOG` doesn't fit here.
              return game.stage.add<AdsSlot>(game, *game.levels.getLevelData(place.name));
          }}},
        {changer,
         {.node = sight("map/card-shop"),
          .startDialog = [](Game& game, const NodeData&) -> Ref<Window> {
              return game.stage.add<ChangeMenu>(game);
          }}},
        {heroItemsShop, {.node = NODE<HeroItemsNode>}},
        {unitItemsShop, {.node = NODE<UnitItemsNode>}},
    };
    // Static, because a reference to it is returned.
    static const NodeScreens NONE;
    const auto found = KINDS.find(kind);
    return found == KINDS.end() ? NONE : found->second;
}

Callback settleResult(Game& game, GameEngine& battle, const BattleResult& result) {
    // Returns a reference into the table, so no function is copied. The written return type is
    // needed for this: without it the lambda would return a copy.
    const auto resultOf = [&result](NodeKind kind) -> const NodeScreens::Result& {
        const NodeScreens& screens = screensOf(kind);
        return result.isWon ? screens.win : screens.lose;
    };
    const NodeData* place = game.levels.definitions.find(battle.setup.node);
    // Both the place and its function may be missing. A defeat at a time event finds the place but
    // an empty `lose`, so it goes to `settleDefeat` of the levels; a win there finds `winEvent`.
    // The row of `level` has both functions, so `settle` is never empty.
    const bool hasOwnResult = place && resultOf(place->type);
    const NodeScreens::Result& settle = resultOf(hasOwnResult ? place->type : NodeKind::level);
    return settle(game, battle, result);
}

}  // namespace ravel
