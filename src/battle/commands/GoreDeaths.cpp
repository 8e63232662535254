/*
 * Replaces a unit by copies of its figure, which then stagger, fly apart and bleed. Both public
 * functions make the copies and start the effects first, then pay the coins and delete the unit in
 * the same call, so the tasks run on without it and must work with copies and positions. In
 * `bangManHead`, the body goes to `stagger`, while the head either bursts or passes through
 * `takeHead`, `flyOff` and, for a long flight, `bounceHead`. `bangManParts` flings each part on
 * its own. The random numbers drawn here come from `battle.visualRandom`.
 */
#include "battle/commands/GoreDeaths.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

// Decides both what is hidden on the body and what flies off with the head, so that no part shows
// up twice or gets lost.
constexpr std::array<std::string_view, 8> HEAD_PARTS{"HeadDead", "HeadD", "Head", "Helmet",
                                                     "FaceD",    "Jaw",   "Jaw2", "Eye"};

bool isOfHead(std::string_view part) { return std::ranges::count(HEAD_PARTS, part) > 0; }

void hideHead(BoneSprite& body) {
    for (const std::string_view part : HEAD_PARTS) body.setPartVisible(part, false);
}

// The result depends on the pose, so callers set the sequence first. A figure without a "Head"
// part gives its own position instead.
Vec2 neckOf(const BoneSprite& body) {
    const std::optional<Affine> top = body.getPart("Head");
    return top ? body.transform() * Vec2{top->tx, top->ty} : body.position();
}

/// Returns a copy of the unit's head, which always faces right. The copy's position is that of the
/// neck.
Ref<Group> takeHead(GameUnit& man, Vec2 place) {
    Group& layer = *man.battle.mcFireBallsLevel;
    const auto twin = createManCopy(man, layer);
    twin->xScale = twin->yScale;
    twin->setSequence(ANIM_STAY);
    const Vec2 neck = neckOf(*twin);
    // Parts inserted later are drawn in front, so the rearmost part has to go in first.
    auto backToFront = getParts(*twin, layer);
    std::ranges::reverse(backToFront);
    const auto head = man.battle.scope.own(layer.addAt<Group>(place));
    for (const Ref<Image>& part : backToFront) {
        if (!isOfHead(part->name)) {
            part->removeSelf();
            continue;
        }
        // Makes the neck the origin of the group, so that the head later turns around it.
        part->setPosition(part->position() - neck);
        head->insert(part);
    }
    return head;
}

void gush(GameEngine& battle, Vec2 neck, Vec2 feet, float strength, const AddBlood& blood) {
    Random& random = battle.visualRandom;
    // The last of five gushes arrives with strength 0 and only drips at the feet.
    if (strength > 0) {
        const Spill upwards{.scale = strength, .parent = battle.mcEffectsContainer.get()};
        blood.newTop(neck, upwards);
        blood.newR(neck, random.sign(), -90, upwards);
    }
    for (int i = 0; i < 2; ++i) {
        const Vec2 aside{random.offset(-10, 10), random.offset(1, 10)};
        blood.newBot(feet + aside, 0.5F);
    }
}

// Takes `blood` by value, because the caller's object is gone before the task ends.
Task stagger(GameEngine& battle, Ref<BoneSprite> body, Vec2 neck, AddBlood blood) {
    Random& random = battle.visualRandom;
    const int staggering = random.integer(40, 80);
    // At least 40 / 5 = 8 ticks, so the remainder below never divides by 0. With 60 ticks and 4
    // gushes, blood spurts at ticks 15, 30, 45 and 60 with strengths 0.8, 0.6, 0.4 and 0.2.
    const int gushPeriod = staggering / random.integer(3, 5);
    for (int tick = 1; tick <= staggering; ++tick) {
        co_await ticks(0);
        // Multiples of 3 are odd and even in turn, so the body twitches alternately to both sides.
        if (tick % 3 == 0) twitch(*body, tick % 2 != 0);
        const bool isGushDue = tick % gushPeriod == 0;
        if (!isGushDue) continue;
        const int gushes = tick / gushPeriod;
        const float strength = 0.2F * static_cast<float>(5 - gushes);
        gush(battle, neck + Vec2{0, 5}, body->position(), strength, blood);
    }
    body->setSequence(ANIM_DEATH);
    body->play();
    for (int left = body->numFrames() - 2; left > 0; --left) {
        // Hides the head in each frame, because the animation shows it again.
        hideHead(*body);
        co_await ticks(0);
    }
    body->stop();
    co_await ticks(random.integer(5, 10));
    co_await battle.scope.tween(body, ticks(20), {.alpha = 0});
    body->removeSelf();
}

