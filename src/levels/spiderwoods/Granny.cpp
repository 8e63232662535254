/*
 * Drives Granny as a chain of tasks: `visitUntilFizzing` waits for an invitation, brings her in
 * and awaits one `act` after another, each of which hunts, stamps, swoops or idles. They all move
 * one shared sprite, `figure_`, which exists only from `arrive` until the end of `leave`, so
 * nothing that touches it may run outside that span. Clips set the timing: jumps, sounds and blows
 * come at fixed ticks after a clip has started. Eating a sheep full of fizz sets `isFizzing_`,
 * which ends the loop without `leave`, so the caller still finds her figure on the screen.
 */
#include "levels/spiderwoods/Granny.h"

#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/Bubble.h"
#include "levels/Script.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

// Distances that she covers with one step, in each of her two walking clips.
constexpr float LEFT_STEP = 247.5F * 0.647F;
// A step covers about 160 to the left but about 202 to the right, so the two walking functions
// can't treat both directions alike.
constexpr float RIGHT_STEP = 312 * 0.647F;
constexpr float SAME_HEIGHT = 100;  // vertical distance that she ignores when she walks somewhere

// For a guest at y 250 `huntAndEat` would place her at 250 - 130 = 120, so this limit applies and
// she goes to 160.
constexpr float HIGHEST_Y = 160;  // any higher, and her hair would be outside the screen
constexpr Vec2 MOUTH{0, 40};      // relative to her position, while she eats
constexpr Vec2 FACE{60, -60};     // relative to her position, while she speaks
constexpr int STAMP_FRAME = 23;
// She leaves the ground at tick 21 and flies for 6 ticks instead of the default 10.
constexpr Jump STAMPING{"jump_hit", 21, 6};
constexpr int STAMPING_FRAME = 31;
// `act` searches within 300 of each point, so the circles overlap and a unit between two points
// can be found through either.
constexpr std::array TABLE{Vec2{269, 550}, Vec2{479, 550}, Vec2{579, 620}, Vec2{659, 530},
                           Vec2{829, 450}};
constexpr std::array EGG_POINTS{Vec2{770, 430}, Vec2{250, 450}};

// `tick` counts from the start of the clip. A clip has one row for each of its sounds.
struct ClipSound {
    std::string_view clip, sound;
    int tick = 0;
};
constexpr std::array SOUNDS{
    ClipSound{"finger", "boss_spider_scratch", 7},
    ClipSound{"finger", "boss_spider_scratch", 55},
    ClipSound{"hi_hi_hi", "boss_spider_rub"},
    ClipSound{"boo", "boss_spider_boo"},
    ClipSound{"bla_bla_bla", "boss_spider_talk"},
    ClipSound{"left", "boss_spider_move"},
    ClipSound{"right", "boss_spider_move"},
    ClipSound{"belchs", "boss_spider_vomit"},
    ClipSound{"jump_forward", "boss_spider_jump", 25},
    ClipSound{"jump_forward", "boss_spider_land", 35},
    ClipSound{"jump_backward", "boss_spider_jump", 15},
    ClipSound{"jump_backward", "boss_spider_land", 20},
    ClipSound{"jump_eat", "boss_spider_jump", 19},
    ClipSound{"jump_eat", "boss_spider_land", 24},
    ClipSound{"jump_eat", "boss_spider_eat", 35},
    ClipSound{"jump_hit", "boss_spider_jump", 21},
    ClipSound{"jump_hit", "boss_spider_land", 31},
    ClipSound{"jump_hit", "minotaur_land", 31},
};

std::vector<std::string> threatKeys() {
    std::vector<std::string> keys = numbered("SpiderBooSpeach_", 8);
    keys.emplace_back("spiders_5_rand_4");
    return keys;
}

/// There are often more units than lines about her, so some say what others have said elsewhere.
std::vector<std::string> reactionKeys() {
    std::vector<std::string> keys = numbered("spiders_boss_reaction_", 3);
    keys.insert(keys.end(), {"helpL1S2", "helpL1S3", "comix_first_win_1", "…", "!!!"});
    return keys;
}

}  // namespace

Granny::Granny(GameEngine& battle)
    : battle_(battle),
      threats_(battle, threatKeys()),
      praise_(battle, numbered("SpiderBooSpeachEat_", 4)),
      greetings_(battle, numbered("SpiderBooSpeach_start_", 4)),
      reactions_(battle, reactionKeys()) {}

