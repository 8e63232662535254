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

Task drift(GameEngine& battle, Vec2 feet) {
    Random& random = battle.looks;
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

Task driftForAWhile(GameEngine& battle, Vec2 feet) {
    for (int i = 0; i < 45; ++i) {
        battle.scope.start(drift(battle, feet));
        co_await ticks(1);
    }
}

/// Small ones and every second of the others are gone at once.
void scatter(GameEngine& battle, BoneSprite& body, Vec2 feet, const AddBlood& blood) {
    Random& random = battle.looks;
    for (const Ref<Image>& part : getParts(body, *battle.mcEffectsContainer)) {
        const Vec2 size = part->bounds().size();
        const float area = size.x * size.y;
        const auto finish = [part, blood](bool isOnGround) {
            blood.newTop(part->position(), {.scale = 0.5F, .withStain = isOnGround});
            part->removeSelf();
        };
        if (part->name == "Shadow") {
            part->removeSelf();
        } else if (area < 25 || random.chance(0.5)) {
            finish(false);
        } else {
            battle.scope.own(part);
            const int weight = static_cast<int>(3000 / (area + 1));
            const int time = 25 + random.integer(1, weight + 5);
            const float x = random.offset(-50, 50);
            const float y = random.offset(-40, 40);
            const float turn = random.offset(30 * (2 + weight), 60 * (2 + weight));
            flyingShadow(battle.scope, *battle.mcBackContainer, feet, feet + Vec2{x, y}, time, 6);
            battle.scope.tween(part, ticks(time),
                               {.rotation = turn * static_cast<float>(random.sign())});
            upDownMove(battle.scope, part, feet + Vec2{x, y}, time).then([finish] {
                finish(true);
            });
        }
    }
}

/// Jerks between two poses, and swells and shrinks with them.
Task tremble(Ref<BoneSprite> body, float swelling) {
    for (bool isBent = true;; isBent = !isBent) {
        twitch(*body, isBent, 20);
        const float by = isBent ? -swelling : swelling;
        body->xScale += body->xScale < 0 ? -by : by;
        body->yScale += by;
        co_await ticks(3);
    }
}

Task liftAndBurst(GameEngine& battle, Ref<BoneSprite> body, AddBlood blood) {
    Random& random = battle.looks;
    Scope& scope = battle.scope;
    const Vec2 feet = body->position();
    const Ref<Shape> shadow = addShadow(battle, feet, 15, {1, 0.7F});

    const int rise = 60 + random.integer(1, 20);
    const Handle shiver = scope.start(tremble(body, 0));
    scope.tween(shadow, ticks(rise), {.xScale = 0.3F, .yScale = 0.2F});
    co_await scope.tween(body, ticks(rise), {.y = feet.y - random.offset(100, 130)});
    shiver.cancel();

    const Handle shake = scope.start(tremble(body, 0.05F));
    const int dip = random.integer(10, 15);
    const int rest = random.integer(20, 40) - dip;
    co_await scope.tween(body, ticks(dip), {.y = body->y + random.offset(10, 20)});
    co_await scope.tween(body, ticks(rest), {.y = body->y - random.offset(10, 20)});
    shake.cancel();

    const Vec2 place = body->position();
    battle.playSound(popSound(battle));
    shadow->removeSelf();
    scatter(battle, *body, feet, blood);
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

Task upAndDown(GameEngine& battle, Ref<Group> holder, int time, float aside, float turn,
               AddBlood blood) {
    Scope& scope = battle.scope;
    const float ground = holder->y;
    const Ref<Shape> shadow = addShadow(battle, holder->position(), 15, {1, 0.7F});
    scope.tween(holder, ticks(2 * time), {.x = holder->x + aside, .rotation = turn});
    scope.tween(shadow, ticks(2 * time), {.x = holder->x + aside});
    scope.tween(shadow, ticks(time), {.xScale = 0.3F, .yScale = 0.2F});
    co_await scope.tween(holder, ticks(time), {.y = ground - 15 * static_cast<float>(time)},
                         {.ease = Ease::outQuad});
    scope.tween(shadow, ticks(time), {.xScale = 1, .yScale = 0.7F});
    co_await scope.tween(holder, ticks(time), {.y = ground}, {.ease = Ease::inQuad});
    battle.playSound("sndBrutalDeath");
    blood.add(holder->position());
    holder->removeSelf();
    shadow->removeSelf();
}

Task flick(GameEngine& battle, Ref<Group> victim, Ref<Image> hand, AddBlood blood) {
    constexpr int TIME = 5;
    Scope& scope = battle.scope;
    Random& random = battle.looks;
    const Vec2 ground = hand->position();
    createGroundDust(battle, ground);
    scope.tweenFrom(hand, ticks(TIME), {.scale = 0.1F});
    co_await scope.tween(victim, ticks(TIME), {.y = ground.y - 220, .scale = 3, .rotation = -45});
    co_await ticks(TIME);
    const Vec2 place = victim->position() - Vec2{0, 50};
    Group& layer = *battle.mcEffectsContainer;
    battle.effects.createEffect(layer, "effTrashDeath", place,
                                {.scale = 2, .facing = random.sign()});
    for (int i = 0; i < 10; ++i) {
        const float size = 1 + static_cast<float>(random.real());
        blood.newR(place, random.sign(), random.offset(1, 360), {.scale = size});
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
    body->setPartVisible("Shadow", false);
    battle.scope.start(liftAndBurst(battle, body, AddBlood(man)));
    battle.scope.start(driftForAWhile(battle, man.position()));
    if (!man.isDead) man.giveMoney();  // else his death has paid
    man.deleteIt();
}

void showTrinkets(GameEngine& battle, Vec2 feet, int count) {
    for (; count > 0; --count) {
        battle.scope.after(ticks(battle.looks.integer(1, 10)),
                           [&battle, feet] { battle.scope.start(drift(battle, feet)); });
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
    // It turns about its middle.
    body->setPosition({0, body->bounds().height() / 2});
    const auto side = static_cast<float>(how.direction);
    const int time = how.time ? *how.time : battle.looks.integer(15, 24);
    const float distance = how.distance ? *how.distance : battle.looks.offset(100, 200);
    battle.scope.start(upAndDown(battle, holder, time, distance * side, (how.rotation + 180) * side,
                                 AddBlood(man)));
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
    battle.scope.start(flick(battle, victim, hand, AddBlood(man)));
}

}  // namespace ravel
