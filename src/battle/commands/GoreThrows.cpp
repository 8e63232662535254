/*
 * Plays deaths in which a copy of the unit's figure is lifted, thrown or flicked away. The
 * functions that remove a unit do nothing if its figure is already gone; otherwise they copy it
 * into the effects layer, delete the unit and start a coroutine on the battle's scope. The
 * coroutine holds the copy and its own AddBlood, not the GameUnit, so the animation goes on after
 * the unit has been deleted.
 */
#include "battle/commands/GoreThrows.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

// The fade ends five ticks before the rise would, so the trinket vanishes while it is still
// moving. With a life of 40, it waits 20 ticks, fades for 15 and is removed at tick 35.
Task raiseTrinket(GameEngine& battle, Vec2 feet) {
    Random& random = battle.visualRandom;
    const Vec2 aside = random.scatter(20);
    const Ref<Sprite> bit = battle.scope.own(battle.effects.createAnimation(
        *battle.mcEffectsContainer, random.pick(TRINKETS), feet + aside,
        {.scale = 0.5F + static_cast<float>(random.real()) / 2}));
    const int life = random.integer(30, 60);
    const float turn = random.offset(360, 1080) * static_cast<float>(random.sign());
    const float top = feet.y - random.offset(150, 200);
    battle.scope.tweenFrom(bit, ticks(15), {.alpha = 0.1F});
    battle.scope.tween(bit, ticks(life), {.y = top, .rotation = turn});
    co_await ticks(life - 20);
    co_await battle.scope.tween(bit, ticks(15), {.alpha = 0});
    bit->removeSelf();
}

Task raiseTrinkets(GameEngine& battle, Vec2 feet) {
    for (int i = 0; i < 45; ++i) {
        battle.scope.start(raiseTrinket(battle, feet));
        co_await ticks(1);
    }
}

/// Throws the body's parts to all sides. Small parts, and half of the others, burst at once.
void scatterParts(GameEngine& battle, BoneSprite& body, Vec2 feet, const AddBlood& blood) {
    constexpr float SMALL_AREA = 25;
    Random& random = battle.visualRandom;
    for (const Ref<Image>& part : getParts(body, *battle.mcEffectsContainer)) {
        // Captures the part and the blood by value, because for a flying part this runs only at
        // the landing, after scatterParts has returned.
        const auto burst = [part, blood](bool isOnGround) {
            blood.newTop(part->position(), {.scale = 0.5F, .withStain = isOnGround});
            part->removeSelf();
        };
        if (part->name == "Shadow") {
            part->removeSelf();
            continue;
        }
        const Vec2 size = part->bounds().size();
        const float area = size.x * size.y;
        const bool burstsAtOnce = area < SMALL_AREA || random.chance(0.5);
        if (burstsAtOnce) {
            burst(/*isOnGround=*/false);
            continue;
        }
        // Only a part that flies outlives this call, so only such parts are handed to the scope.
        battle.scope.own(part);
        // Smaller parts can fly longer and turn further. An area of 99 gives 30, so 26 to 60 ticks
        // and 960 to 1920 degrees; an area of 2999 gives 1, so 26 to 31 ticks and 90 to 180
        // degrees.
        const int lightness = static_cast<int>(3000 / (area + 1));
        const int time = 25 + random.integer(1, lightness + 5);
        const float x = random.offset(-50, 50);
        const float y = random.offset(-40, 40);
        const Vec2 landing = feet + Vec2{x, y};
        const float turn = random.offset(30 * (2 + lightness), 60 * (2 + lightness));
        const float rotation = turn * static_cast<float>(random.sign());
        flyingShadow(battle.scope, *battle.mcBackContainer, feet, landing, time, 6);
        battle.scope.tween(part, ticks(time), {.rotation = rotation});
        upDownMove(battle.scope, part, landing, time).then([burst] { burst(/*isOnGround=*/true); });
    }
}