// The new count replaces the old one: invited for 5 and then for 10 actions before she comes, she
// performs 10. Once a visit has begun it runs on its own copy of the count.
void Granny::invite(int actions, Mood mood) {
    actionsAsked_ = actions;
    mood_ = mood;
}

void Granny::stayForGood() {
    isStaying_ = true;
    mood_ = Mood::Hunt;
}

// Example: she is invited for 5 actions, and after 2 of them for 10 more in the mood `Stamp`. She
// stamps for the remaining 3 and leaves.
Task Granny::visitUntilFizzing() {
    while (!isFizzing_) {
        co_await until([this] { return isStaying_ || actionsAsked_ > 0; });
        // This copy is taken before `arrive`, the first long wait, so later invitations can't
        // lengthen the visit.
        int actionsLeft = actionsAsked_;
        co_await arrive();
        co_await playAnimation("boo");
        co_await sayText(greetings_.next());
        letUnitsReact();
        co_await playAnimation("hi_hi_hi");
        while (!isFizzing_ && (isStaying_ || actionsLeft > 0)) {
            // While she stays for good nothing is counted, and only `isFizzing_` ends the loop.
            if (!isStaying_) --actionsLeft;
            co_await act();
        }
        if (!isFizzing_) co_await leave();
        actionsAsked_ = 0;  // invitations during her visit have only changed her mood
    }
}

// This isn't a coroutine: it picks one action and hands its task to the caller. `mood_` is read
// anew for each action, so a change takes effect as soon as the current action is over.
Task Granny::act() {
    if (mood_ == Mood::Hunt) {
        const std::string threat = threats_.next();
        GameUnit* guest = chooseGuest();
        return guest ? huntAndEat(*guest, threat) : idle();
    }
    // The attacks are tried from the smallest movement to the largest: a stamp on the spot, a jump
    // that brings a leg down on the victim, and a swoop at the table. The first one with a victim
    // in reach wins.
    if (const auto aim = getEnemy(legsAt("hit", STAMP_FRAME), 25))
        return stamp(aim->victim->position());
    if (const auto aim = getEnemy(legsAt(STAMPING.clip, STAMPING_FRAME), 300))
        return jumpStamp(aim->victim->position(), aim->point);
    if (const auto aim = getEnemy({TABLE.begin(), TABLE.end()}, 300))
        return swoop(aim->victim->position());
    return idle();
}

Task Granny::idle() {
    static constexpr std::array CLIPS{ANIM_STAY,
                                      ANIM_STAY,
                                      ANIM_STAY,
                                      ANIM_STAY,
                                      ANIM_STAY,
                                      ANIM_WAIT,
                                      ANIM_WAIT,
                                      ANIM_WAIT,
                                      std::string_view("go_left"),
                                      std::string_view("go_right")};
    return playAnimation(battle_.random.pick(CLIPS));
}

// ---- coming and going

Task Granny::arrive(Jump jump) {
    constexpr Vec2 SKY = HOME - Vec2{0, 400};
    const auto units = battle_.mcUnitsContainer;
    figure_ = battle_.scope.own(
        battle_.effects.createAnim(*battle_.mcEffectsContainer, "BossSpider", SKY));
    // Her body hangs above all units, but her front legs stand among them.
    for (const std::string_view leg : {"LapR4", "LapL4"}) figure_->lendPart(leg, *units);
    figure_->lendPart("Shadow", *battle_.mcBackContainer);
    figure_->alpha = 0.1F;
    battle_.scope.tween(figure_, ticks(5), {.alpha = 1}, {.delay = 30});
    // With `FORWARD` she leaves the ground at tick 25 and flies for 10, so the screen shakes as
    // she lands.
    battle_.scope.after(ticks(35), [this] { shaker(battle_, {.dy = 10}); });
    co_await jumpTo(HOME, jump);
}

void Granny::letUnitsReact() {
    const auto face = battle_.scope.own(
        battle_.mcEffectsContainer->add<TouchArea>(Rect::around(HOME, {130, 140})));
    // The area is taken before the first line appears, and it is held for 210 ticks, while the
    // last unit begins to speak after 30 at the latest.
    battle_.room.take(face, ScreenRoom::Use::Passing);
    battle_.scope.after(ticks(210), [face] { face->removeSelf(); });
    for (GameUnit* man : findUnits(battle_, {.isFriend = true})) {
        // The key is drawn here, not when the delay is over, so lines are dealt in the order of
        // the units, whatever their delays are.
        battle_.scope.after(ticks(battle_.visualRandom.integer(1, 30)),
                            [man, key = reactions_.next()] { say(man, key); });
    }
}

