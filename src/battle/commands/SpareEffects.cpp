/*
 * Runs showpieces on the battle's scope: stretched beams, rings of effects, a homing rocket, a
 * spider, guests stuck to figures and figures that burst. Functions whose show takes time hand it
 * to a task, tween or delayed call and return before it ends. What this later work needs is
 * therefore copied into it, while the battle itself is held by reference. The ring functions all
 * end in `createRoundEffect`, either at once or through `showRoundLater`.
 */
#include "battle/commands/SpareEffects.h"

#include "battle/GameEngine.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "services/constants/BattleRules.h"

namespace ravel {
namespace {

/// Shows a ring of effects after `delay` ticks. The ring stays invisible if the layer is removed
/// before.
void showRoundLater(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                    Vec2 centre, const RoundEffect& ring, int delay) {
    // Copies the layer's Ref, the name and the ring, because the caller's arguments may be gone
    // when the delay is over.
    battle.scope.after(ticks(delay),
                       [=, &battle] { createRoundEffect(battle, *layer, name, centre, ring); });
}

// Turns the rocket a little toward the target each tick and then moves it one step along its
// heading. `callBack` runs however the loop ends: on arrival, after `LIFE` ticks or when something
// else has removed the rocket.
Task steer(GameEngine& battle, Ref<Sprite> rocket, Vec2 target, Homing how,
           std::function<void(const Ref<Sprite>&)> callBack) {
    constexpr int LIFE = 300;
    Random& random = battle.visualRandom;
    for (int age = 0; age < LIFE; ++age) {
        co_await ticks(0);
        const Vec2 toTarget = target - rocket->position();
        // Two steps of tolerance keep a fast rocket from jumping over the target and circling it:
        // with speed 10 it has arrived when closer than 20.
        const bool hasArrived = toTarget.length() < 2 * how.speed;
        if (rocket->isRemoved() || hasArrived) break;
        rocket->rotation = turnedToward(rocket->rotation, headingOf(toTarget), how.rot);
        // With `rot` 5 a stray turn is 10 degrees, twice what steering can correct in one tick, so
        // the path wobbles.
        if (how.isStraying)
            rocket->rotation += 2 * how.rot * static_cast<float>(random.integer(-1, 1));
        // Placed before the move, so the smoke stays one step behind the rocket.
        battle.createEffect("effSmoke", rocket->position());
        rocket->setPosition(rocket->position() + alongHeading(rocket->rotation) * how.speed);
    }
    if (callBack) callBack(rocket);
    rocket->removeSelf();
}

// Each small spider takes the road nearest to its own scattered spot, so one nest can spread over
// several roads. These are real units, and their spots come from `battle.random` instead of
// `visualRandom`.
void createSmallSpiders(GameEngine& battle, Vec2 place, SpiderNest nest) {
    for (int i = 0; i < nest.count; ++i) {
        const Vec2 spot = place + battle.random.scatter(20);
        const Way::Nearest road = battle.way.getClosedWay(spot);
        battle.createMan({.type = nest.type,
                          .team = TEAM_ENEMY,
                          .position = spot,
                          .way = road.way,
                          .currentPoint = road.i});
    }
}

Task showSpider(GameEngine& battle, Vec2 place, SpiderNest nest) {
    constexpr int BLOOD = 76, SMALL_SPIDERS = 84;
    const auto spider = battle.scope.own(
        battle.effects.createAnim(*battle.mcEffectsContainer, "SpiderUpDown", place, "moveDown"));
    // The length is read again after each change of sequence, as it belongs to the current one.
    // Each wait ends two ticks early, before the sequence has run out.
    co_await ticks(spider->numFrames() - 2);
    spider->setSequence("cast");
    // Both delays count from the start of "cast" and run beside this task, so the small spiders
    // follow the blood after 8 ticks.
    battle.scope.after(ticks(BLOOD), [&battle, place] {
        for (const int facing : {1, -1, 1, -1})
            battle.createEffect("effGBlood", place - Vec2{0, 70}, {.facing = facing});
    });
    battle.scope.after(ticks(SMALL_SPIDERS),
                       [&battle, place, nest] { createSmallSpiders(battle, place, nest); });
    co_await ticks(spider->numFrames() - 2);
    spider->setSequence("moveUp");
    co_await ticks(spider->numFrames() - 2);
    spider->removeSelf();
}

/// Returns the first part whose centre is near enough to `point`, or null.
const BoneSprite::ShownPart* partAt(const std::vector<BoneSprite::ShownPart>& parts, Vec2 point) {
    const auto found = std::ranges::find_if(parts, [point](const BoneSprite::ShownPart& part) {
        const Rect& box = part.picture->shown;
        // A part is treated as a circle that reaches to the corners of a square with the box's
        // shorter side. A box of 40 by 20 at scale 1 covers points closer than 20 / 1.41, about
        // 14, so a long thin part is hit only near its middle.
        const float side = std::min(box.width(), box.height()) * part.transform.meanScale();
        const float distance = (part.transform * box.centre() - point).length();
        const bool isCovering = distance < side / std::sqrt(2.F);
        return part.name != "Shadow" && isCovering;
    });
    return found == parts.end() ? nullptr : &*found;
}

// Remembers where the guest sits in the part's own coordinates and puts it back there each tick as
// the part moves. The part must be shown when the task starts, since its transform is read without
// a check. Without `time` the loop lasts until the part, the guest or the figure is gone.
Task keepOnPart(Ref<BoneSprite> figure, std::string part, Ref<Sprite> guest,
                std::optional<int> time) {
    const Affine partAtStart = *figure->getPart(part);
    const Vec2 placeOnPart = partAtStart.inverse() * guest->position();
    // The angle between guest and part stays fixed: a guest at 50 degrees on a part at 20 keeps
    // 30, and is turned to 65 when the part reaches 35.
    const float turn = guest->rotation - angleOf({partAtStart.a, partAtStart.b});
    for (int age = 0; !time || age < *time; ++age) {
        co_await ticks(0);
        const std::optional<Affine> partNow = figure->getPart(part);
        if (!partNow || guest->isRemoved() || figure->isRemoved()) break;
        guest->setPosition(*partNow * placeOnPart);
        guest->rotation = turn + angleOf({partNow->a, partNow->b});
    }
    guest->removeSelf();
}

}  // namespace

Ref<Sprite> createLineAnimation(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                                const Beam& beam) {
    Group& layer = beam.parent ? *beam.parent : *battle.mcEffectsContainer;
    Ref<Sprite> loop =
        battle.effects.createAnimation(layer, name, from, {.rotation = headingOf(to - from)});
    // Stretches the picture along its length only: a `beam.length` of 150 over a distance of 300
    // gives the scale 2.
    loop->yScale = (to - from).length() / beam.length;
    loop->toBack();
    return loop;
}

void createRoundEffect(GameEngine& battle, Group& layer, std::string_view name, Vec2 centre,
                       const RoundEffect& ring) {
    // The radius is multiplied by the scale, so a radius of 50 at scale 2 puts the effects 100
    // from the centre.
    for (const RingPoint& point :
         createRound(centre, ring.radius * ring.scale, ring.count, ring.turn)) {
        const float rotation = ring.isUpright ? 0 : point.rotation;
        const Ref<Sprite> effect =
            battle.effects.createEffect(layer, name, point.place, {ring.scale, rotation});
        if (ring.isBehind) effect->toBack();
    }
}

void createRoundWave(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                     Vec2 centre) {
    constexpr float STEP = 15, TURN = 21.6F;
    // Radius and number of points grow together, which keeps neighbours about 94 apart along the
    // circle on rings of any size. Ring 10 has ten points at radius 150, is turned by 216 degrees
    // and starts after 30 ticks.
    const auto addRing = [&](int time, int points, int turns) {
        const RoundEffect ring{.radius = STEP * static_cast<float>(points),
                               .count = points,
                               .turn = TURN * static_cast<float>(turns)};
        showRoundLater(battle, layer, name, centre, ring, 3 * time);
    };
    for (int ring = 1; ring <= 10; ++ring) {
        addRing(ring, ring, ring);
        if (ring == 8) addRing(ring, 5, 6);
        if (ring % 3 == 0) addRing(ring, 1, 1);
    }
}

// Plays copies of `ring` whose radius rises in equal shares up to the full one, the first without
// delay and already turned by `how.turn`. With no steps nothing is shown.
void createScaleRound(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                      Vec2 centre, const RoundEffect& ring, const ScaleRound& how) {
    for (int step = 1; step <= how.steps; ++step) {
        const float share = static_cast<float>(step) / static_cast<float>(how.steps);
        RoundEffect next = ring;
        next.radius *= share;
        // `createRoundEffect` multiplies radius and scale, so growing rings widen with the square
        // of the share: radius 100 at scale 1 in five steps gives 4, 16, 36, 64 and 100.
        if (how.isGrowing) next.scale *= share;
        next.turn += how.turn * static_cast<float>(step);
        showRoundLater(battle, layer, name, centre, next, how.delay * (step - 1));
    }
}

void createRocket(GameEngine& battle, const Ref<Sprite>& rocket, Vec2 target, const Homing& how,
                  std::function<void(const Ref<Sprite>&)> callBack) {
    battle.scope.start(steer(battle, rocket, target, how, std::move(callBack)));
}

void createSpider(GameEngine& battle, Vec2 place, const SpiderNest& nest) {
    battle.scope.start(showSpider(battle, place, nest));
}

Ref<Sprite> addAnimCommand(GameEngine& battle, const Ref<BoneSprite>& figure, std::string_view name,
                           Vec2 point, Placing how, std::optional<int> time) {
    const std::vector<BoneSprite::ShownPart> parts = figure->shownParts();
    // The figure's parts and the guest are placed in the figure's coordinates, whereas `point` is
    // given in those of the back layer.
    const Vec2 inside = figure->contentToLocal(battle.mcBackContainer->localToContent(point));
    const BoneSprite::ShownPart* part = partAt(parts, inside);
    if (!part) return nullptr;
    const Ref<Sprite> guest =
        battle.effects.createAnimation(*battle.mcEffectsContainer, name, inside, how);
    figure->attach("", guest, {Seat::Follows::Depth});
    // `part` points into the local list, so the task gets its own copy of the name.
    battle.scope.start(keepOnPart(figure, std::string(part->name), guest, time));
    return guest;
}

void spriteBangCommand(GameEngine& battle, BoneSprite& figure,
                       std::function<void(const Ref<Image>&)> onDone) {
    constexpr int REACH = 100;
    const float scale = figure.yScale;
    Random& random = battle.visualRandom;
    // The figure must have a parent, which takes up the loose parts. The scatter follows the
    // figure's size: at scale 0.5 it shrinks from 100 to 50.
    for (const Ref<Image>& part : getParts(figure, *figure.parent())) {
        const Vec2 goal = part->position() + random.scatter(REACH) * scale;
        const float turn = random.offset(180, 360) * static_cast<float>(random.sign());
        battle.scope
            .tween(part, ms(200), {.x = goal.x, .y = goal.y, .rotation = part->rotation + turn})
            .then([part, onDone] { onDone(part); });
    }
}

void testCommand(GameEngine& battle, double a, double b, int time) {
    battle.scope.every(ticks(time + 1), [&log = battle.game.log, a, b] {
        log.info("x> " + std::to_string(a) + " " + std::to_string(b));
    });
}

}  // namespace ravel
