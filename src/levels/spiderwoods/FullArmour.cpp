#include "battle/FieldTouches.h"
#include "battle/commands/AddBlood.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "levels/Actor.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

constexpr Vec2 HEART{0, -30};
constexpr Vec2 OVER_HATS{0, -95};             // also above the heroes' hats
constexpr Vec2 PLACE{GW - 130, GH / 2 + 16};  // beside the heroes

/// Sir Dunstan's armour, which spiders are wearing. One of them sits on it.
Actor armourWithRider(GameEngine& battle) {
    const Actor armour(battle, DUNSTAN, {GW + 50 + battle.game.screen.INDENT, PLACE.y});
    const auto rider = std::make_shared<Sprite>(battle.game.pictures.sequence("anim/Spider"));
    rider->play();
    const float size = 1 / armour.figure->yScale;
    rider->setPosition(Vec2{0, -50} * size);
    rider->xScale = -size;
    rider->yScale = size;
    armour.figure->attach("", rider, {.follows = Seat::Follows::Depth});
    return armour;
}

/// The armour bursts. Two spiders climb out of it and run away.
void fallOpen(GameEngine& battle, const Actor& armour) {
    Random& random = battle.visualRandom;
    const Vec2 feet = armour.position();
    for (int splash = 0; splash < 8; ++splash) {
        const auto drop = battle.createEffect(
            "effGBlood", feet + HEART, {.rotation = 180, .facing = splash % 2 == 0 ? 1 : -1});
        drop->xScale *= 0.5F + 0.5F * static_cast<float>(random.real());
        drop->yScale *= 0.5F + 0.5F * static_cast<float>(random.real());
    }
    AddBlood(battle, UnitType::NONE).add(feet);
    for (int spider = 0; spider < 2; ++spider) {
        const Vec2 beside = random.scatter(30);
        Actor(battle, SMALL_SPIDER, feet + beside)
            .leave({GW + 30 + battle.game.screen.INDENT, GH / 2 + random.offset(-50, 50)}, 120);
    }
    armour.figure->removeSelf();
    battle.playSound("sndBrutalDeath");
}

/// The heroes welcome Sir Dunstan, but only his armour has come.
Task bringArmour(GameEngine& battle) {
    co_await tellAtStart(
        battle, {right("HelpPrinces", "spiders_3_pre_1"), left("HelpHero", "spiders_3_pre_2"),
                 right("HelpPrinces", "spiders_3_pre_3")});
    findPage(battle, 3);
    const Actor armour = armourWithRider(battle);
    const Handle arrived = armour.runTo(PLACE, 180);
    co_await tell(battle,
                  {right("HelpPrinces", "spiders_3_pre_4"), left("HelpHero", "spiders_3_pre_5")});
    battle.cutScene().addRect();
    co_await arrived;
    co_await ticks(30);
    co_await say(battle, Speaker(armour.figure, OVER_HATS), "spiders_3_pre_6");

    PinchZoom& zoom = battle.touches().zoom;
    co_await zoom.glideTo(battle.scope, armour.position() - Vec2{0, 50}, 3, ticks(10));
    co_await ticks(30);
    fallOpen(battle, armour);
    co_await ticks(60);
    co_await zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ticks(30));
    for (GameUnit* man : std::vector(battle.manArray())) {
        if (man->isHero) say(man, "spiders_3_pre_7");
    }
    battle.cutScene().hideRect();
    co_await tell(battle, {left("HelpHeroShocked", "spiders_3_pre_8"),
                           right("HelpPrinces", "spiders_3_pre_9")});
}

}  // namespace

/// Unlike the other stories of these woods, this one never calls `finishStory`, so it is shown in
/// every battle.
void fullArmour(GameEngine& battle, Scope& scope) {
    if (isStoryDue(battle)) scope.start(bringArmour(battle));
}

}  // namespace ravel::levels