// The delay of the fading equals `BACKWARD.start`, so she fades as she leaves the ground. The
// figure is removed only after the clip, because `jumpTo` still uses it.
Task Granny::leave() {
    battle_.scope.tween(figure_, ticks(5), {.alpha = 0}, {.delay = 15});
    co_await jumpTo({figure_->x, 0}, BACKWARD);
    figure_->removeSelf();
    figure_.reset();
}

// ---- walking and jumping

/// Plays a clip together with its sounds.
void Granny::startClip(std::string_view clip) {
    SoundManager& sounds = battle_.game.sounds;
    // The loop doesn't stop at the first match, since a clip can have several sounds: "finger"
    // scratches at ticks 7 and 55.
    for (const ClipSound& entry : SOUNDS) {
        if (entry.clip == clip)
            sounds.tPlaySound(battle_.scope, std::string(entry.sound), entry.tick);
    }
    if (clip == ANIM_WAIT)
        sounds.tPlaySound(battle_.scope, "B" + std::to_string(battle_.visualRandom.integer(1, 5)),
                          20);
    figure_->playOnce(clip);
}

Task Granny::playAnimation(std::string_view clip) {
    startClip(clip);
    co_await clipEnd(figure_);
}

// The drawing walks within the clip while `figure_->x` stands still. The position catches up when
// the clip is over, so the step lengths must match the clips, or she would visibly slip.
Task Granny::stepAside(bool isLeft) {
    co_await playAnimation(isLeft ? "left" : "right");
    figure_->x += isLeft ? -LEFT_STEP : RIGHT_STEP;
}

// The flight isn't awaited, only the clip. A clip must therefore last at least `start + time`
// ticks, or the caller would go on before she has reached `place`.
Task Granny::jumpTo(Vec2 place, Jump jump) {
    startClip(jump.clip);
    co_await ticks(jump.start);
    battle_.scope.tween(figure_, ticks(jump.time), {.x = place.x, .y = place.y});
    co_await clipEnd(figure_);
}

/// Walks to `place`, and up to one step past it.
Task Granny::goToPoint(Vec2 place) {
    // The direction is fixed at the start, and `hasPassed` is strict. From x 512 to 300 she takes
    // two steps, to about 352 and 192. If she is exactly at the goal already, she still takes one
    // step to the right.
    const bool isPlaceLeft = figure_->x > place.x;
    const auto isTooLow = [&] { return figure_->y - SAME_HEIGHT > place.y; };
    const auto isTooHigh = [&] { return figure_->y + SAME_HEIGHT < place.y; };
    const auto hasPassed = [&] {
        return isPlaceLeft ? figure_->x < place.x : figure_->x > place.x;
    };
    // y grows downwards. If she is much too low, she jumps straight up first and then walks at the
    // height of `place`.
    if (isTooLow()) co_await jumpTo({figure_->x, place.y}, BACKWARD);
    while (!hasPassed()) co_await stepAside(isPlaceLeft);
    if (isTooHigh()) {
        co_await jumpTo(place, FORWARD);
    } else if (isTooLow()) {
        co_await jumpTo(place, BACKWARD);
    }
}

/// Walks towards `place`, and stops up to one step before it.
Task Granny::goBackPoint(Vec2 place) {
    // Only a height that is too low is corrected; if she is above `place`, she stays up there.
    // From x 900 to 512 she steps to about 740 and 580 and stops, because 580 is less than 512 +
    // 160.
    if (figure_->y - SAME_HEIGHT > place.y) co_await jumpTo({figure_->x, place.y}, BACKWARD);
    while (figure_->x > place.x + LEFT_STEP) co_await stepAside(true);
    while (figure_->x < place.x - RIGHT_STEP) co_await stepAside(false);
}

// ---- choosing a victim

/// Returns the tips of those legs that stand in front of her.
std::vector<Vec2> Granny::legPoints() const {
    std::vector<Vec2> points;
    for (const std::string_view leg : {"LapR4", "LapL4"}) {
        const auto part = figure_->getPart(leg);
        if (!part) continue;
        // `Vec2{}` is the origin of the leg part, carried through the part's matrix and then the
        // figure's into the coordinates of `figure_->y`.
        const Vec2 tip = figure_->transform() * (*part * Vec2{});
        // A raised leg doesn't count, so the result can be empty. Then `getEnemy` finds nobody and
        // `crushUnderLegs` hits nobody.
        if (tip.y > figure_->y + 70) points.push_back(tip);
    }
    return points;
}

