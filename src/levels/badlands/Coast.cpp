// A quiet day at the sea, until a starfish comes running out of the water.
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/badlands/Badlands.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"

namespace ravel::levels {
namespace {

/// The ship's movement is timed by displayed frames, not by battle ticks, so the ship rocks even
/// while the battle is paused.
void rockShip(GameEngine& battle, Scope& scope) {
    const auto ship = scope.own(battle.mcEffectsContainer->addAt<Image>(
        {48, 37}, battle.game.pictures.get("images/other/Ship.png")));
    ship->rotation = -1.3F;
    scope.tween(ship, ms(2000), {.x = 52, .y = 38, .rotation = 1},
                {.runs = Motion::FOR_EVER, .isPingPong = true});
}

Task comeAshore(GameEngine& battle, Ref<BoneSprite> star) {
    constexpr int TIME = 240;
    battle.scope.tween(star, ticks(TIME), {.x = 333}, {.ease = Ease::inBack});
    co_await battle.scope.tween(star, ticks(TIME), {.y = 290});
    star->setSequence(ANIM_STAY);
}

Task runOff(GameEngine& battle, Ref<BoneSprite> star) {
    star->setSequence(ANIM_RUN);
    co_await battle.scope.tween(star, ticks(600), {.x = battle.game.screen.right() + 30, .y = 483});
    star->removeSelf();
}

/// A starfish runs ashore and warns the heroes of enemies, but they don't understand it.
Task warn(GameEngine& battle) {
    const auto star = battle.scope.own(
        battle.effects.createAnim(*battle.mcUnitsContainer, "Star", {198, -10}, "runFast"));
    const Handle landed = battle.scope.start(comeAshore(battle, star));
    co_await tell(battle, {{.text = "NewLand5_story_1"},
                           {.text = "NewLand5_story_2", .anim = "HelpHero", .isLeft = false}});
    co_await landed;
    battle.scope.start(runOff(battle, star));
    for (const char* line :
         {"NewLand5_story_star_1", "NewLand5_story_star_2", "NewLand5_story_star_3"}) {
        if (!star->isRemoved()) co_await say(battle, Speaker(star), line);
    }
    co_await tellInPause(battle, {{.text = "NewLand5_story_3", .anim = "HelpHero"},
                                  {.text = "NewLand5_story_4", .isLeft = false}});
}

GameUnit* findSeaCreature(GameEngine& battle) {
    const auto enemies =
        findUnits(battle, {.isHarts = false, .order = UnitOrder::Shuffled, .count = 100});
    const auto found = std::ranges::find(enemies, UnitType::SEA, &GameUnit::unitType);
    return found == enemies.end() ? nullptr : *found;
}

}  // namespace

void coast(GameEngine& battle, Scope& scope) {
    rockShip(battle, scope);
    scope.start(warn(battle));
    scope.start(
        chatter(battle,
                {"NewLand5_story_enemy_1", "NewLand5_story_enemy_2", "NewLand5_story_enemy_3",
                 "NewLand5_story_enemy_4", "NewLand5_story_enemy_5", "NewLand5_story_enemy_6",
                 "NewLand5_story_enemy_7"},
                ticks(900), [&battle] { return findSeaCreature(battle); }));
}

void coastAtPeace(GameEngine& battle, Scope& scope) { rockShip(battle, scope); }

}  // namespace ravel::levels