/// Switches between two poses, and changes the body's size by `swelling` each time.
Task tremble(Ref<BoneSprite> body, float swelling) {
    // The body first shrinks, then grows by the same amount: 1, 0.95, 1 with a swelling of 0.05.
    // The loop has no end of its own, so the caller must cancel it through its handle.
    bool isBent = true;
    while (true) {
        twitch(*body, isBent, 20);
        const float growth = isBent ? -swelling : swelling;
        // A mirrored body has a negative xScale, so the sign is reversed to make the width grow
        // together with the height: -1 becomes -1.05.
        const bool isMirrored = body->xScale < 0;
        body->xScale += isMirrored ? -growth : growth;
        body->yScale += growth;
        isBent = !isBent;
        co_await ticks(3);
    }
}

// Runs in three stages: a trembling rise, a dip and second rise with a pulsing size, and the
// burst. The first tremble is cancelled before the second starts, so they never change the body at
// the same time.
Task liftAndBurst(GameEngine& battle, Ref<BoneSprite> body, AddBlood blood) {
    Random& random = battle.visualRandom;
    Scope& scope = battle.scope;
    const Vec2 feet = body->position();
    const Ref<Shape> shadow = addShadow(battle, feet, 15, GROUND_SHADOW);

    const int rise = 60 + random.integer(1, 20);
    const Handle shiver = scope.start(tremble(body, 0));
    scope.tween(shadow, ticks(rise), {.xScale = 0.3F, .yScale = 0.2F});
    co_await scope.tween(body, ticks(rise), {.y = feet.y - random.offset(100, 130)});
    shiver.cancel();

    const Handle shake = scope.start(tremble(body, 0.05F));
    const int dip = random.integer(10, 15);
    // The dip and the second rise share one total of 20 to 40 ticks. With a total of 30 and a dip
    // of 12, the rise takes 18.
    const int rest = random.integer(20, 40) - dip;
    co_await scope.tween(body, ticks(dip), {.y = body->y + random.offset(10, 20)});
    co_await scope.tween(body, ticks(rest), {.y = body->y - random.offset(10, 20)});
    shake.cancel();

    // Reads the place before scatterParts takes the body apart, because the blood below still
    // needs it.
    const Vec2 place = body->position();
    battle.playSound(popSound(battle));
    shadow->removeSelf();
    scatterParts(battle, *body, feet, blood);
    blood.newTop(place, {.parent = battle.mcEffectsContainer.get()});
    for (const int side : {-1, 1, -1, 1, -1, 1}) {
        const float rotation = random.offset(-75, -45);
        blood.newR(place, side, rotation, {.scale = 0.7F + static_cast<float>(random.real()) / 2});
    }
    co_await ticks(10);
    for (int i = 0; i < 5; ++i) {
        co_await ticks(1);
        blood.newBot(feet + random.scatter(30));
    }
}

// The sideways movement and the spin are one tween over the whole flight. The height needs two,
// slowing on the way up and speeding up on the way down, as under gravity. A time of 20 gives a
// height of 300 and a flight of 40 ticks.
Task throwUp(GameEngine& battle, Ref<Group> holder, int time, float aside, float turn,
             AddBlood blood) {
    constexpr float RISE_PER_TICK = 15;
    Scope& scope = battle.scope;
    const float groundY = holder->y;
    const float topY = groundY - RISE_PER_TICK * static_cast<float>(time);
    const float landingX = holder->x + aside;
    const Ref<Shape> shadow = addShadow(battle, holder->position(), 15, GROUND_SHADOW);
    scope.tween(holder, ticks(2 * time), {.x = landingX, .rotation = turn});
    scope.tween(shadow, ticks(2 * time), {.x = landingX});
    scope.tween(shadow, ticks(time), {.xScale = 0.3F, .yScale = 0.2F});
    co_await scope.tween(holder, ticks(time), {.y = topY}, {.ease = Ease::outQuad});
    scope.tween(shadow, ticks(time), {.xScale = 1, .yScale = 0.7F});
    co_await scope.tween(holder, ticks(time), {.y = groundY}, {.ease = Ease::inQuad});
    battle.playSound("sndBrutalDeath");
    blood.add(holder->position());
    holder->removeSelf();
    shadow->removeSelf();
}