/// Returns where her legs will be in frame `frame` of `clip`. She takes this pose for a moment,
/// only to measure it.
std::vector<Vec2> Granny::legsAt(std::string_view clip, int frame) {
    // Nothing is awaited until the pose is restored, so it is never shown. The points are measured
    // from where she stands now, as if the clip didn't move her; `jumpStamp` relies on this.
    // Afterwards she is in `ANIM_STAY`, whatever clip she had before.
    const int currentFrame = figure_->frame();
    figure_->setSequence(clip);
    figure_->setFrame(frame);
    std::vector<Vec2> points = legPoints();
    figure_->setSequence(ANIM_STAY);
    figure_->setFrame(currentFrame);
    return points;
}

// `points` is a copy, so it can be shuffled; without that the first leg or table point would be
// preferred. The point is returned too, because `jumpStamp` must know which leg to bring down.
std::optional<Granny::Aim> Granny::getEnemy(std::vector<Vec2> points, float radius) {
    battle_.random.shuffle(points);
    for (const Vec2 point : points) {
        GameUnit* victim = findUnit(battle_, {.centre = point,
                                              .radius = radius,
                                              .team = UnitQuery::EVERYBODY,
                                              .isHarts = false,
                                              .order = UnitOrder::Shuffled});
        if (victim) return Aim{victim, point};
    }
    return std::nullopt;
}

/// Returns a hero if there is one, otherwise any unit of the player. Once the battle is decided,
/// she prefers the sheep full of fizz, which ends the battle.
GameUnit* Granny::chooseGuest() {
    const auto guests = findUnits(
        battle_,
        {.centre = SCREEN_CENTRE, .radius = GW, .isFriend = true, .order = UnitOrder::Shuffled});
    // The guests are shuffled already, so the first match is a random one. Once the battle is
    // decided heroes get no preference: without a sheep any guest will do.
    const auto isFavourite = [isDecided = battle_.isGameOwer()](const GameUnit* man) {
        return isDecided ? man->data.type == FIZZY_SHEEP : man->isHero;
    };
    const auto favourite = std::ranges::find_if(guests, isFavourite);
    if (favourite != guests.end()) return *favourite;
    return guests.empty() ? nullptr : guests.front();
}

// ---- stamping

Task Granny::stamp(Vec2 victim) {
    Token mark = markDanger(battle_, victim, {.scale = 0.5F});
    figure_->playOnce("hit");
    // `act` measured the legs in this same frame, so they come down where it found the victim.
    co_await ticks(STAMP_FRAME);
    mark.reset();
    crushUnderLegs();
    co_await clipEnd(figure_);
}

Task Granny::jumpStamp(Vec2 victim, Vec2 leg) {
    Token mark = markDanger(battle_, victim, {.scale = 0.5F});
    // Moves her by the distance from the leg to the victim. At (512, 300), with the leg at (450,
    // 400) and the victim at (400, 500), the goal is (462, 400). This must come before `runUp`,
    // which changes her position.
    const Vec2 goal = figure_->position() + victim - leg;
    battle_.playSound("boss_spider_jump");
    co_await runUp(goal);
    figure_->playOnce(STAMPING.clip);
    co_await ticks(STAMPING.start);
    battle_.scope.tween(figure_, ticks(STAMPING.time), {.x = goal.x, .y = goal.y});
    // The two extra ticks let the flight end, so that the legs are measured at the goal.
    co_await ticks(STAMPING.time + 2);
    mark.reset();
    const bool isHit = crushUnderLegs();
    for (const Vec2 tip : legPoints()) createGroundDust(battle_, tip);
    co_await clipEnd(figure_);
    if (!isHit) co_await playAnimation("resent");
    co_await jumpTo(HOME, BACKWARD);
}

/// Jumps to a point halfway to `goal`, but higher up.
Task Granny::runUp(Vec2 goal) {
    // From (512, 300) to the goal (462, 400) the midpoint is (487, 350), so she jumps to (487,
    // 150).
    return jumpTo((figure_->position() + goal) / 2 - Vec2{0, 200}, BACKWARD);
}

/// Kills all units under her legs. Returns true if there were any.
bool Granny::crushUnderLegs() {
    bool isHit = false;
    // The legs are taken from the present pose, so callers must wait for the moment of impact
    // before they call this.
    for (const Vec2 leg : legPoints()) {
        if (crush(battle_, leg)) isHit = true;
        battle_.effects.createEffect(*battle_.mcBackContainer, "effDustBig", leg);
    }
    shaker(battle_);
    battle_.playSound("minotaur_land");
    return isHit;
}

