// Tasks of a player ("flows") in which he fights a battle and returns to the map, or buys something
// during a battle. The interrupter disturbs him at each touch.
#include "backstage/interrupter/Flow.h"
#include "backstage/journey/Player.h"
#include "battle/GameEngine.h"
#include "battle/hud/MagicManager.h"
#include "battle/units/GameUnit.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "screens/map/MapMenu.h"
#include "screens/online/TournamentMenu.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel::interrupter {
namespace {

/// If the map shows nothing new for this many seconds, it has shown everything that follows a win.
constexpr int SILENCE = 8;
/// In this level's battle nobody speaks. At most a hand shows how to cast a card.
constexpr const char* LEVEL_WITHOUT_TALK = "level4";

/// The key of a hint that only players with enough coins see. It says that a tower can be raised
/// several levels at once.
constexpr const char* SEVERAL_LEVELS = "h_new_icon";
/// Beginnings of the keys of texts that only some players see, because they depend on what the
/// player does.
const std::vector<std::string> OPTIONAL_TEXTS{
    SEVERAL_LEVELS,
    "helpSelect",          // the map's lessons lead some players on to the next deck
    "helpForgeTakeCard",   // some players leave the forge and take their card on the map
    "helpHeroRoom",        // some heroes have too few skill points for training
    "helpTapItemsShop",    // not shown to players who have opened the gear room by themselves
    "helpL1CallPrincess",  // not shown to players who quit while the princess arrives
};
/// Further texts that only some players see, in battles after the first one.
const std::vector<std::string> LATER_OPTIONAL_TEXTS{
    "level2KnightTalk",                   // only if the field is quiet between two waves
    "helpL1LatsFight", "helpRiverBuild",  // the player's coins decide which is shown
    "helpUnits",  // only players who have won gear for their fighters see it
    // Not shown to players who open the ladder before the map has glided there.
    "kazanovaOpenHelp"};

Player playerOf(Walk& walk) { return {walk, Character::find("fair")}; }

void win(Player player, const std::string& place) {
    player.win(place);
    player.stay(SILENCE);
}

/// The whole battle at `place`, fought by an automatic player, with all lessons. `before` is the
/// level that he has won before; it is empty for the first battle.
Flow fight(const std::string& place, const std::string& before) {
    Flow flow{.name = "fight-" + place,
              .play = [place](Walk& walk) { win(playerOf(walk), place); },
              .isJourney = true,
              .optionalTexts = OPTIONAL_TEXTS};
    if (before.empty()) {
        // The map's lessons lead some players on to the second battle, which shows these texts.
        flow.optionalTexts.emplace_back("helpRiver");
        return flow;
    }
    std::ranges::copy(LATER_OPTIONAL_TEXTS, std::back_inserter(flow.optionalTexts));
    flow.beforehand = [before](Walk& walk) { playerOf(walk).travel(before); };
    return flow;
}

/// A battle that is won soon after its first wave. `wins` are levels that the player has won in
/// addition to those in `save`. If so quick a win may cut a scene short, `scene` is the beginning
/// of the keys of its texts.
Flow quickWin(const std::string& place, const std::string& save, std::vector<std::string> wins,
              const std::string& scene = {}) {
    std::vector<std::string> optionalTexts{SEVERAL_LEVELS};
    if (!scene.empty()) optionalTexts.push_back(scene);
    return {.name = "boss-" + place,
            .save = save,
            .beforehand =
                [wins = std::move(wins)](Walk& walk) {
                    for (const std::string& level : wins)
                        winLevel(walk.game(), planLevel(walk.game(), level), 3);
                },
            .play =
                [place](Walk& walk) {
                    walk.winsAllBattles = true;
                    win({walk, Character::find("careless")}, place);
                },
            .isJourney = true,
            .optionalTexts = std::move(optionalTexts)};
}

void waitForScreen(Walk& walk, const std::string& what, const std::function<bool()>& isThere) {
    const MenuManager& menus = walk.app().menus;
    walk.waitFor(what, [&] { return !menus.isSwitching() && isThere(); }, ms(30'000));
}

GameEngine& enterBattle(Walk& walk, const std::string& place) {
    // Marks a scene as seen that appears only if the captain happens to shoot several enemies at
    // once. So all runs show the same texts.
    walk.game().data.markSeen("HELP_THUG_LIFE");
    walk.lookAt(place);
    walk.tap(place);
    walk.tap("startE");
    walk.tap("start");
    const auto isThere = [&] { return walk.app().battle() != nullptr; };
    waitForScreen(walk, "the battle", isThere);
    walk.tap("timeContriller/Play");
    return *walk.app().battle();
}

/// A side battle: the player chooses his deck, wins, opens the chests and returns to the map.
Flow besideRoad(const std::string& place) {
    return {.name = "beside-" + place,
            .save = "level6",
            .beforehand = [place](Walk& walk) { walk.game().levels.addLevel(place); },
            .play =
                [place](Walk& walk) {
                    walk.winsAllBattles = true;
                    enterBattle(walk, place);
                    playerOf(walk).playUntil([&] {
                        return dynamic_cast<MapMenu*>(walk.app().menus.screen()) != nullptr;
                    });
                }};
}

void addGems(Walk& walk) { walk.game().observer.dispatchEvent(ADD_GEM, 3000); }

void raiseHero(Walk& walk) {
    GameEngine& battle = enterBattle(walk, LEVEL_WITHOUT_TALK);
    const auto hero = std::ranges::find_if(battle.manArray(), &GameUnit::isHero);
    walk.expect(hero != battle.manArray().end(), "a hero fights");
    (*hero)->death();
    walk.wait(ms(1500));
    walk.expect(!battle.isPause(), "the battle goes on");
    walk.tap("icon Hero1");
}

void refillMagic(Walk& walk) {
    GameEngine& battle = enterBattle(walk, LEVEL_WITHOUT_TALK);
    walk.expect(!battle.magic().icons().empty(), "the player has a magic card");
    MagicIcon& icon = *battle.magic().icons().front();
    for (int casts = 0; icon.count() > 0; ++casts) {
        walk.expect(casts < 50, "the magic card can be used up");
        walk.wait(ticks(40));
        icon.cast(battle.way.getWay(1).point(40));
    }
    walk.waitFor("the magic card is ready", [&] { return !icon.isReloading(); }, ms(60'000));
    walk.tap(icon.model->name);
    walk.tap("pay");
}

enum class Energy { Enough, None };

void restart(Walk& walk, Energy energy) {
    enterBattle(walk, LEVEL_WITHOUT_TALK);
    walk.wait(ms(3000));
    if (energy == Energy::None) {
        walk.game().observer.dispatchEvent(ADD_ENERGY, -walk.game().data.energy());
        walk.acceptChanges();  // not compared, since the amount varies
    }
    for (const char* button : {"timeContriller/Pause", "b_restart", "yes"}) walk.tap(button);
    if (energy == Energy::None) walk.tap("pay");
    walk.wait(ms(3000));
    walk.tap("timeContriller/Play");
}

void restartAfterDefeat(Walk& walk) {
    enterBattle(walk, LEVEL_WITHOUT_TALK).decide(false);
    for (const char* button : {"restartBig", "yes", "timeContriller/Play"}) walk.tap(button);
}

/// Opens the tournament's window directly, instead of from the map. In a tournament, restarting the
/// battle costs gems.
void playTournament(Walk& walk) {
    Game& game = walk.game();
    game.stage.add<TournamentMenu>(game, game.levels.getLevelDataFile("tournament1"));
    walk.tap("start");
    const MenuManager& menus = walk.app().menus;
    waitForScreen(walk, "the deck", [&] { return !dynamic_cast<MapMenu*>(menus.screen()); });
    walk.tap("start");
    waitForScreen(walk, "the battle", [&] { return walk.app().battle() != nullptr; });
    for (const char* button : {"timeContriller/Play", "timeContriller/Pause", "b_restart", "yes"})
        walk.tap(button);
    walk.wait(ms(3000));
    walk.tap("timeContriller/Play");
    walk.battle().decide(false);
    walk.waitFor("tournament score", ms(30'000));
    walk.tap("start");
    waitForScreen(walk, "the map",
                  [&] { return dynamic_cast<MapMenu*>(menus.screen()) != nullptr; });
}

const Flows BATTLES([] {
    std::vector<Flow> flows;
    std::string before;
    for (int number = 1; number <= 10; ++number) {
        const std::string place = "level" + std::to_string(number);
        flows.push_back(fight(place, before));
        before = place;
    }
    std::ranges::move(
        std::vector<Flow>{
            quickWin("level10", "level6", {"level7", "level8", "level9"}),
            quickWin("mazeBoss", "levelO1", {"levelO2", "levelO3"}, "mazeBoss_story"),
            quickWin("island6", "island3", {"island4", "island5"}),
            quickWin("magicForest7", "magicForest4", {"magicForest5", "magicForest6"},
                     "magic_forest_7_1"),
            quickWin("spiderBoss", "spider4", {"spider5", "spider6"}),
            quickWin("darkIslandBoss", "darkIsland4", {"darkIsland5", "darkIsland6"}),
            besideRoad("avanpost1"),
            besideRoad("pudgeIslend1"),
            besideRoad("timeEvent1"),
            besideRoad("survivalLevel1"),
            {"raise-hero", "level6", addGems, raiseHero},
            {"refill-magic", "level6", addGems, refillMagic},
            {"restart", "level6", {}, [](Walk& walk) { restart(walk, Energy::Enough); }},
            {"restart-tired", "level6", addGems, [](Walk& walk) { restart(walk, Energy::None); }},
            {"restart-defeat", "level6", {}, restartAfterDefeat},
            {.name = "tournament",
             .save = "darkIslandBoss",
             .beforehand =
                 [](Walk& walk) {
                     addGems(walk);
                     walk.game().levels.addLevel("tournament1");
                     for (const char* lesson : {"HELP_START_T1", "HELP_START_T2"})
                         walk.game().data.markSeen(lesson);
                 },
             .play = playTournament,
             .isOnline = true},
        },
        std::back_inserter(flows));
    return flows;
});

}  // namespace
}  // namespace ravel::interrupter