Task flickAway(GameEngine& battle, Ref<Group> victim, Ref<Image> hand, AddBlood blood) {
    constexpr int TIME = 5;
    Scope& scope = battle.scope;
    Random& random = battle.visualRandom;
    const Vec2 ground = hand->position();
    createGroundDust(battle, ground);
    scope.tweenFrom(hand, ticks(TIME), {.scale = 0.1F});
    co_await scope.tween(victim, ticks(TIME), {.y = ground.y - 220, .scale = 3, .rotation = -45});
    co_await ticks(TIME);
    // The group's origin is where the unit stood, so the burst is moved up onto the body.
    const Vec2 burstPoint = victim->position() - Vec2{0, 50};
    Group& layer = *battle.mcEffectsContainer;
    battle.effects.createEffect(layer, "effTrashDeath", burstPoint,
                                {.scale = 2, .facing = random.sign()});
    for (int i = 0; i < 10; ++i) {
        const float size = 1 + static_cast<float>(random.real());
        blood.newR(burstPoint, random.sign(), random.offset(1, 360), {.scale = size});
    }
    victim->removeSelf();
    co_await ticks(14);
    createGroundDust(battle, ground);
    co_await scope.tween(hand, ticks(TIME), {.scale = 0.1F});
    hand->removeSelf();
}

}  // namespace

bool isFelled(const GameUnit& man) { return man.isDead && !man.isFlying && !man.isSpirit; }

bool isFinished(const GameUnit& man) {
    return isFelled(man) && !man.battle.game.roster.isSpecial(man.data.type);
}

void bangManParts2(GameUnit& man) {
    if (man.mcGuy->isRemoved()) return;
    GameEngine& battle = man.battle;
    const auto body = battle.scope.own(createManCopy(man, *battle.mcEffectsContainer));
    body->setSequence(ANIM_STAY);
    // The copy's own shadow would rise with the body; liftAndBurst adds one that stays on the
    // ground.
    body->setPartVisible("Shadow", false);
    battle.scope.start(liftAndBurst(battle, body, AddBlood(man)));
    battle.scope.start(raiseTrinkets(battle, man.position()));
    if (!man.isDead) man.giveMoney();  // the death of a dead unit has already paid
    man.deleteIt();
}

void showTrinkets(GameEngine& battle, Vec2 feet, int count) {
    for (; count > 0; --count) {
        // Separate random delays keep the trinkets from rising in a row. A count of zero or less
        // shows nothing.
        battle.scope.after(ticks(battle.visualRandom.integer(1, 10)),
                           [&battle, feet] { battle.scope.start(raiseTrinket(battle, feet)); });
    }
}

void bangManUpDown(GameUnit& man, const TossUp& how) {
    if (man.mcGuy->isRemoved()) return;
    GameEngine& battle = man.battle;
    const Ref<Group> holder =
        battle.scope.own(battle.mcEffectsContainer->addAt<Group>(man.position()));
    const Ref<BoneSprite> body = createManCopy(man, *holder);
    body->setSequence(ANIM_STAY);
    body->play();
    body->setPartVisible("Shadow", false);
    // Lets the body spin around its middle.
    body->setPosition({0, body->bounds().height() / 2});
    const auto side = static_cast<float>(how.direction);
    const int time = how.time ? *how.time : battle.visualRandom.integer(15, 24);
    const float distance = how.distance ? *how.distance : battle.visualRandom.offset(100, 200);
    // Half a turn is added, so the default of 360 becomes 540 degrees and the body lands upside
    // down. Direction 0 makes both the turn and the distance zero.
    const float turn = (how.rotation + 180) * side;
    battle.scope.start(throwUp(battle, holder, time, distance * side, turn, AddBlood(man)));
    man.giveMoney();
    man.deleteIt();
}

void graveHand(GameUnit& man) {
    if (man.mcGuy->isRemoved()) return;
    GameEngine& battle = man.battle;
    const Vec2 feet = man.position();
    const auto victim = battle.scope.own(battle.mcEffectsContainer->addAt<Group>(feet));
    createManCopy(man, *victim)->setPosition({});
    const auto hand = battle.scope.own(battle.mcEffectsContainer->addAt<Image>(
        feet, battle.game.pictures.get("images/GraveHand.png"), 0.5F));
    man.deleteIt();
    battle.scope.start(flickAway(battle, victim, hand, AddBlood(man)));
}

}  // namespace ravel