// ---- eating

Task Granny::swoop(Vec2 victim) {
    Token mark = markDanger(battle_, victim, {.scale = 0.5F});
    co_await runUp(victim - MOUTH);
    // `eatPoint` sets its own mark at the same place.
    mark.reset();
    co_await eatPoint(victim);
    if (isFizzing_) co_return;
    co_await playAnimation("resent");
    co_await jumpTo(HOME, BACKWARD);
}

/// If the victim walks on before she lands, it isn't eaten.
Task Granny::huntAndEat(GameUnit& victim, std::string threat) {
    // `threat` is taken by value because `act`, which owns the original, has returned long before
    // it is spoken.
    static constexpr std::string_view MARK = "anim/Danger";
    const Vec2 guest = victim.position();
    co_await goToPoint({guest.x, std::max(HIGHEST_Y, guest.y - 130)});
    if (const Ref<Sprite> mark = victim.addEffect(MARK, {}, true)) mark->setScale(0.5F);
    co_await sayText(threat);
    co_await goBackPoint(HOME);
    co_await playAnimation(battle_.random.chance(0.5) ? "finger" : "hi_hi_hi");
    // The position is read again after each long wait, so she follows a guest who walks about.
    // Only `eatPoint` gets a fixed place.
    co_await goBackPoint(victim.position());
    victim.removeEffect(MARK);
    co_await eatPoint(victim.position());
    if (isFizzing_) co_return;
    if (hasEaten_) {
        co_await sayText(praise_.next());
        co_await doEgg();
    } else {
        co_await playAnimation(battle_.random.chance(0.5) ? "slime" : "resent");
    }
    co_await goBackPoint(HOME);
}

Task Granny::eatPoint(Vec2 place) {
    Token mark = markDanger(battle_, place, {.scale = 0.5F});
    // Her mouth, not her feet, has to meet the victim: for a place at (400, 500) she lands at
    // (400, 460).
    const Vec2 goal = place - MOUTH;
    battle_.playSound("boss_spider_jump");
    figure_->playOnce(EATING.clip);
    co_await ticks(EATING.start);
    co_await battle_.scope.tween(figure_, ticks(EATING.time), {.x = goal.x, .y = goal.y});
    mark.reset();
    hasEaten_ = swallow(place);
    co_await clipEnd(figure_);
}

/// Removes the units of both sides near `place`, without corpses. Returns true if there were any.
bool Granny::swallow(Vec2 place) {
    battle_.playSound("boss_spider_eat");
    const UnitQuery within{
        .centre = place, .radius = 30, .team = UnitQuery::EVERYBODY, .isHarts = false};
    return bigBumCommand(battle_, within, [this](GameUnit& man) {
        // If she catches several units at once, the last one visited decides what comes out with
        // the egg. The type is read before the unit is deleted.
        lastEatedManType_ = man.data.type;
        if (man.data.type == FIZZY_SHEEP) isFizzing_ = true;
        man.deleteIt();
    });
}

Task Granny::doEgg() {
    // Drawn in a statement of its own, because C++ doesn't fix the order in which the operands of
    // `+` are evaluated, and so the order of the two draws.
    const Vec2 jitter = battle_.random.scatter(50);
    co_await goToPoint(battle_.random.pick(EGG_POINTS) + jitter);
    startClip("belchs");
    co_await ticks(45);
    // The egg runs as a separate task, so she can walk away while it lies there. It falls from
    // where she really stands, which can be a step past the chosen point.
    battle_.scope.start(layEgg(battle_, figure_->position(), lastEatedManType_));
    co_await clipEnd(figure_);
    if (battle_.random.chance(0.2)) co_await playAnimation("cries");
}

// ---- speaking

/// Shows a text beside her face, where there is more room, until the player can have read it.
Task Granny::sayText(std::string key) {
    // In the left half at (300, 300) the text goes to (455, 145), in the right half at (900, 300)
    // to (745, 145), so it is always shifted towards the middle.
    const float side = figure_->x < GW / 2 ? 1 : -1;
    const Vec2 feet = figure_->position();
    const Token bubble = addBubble(battle_, key, feet + Vec2{155 * side, -155}, feet + FACE);
    co_await playAnimation("bla_bla_bla");
    co_await ticks(60);
}

}  // namespace ravel::levels