/// The head lands a second time, then rolls to `end`.
Task bounceHead(GameEngine& battle, Ref<Group> head, Vec2 secondLanding, Vec2 end, AddBlood blood) {
    constexpr int HOP = 20, ROLL = 30;
    Scope& scope = battle.scope;
    const float chin = head->bounds().height() / 2;
    const auto smear = [&](float scale) {
        blood.newTop(head->position() + Vec2{0, chin},
                     {.scale = scale, .withStain = true, .parent = battle.mcBackContainer.get()});
        battle.playSound("sndBrutalDeath");
    };
    smear(0.7F);
    flyingShadow(scope, *battle.mcBackContainer, head->position(), secondLanding, HOP, 12);
    // Adding half of the present rotation keeps the direction of the spin: a head that arrives
    // with 200 degrees has 300 after the hop and 450 after the roll. The tween is a tick shorter
    // than the hop, so the rotation is final when the roll reads it.
    scope.tweenBy(head, ticks(HOP - 1), {.rotation = head->rotation / 2});
    co_await upDownMove(scope, head, secondLanding, HOP,
                        {.isScale = true, .scale = 1, .maxScale = 0.2F, .coef = 0.005F});

    // From here on the head lies on the ground, so it moves from the layer of flying objects to
    // that of the units.
    battle.mcUnitsContainer->insert(head);
    smear(0.5F);
    scope.eachStep(ticks(ROLL - 2), [&battle, head, chin, blood](Step) {
        blood.newBot(head->position() + Vec2{0, chin * 2 / 3} + battle.visualRandom.scatter(5),
                     0.5F);
    });
    co_await scope.tween(head, ticks(ROLL),
                         {.x = end.x, .y = end.y, .rotation = head->rotation * 1.5F});
    co_await scope.tween(head, ticks(30), {.alpha = 0});
    head->removeSelf();
}

// A long flight lands at 60% and 80% of the way and rolls the rest: from x = 100 to 300, the head
// touches down at 220 and 260. A short one goes straight to `end`, where the head leaves a stain
// and vanishes.
Task flyOff(GameEngine& battle, Ref<Group> head, Vec2 feet, Vec2 end, bool isLong, AddBlood blood) {
    const Vec2 neck = head->position();
    const float side = end.x > neck.x ? 1 : -1;
    const Vec2 firstLanding = isLong ? lerp(neck, end, 0.6F) : end;
    const float coef = isLong ? 0.01F : 0.007F;
    const float turn = side * (160 + battle.visualRandom.offset(1, 160));
    battle.scope.tween(head, ticks(29), {.rotation = turn});
    // Starts at the feet, not at the neck, because the shadow lies on the ground.
    flyingShadow(battle.scope, *battle.mcBackContainer, feet, firstLanding, 28, 12);
    co_await upDownMove(battle.scope, head, firstLanding, 30,
                        {.isScale = true, .scale = 1, .maxScale = 0.7F, .coef = coef});
    if (isLong) {
        const Vec2 secondLanding = lerp(neck, end, 0.8F);
        battle.scope.start(bounceHead(battle, head, secondLanding, end, blood));
    } else {
        blood.newTop(head->position(), {.scale = 0.8F, .withStain = true});
        head->removeSelf();
    }
}

