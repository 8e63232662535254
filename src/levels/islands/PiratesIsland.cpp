// Captain Soggy is the first to set foot on his island, until a giant foot comes down on him.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Impacts.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/islands/Islands.h"
#include "levels/islands/Props.h"
#include "model/map/LevelsManager.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"

namespace ravel::levels {
namespace {

/// The player's units walk aside.
void makeRoom(GameEngine& battle) {
    // Loops over a copy, so that the loop stays valid even if an order changes the battle's own
    // list.
    for (GameUnit* man : std::vector(battle.manArray())) {
        if (man->team == TEAM_PLAYER)
            moveCommand(*man, man->position() + Vec2{50, 350}, {.isStayPoint = true});
    }
}

Task walkAshore(GameEngine& battle, Ref<BoneSprite> pirate) {
    // Mirrors the figure, because he enters beyond the right edge and walks to the left.
    pirate->xScale *= -1;
    co_await battle.scope.tween(pirate, ticks(180), {.x = GW - 100});
    pirate->setSequence(ANIM_STAY);
}

/// The giant leg comes down on `place`.
Task stamp(GameEngine& battle, Ref<Group> leg, Vec2 place) {
    battle.playSound("cthulhu_leg_stomp");
    // Waiting for the fall keeps the shaking, blood and dust back until the foot has landed. The
    // leg also turns upright, from the 15 degrees that landing() gave it.
    co_await battle.scope.tween(leg, ticks(5), {.x = place.x, .y = place.y + 2, .rotation = 0});
    shaker(battle, {.dy = 30});
    AddBlood(battle, UnitType::SEA).add(place, 2);
    const auto dust = battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", place);
    dust->xScale *= 3;
    dust->yScale *= 2;
    battle.playSound("cthulhu_leg_squash");
}

// The delays of 1 to 20 ticks keep the units from speaking all at once. The key is kept as a view
// until then, so its text must outlive the delays, as a literal does.
void letEverybodySay(GameEngine& battle, std::string_view key) {
    for (GameUnit* man : battle.manArray())
        battle.scope.after(ticks(battle.visualRandom.integer(1, 20)),
                           [man, key] { say(man, key); });
}

Task landing(GameEngine& battle) {
    CutScene& bars = battle.cutScene();
    co_await ticks(30);
    bars.addRect();
    const auto pirate = battle.scope.own(battle.effects.createAnim(
        *battle.mcUnitsContainer, "DavyJones", {battle.game.screen.right() + 50, 402}, ANIM_RUN));
    makeRoom(battle);
    co_await walkAshore(battle, pirate);
    bars.hideRect();
    co_await tell(battle, {left("HelpPtulFu", "islend_boss_level_1p")});

    bars.addRect();
    co_await ticks(30);
    // Read after the walk, when he stands still, so the foot comes down exactly on him. The leg
    // begins 100 to the right of this place and 200 above it.
    const Vec2 place = pirate->position();
    const auto leg =
        battle.scope.own(battle.mcUnitsContainer->addAt<Group>(place + Vec2{100, -200}));
    leg->rotation = 15;
    leg->addAt<Image>({-40, -212}, battle.game.pictures.get("images/bossFight/legSea.png"));
    co_await stamp(battle, leg, place);
    // He is removed only when the foot covers the spot; sooner, he would vanish before the blow.
    pirate->removeSelf();
    co_await ticks(30);
    // The speaker is tied to the leg, at a point 90 above its origin.
    const Speaker knee(leg, {0, -90});
    co_await say(battle, knee, "islend_boss_level_2leg");
    letEverybodySay(battle, "islend_boss_level_3dud");
    // Longer than the longest delay of 20 ticks, so that all the units have spoken up before the
    // leg answers.
    co_await ticks(90);
    co_await say(battle, knee, "islend_boss_level_4leg");

    AddBlood(battle, UnitType::SEA).newBot(leg->position(), 2);
    co_await battle.scope.tween(leg, ticks(30), {.x = leg->x - 300, .y = -50, .rotation = -30});
    leg->removeSelf();
    bars.hideRect();
    co_await tell(battle, {left("HelpDick", "islend_boss_level_5sc"),
                           right("HelpHero", "islend_boss_level_6dud"),
                           left("HelpDick", "islend_boss_level_7sc")});
}

}  // namespace

void piratesIsland(GameEngine& battle, Scope& scope) {
    placeProps(battle, "IslendT1");
    // The props appear in every battle, the scene only while the level's progress is 0.
    if (battle.game.levels.lastPlayedLevel().progress == 0) scope.start(landing(battle));
}

}  // namespace ravel::levels