// The blood sprays from the neck to the side given by `direction`, and three pieces land around a
// point 120 to that side of the feet.
void burstHead(GameEngine& battle, Vec2 neck, Vec2 feet, int direction, const AddBlood& blood) {
    Random& random = battle.visualRandom;
    battle.playSound("sndBrutalDeath");
    for (int i = 0; i < 5; ++i)
        blood.newR(neck + random.scatter(10), direction, random.offset(-15, 15));
    const Vec2 aside{120 * static_cast<float>(direction), 0};
    for (int i = 0; i < 3; ++i) {
        const Vec2 landing = feet + aside + random.scatter(20);
        blood.newPart(neck + random.scatter(10), landing, 0.7F, random.integer(4, 6));
    }
}

/// Returns how far a part flies. Smaller parts fly farther, and the smallest ones leave the screen.
int lightness(const Image& part) {
    // A part of 10 x 10 gives 200 / 100 + 1 = 3, one of 20 x 20 gives 1. Areas below 1 count as 1,
    // which limits the result to 201.
    const Vec2 size = part.bounds().size();
    return static_cast<int>(200 / std::max(1.F, size.x * size.y)) + 1;
}

}  // namespace

void bangManHead(GameUnit& man, const HeadOff& how) {
    // Without a figure there is nothing to copy, so the call ends without effects, coins or event.
    if (!man.mcGuy || man.mcGuy->isRemoved()) return;
    GameEngine& battle = man.battle;
    const auto body = battle.scope.own(createManCopy(man, *battle.mcUnitsContainer));
    body->setSequence(ANIM_STAY);
    const Vec2 neck = neckOf(*body);
    hideHead(*body);
    const AddBlood blood(man);
    blood.newTop(neck, {.parent = battle.mcEffectsContainer.get()});
    if (how.isBang) {
        burstHead(battle, neck, man.position(), how.direction, blood);
    } else {
        // The random place is always lower than the neck, so that the head falls.
        const Vec2 nearby{battle.visualRandom.offset(-50, 50),
                          20 + battle.visualRandom.offset(1, 50)};
        const Vec2 end = how.point.value_or(neck + nearby);
        const Ref<Group> head = takeHead(man, neck);
        battle.scope.start(flyOff(battle, head, man.position(), end, how.isLong, blood));
    }
    // The task gets the body copy and `blood`, but not `man`, which is deleted below while the
    // body still staggers.
    battle.scope.start(stagger(battle, body, neck, blood));
    if (!how.isPaid) man.giveMoney();
    man.deleteIt();
    // Listeners get the unit after `deleteIt`, so they must not expect it to be still on the
    // field.
    battle.game.observer.dispatchEvent(HEAD_OFF, man);
}

void bangManParts(GameUnit& man, Vec2 blast, bool isPaid) {
    if (!man.mcGuy || man.mcGuy->isRemoved()) return;
    GameEngine& battle = man.battle;
    Random& random = battle.visualRandom;
    const AddBlood blood(man);
    const Vec2 feet = man.position();
    const auto copy = createManCopy(man, *battle.mcUnitsContainer);
    for (const Ref<Image>& part : getParts(*copy, *battle.mcEffectsContainer)) {
        if (part->name == "Shadow") {
            part->removeSelf();
            continue;
        }
        battle.scope.own(part);
        const int light = lightness(*part);
        const Vec2 fromBlast = part->position() - blast;
        // A part exactly at `blast` has length 0; the minimum of 1 avoids the division by 0, and
        // the part lands where it was.
        const Vec2 outwards = fromBlast / std::max(1.F, fromBlast.length());
        // With a lightness of 3, a part flies 150 outwards, takes 26 to 29 ticks and turns by 540
        // degrees.
        const Vec2 landing = part->position() + outwards * (50 * static_cast<float>(light));
        const int time = 25 + random.integer(1, light + 1);
        flingPart(battle, part, blood,
                  {.from = feet, .to = landing, .time = time, .turn = 180 * light});
    }
    blood.add(feet);
    battle.playSound("sndBrutalDeath");
    // Unlike `bangManHead`, this function sends no event after paying and deleting the unit.
    if (!isPaid) man.giveMoney();
    man.deleteIt();
}

}  // namespace ravel
