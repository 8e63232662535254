// The battle against Madame Marmora, who can't be hit. She chooses one of the player's units,
// counts down, and strikes it or turns it to stone. The battle ends when polished armour reflects
// her look, so that she turns to stone herself.
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Beams.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/islands/Islands.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"
#include "ui/StoryShower.h"

namespace ravel::levels {
namespace {

constexpr Vec2 GATE{692, -50}, MIRROR{512, 484};

constexpr Vec2 HEART{0, -30}, EYES{34, -121};  // relative to her feet
/// The places from which she watches the battle, at both sides of her garden.
constexpr std::array BASES{Vec2{150, 650}, Vec2{GW - 150, 650}};

constexpr std::string_view LOOK = "light/DuzaLight";
constexpr std::string_view MARK = "anim/Danger";
constexpr int COUNTDOWN = 7;
constexpr int SECOND = 30;
constexpr int IDLE = 150;
constexpr double DAMAGE = 300;

/// An attack from beside the target.
struct Blow {
    std::string_view clip, sound;
    float radius;
    void (*hit)(GameUnit& man, int facing);
};

void punch(GameUnit& man, int facing) {
    for (const int turn : {-30, 0, 30}) {
        AddBlood(man).newR(man.hartPoint(), facing, static_cast<float>(turn), {.scale = 0.7F});
    }
    man.haveDemage({.damage = DAMAGE, .damageType = DamageType::PHYS});
    if (isFinished(man)) bangManHead(man);
}

void sweep(GameUnit& man, int facing) {
    man.addCast("Stun", {.time = 180});
    man.haveDemage({.damage = DAMAGE, .damageType = DamageType::PHYS});
    if (isFinished(man)) bangManUpDown(man, {.direction = facing, .time = 12});
}

constexpr Blow FIST{ANIM_CAST, "duza_superpunch", 20, punch};
constexpr Blow TAIL{ANIM_ATTACK1, "duza_hvost", 23, sweep};

class Medusa {
public:
    explicit Medusa(GameEngine& battle);

    void startWave(const WaveStart& start);
    /// Attacks the player's units until she has turned to stone.
    Task strikeAgainAndAgain();
    /// True if she has turned to stone. Also true if the last wave never came, because she can't
    /// turn to stone before that wave.
    bool isStone() const { return isStone_ || !dunstan_; }
    /// She and all statues fade away.
    void leave();

private:
    GameUnit* pickTarget() const;
    Task attack(GameUnit& target);
    Task countDown(GameUnit& target);
    void showNumber(const GameUnit& target, int secondsLeft);
    Task announceBlow(const Blow* blow);
    Task strikeTarget(GameUnit& target, const Blow& blow);

    Task lookAtTarget(GameUnit& target);
    void lookIntoDistance(Vec2 goal);
    Task seeHerself(Vec2 shield);
    void petrify(GameUnit& man);
    void showGlint(Vec2 place, Placing how, int time = SECOND);

    bool isVisible() const { return figure_->alpha > 0.5F; }
    Task hide();
    Task show(Vec2 place, int facing);
    Task showAt(const Vec2& base);
    Task showSomewhere() { return showAt(battle_.random.pick(BASES)); }
    void puff();
    Task play(Blow blow);

    GameEngine& battle_;
    const Ref<BoneSprite> figure_;
    std::vector<Ref<BoneSprite>> statues_;
    const Vec2* lastBase_ = nullptr;  ///< where she stands or last stood
    int attacks_ = 0;                 ///< attacks that are left in this wave
    int rest_ = 300;                  ///< ticks between two attacks
    bool isStone_ = false;
    GameUnit* dunstan_ = nullptr;  ///< set when the last wave begins
};

Medusa::Medusa(GameEngine& battle)
    : battle_(battle),
      figure_(battle.scope.own(
          battle.effects.createAnim(*battle.mcUnitsContainer, "Duza", {600, 300}))),
      statues_(addStatues(battle, GARDEN)) {
    figure_->alpha = 0;
}

void Medusa::startWave(const WaveStart& start) {
    constexpr int ALL_THE_TIME = 999;
    rest_ = rest_ * 4 / 5;
    attacks_ = 3 * start.wave;
    if (start.wave != start.waveCount) return;
    attacks_ = ALL_THE_TIME;
    dunstan_ = battle_.createMan({.type = DUNSTAN_POLISHED, .team = TEAM_PLAYER, .position = GATE});
    moveCommand(*dunstan_, MIRROR, {.isStayPoint = true});
}

/// Returns a random unit of the player, since his units are the enemies of TEAM_ENEMY. Once the
/// battle is won, returns Sir Dunstan, whose armour reflects her look.
GameUnit* Medusa::pickTarget() const {
    if (battle_.isGameOwer() && dunstan_ && !dunstan_->isDead) return dunstan_;
    return findUnit(
        battle_, {.team = TEAM_ENEMY, .isHarts = false, .order = UnitOrder::Shuffled, .count = 1});
}

Task Medusa::strikeAgainAndAgain() {
    while (!isStone_) {
        const bool isNearlyWon = battle_.isGameOwer() && battle_.lives() > 0;
        if (isNearlyWon && dunstan_ && dunstan_->isDead) {
            // Sir Dunstan's shield reflects her look even after his death.
            if (!isVisible()) co_await showSomewhere();
            co_await seeHerself(dunstan_->position());
            break;
        }
        if (attacks_ == 0) {
            if (isVisible()) co_await hide();
            co_await ticks(IDLE);
            continue;
        }
        --attacks_;
        if (GameUnit* target = pickTarget()) {
            co_await attack(*target);
            co_await ticks(rest_);
        } else {
            if (!isVisible()) co_await showSomewhere();
            co_await ticks(IDLE);
        }
    }
}

void Medusa::leave() {
    statues_.push_back(figure_);
    for (const Ref<BoneSprite>& figure : statues_)
        battle_.scope.tween(figure, ticks(30), {.alpha = 0});
}

// ---- the countdown

Task Medusa::attack(GameUnit& target) {
    const Waves& waves = battle_.waves();
    const bool isLastWave = waves.currentWave() >= waves.waveCount();
    const bool usesLook = isLastWave || battle_.random.chance(0.33);
    const Blow* blow = nullptr;
    if (!usesLook) blow = battle_.random.chance(0.5) ? &TAIL : &FIST;

    const Handle countdown = battle_.scope.start(countDown(target));
    co_await announceBlow(blow);
    co_await countdown;
    if (target.isDead) co_return;
    co_await (usesLook ? lookAtTarget(target) : strikeTarget(target, *blow));
}

Task Medusa::countDown(GameUnit& target) {
    if (const Ref<Sprite> mark = target.addEffect(MARK, {}, true)) mark->setScale(0.5F);
    for (int second = 0; second < COUNTDOWN; ++second) {
        battle_.scope.after(ticks(SECOND * second), [this, &target, number = COUNTDOWN - second] {
            if (!target.isDead) showNumber(target, number);
        });
    }
    constexpr DangerRing WARNING{.scale = 0.3F, .alpha = 0.5F, .time = 20};
    {
        const Token warning = markDanger(battle_, target.position(), WARNING);
        co_await ticks(WARNING.time);
    }
    co_await ticks(SECOND * COUNTDOWN - WARNING.time);
}

void Medusa::showNumber(const GameUnit& target, int secondsLeft) {
    const Vec2 head = target.data.hartPoint - Vec2{0, target.data.unitHeight + 10};
    const auto text = battle_.scope.own(battle_.mcEffectsContainer->addAt<Text>(
        target.position() + head, std::to_string(secondsLeft),
        battle_.game.texts.light(20, Face::Title).colored(Color::hex(0xff3b2e))));
    text->alpha = 0.1F;
    Scope& scope = battle_.scope;
    scope.tween(text, ticks(SECOND), {.alpha = 1});
    scope.tween(text, ticks(SECOND), {.alpha = 0.1F}, {.delay = 2 * SECOND});
    scope.tween(text, ticks(3 * SECOND), {.y = text->y - 60}).then([text] { text->removeSelf(); });
}

/// She appears and plays the clip of the blow before she strikes, so that the player can see which
/// one is coming.
Task Medusa::announceBlow(const Blow* blow) {
    if (isVisible()) {
        co_await ticks(2 * SECOND);
    } else {
        co_await showSomewhere();
    }
    if (blow) co_await play(*blow);
}

// ---- blows from beside the target

Task Medusa::strikeTarget(GameUnit& target, const Blow& blow) {
    co_await hide();
    const int facing = -target.leftOrRight();
    const Vec2 place = target.position();
    co_await show(place + Vec2{-50.F * static_cast<float>(facing), 2}, facing);
    target.removeEffect(MARK);
    const Handle blowing = battle_.scope.start(play(blow));
    co_await ticks(10);
    const UnitQuery under{.centre = place,
                          .radius = blow.radius,
                          .team = UnitQuery::EVERYBODY,
                          .isHarts = false,
                          .count = 100,
                          .noFlying = true,
                          .noSpirits = true};
    bigBumCommand(battle_, under, [&](GameUnit& man) {
        if (!man.isDead && !battle_.game.roster.isSpecial(man.data.type)) blow.hit(man, facing);
    });
    co_await blowing;
    co_await hide();
    co_await showSomewhere();
}

// ---- the look that turns to stone

Task Medusa::lookAtTarget(GameUnit& target) {
    const float x = target.position().x;
    const Vec2& nearestBase = BASES.at(x > GW / 2 ? 1 : 0);
    const bool isInMiddle = x == GW / 2;
    if (!isInMiddle && lastBase_ != &nearestBase) {
        co_await hide();
        co_await showAt(nearestBase);
    }
    figure_->playOnce(ANIM_ATTACK2);
    co_await ticks(18);
    target.removeEffect(MARK);
    const float facing = figure_->xScale < 0 ? -1 : 1;
    const Vec2 eyes = figure_->position() + Vec2{EYES.x * facing, EYES.y};
    const Vec2 goal = target.hartPoint();
    // Her look first hits the mirror in the middle of the garden, which throws it at the target.
    const Vec2 mirror = SCREEN_CENTRE;
    createLineEffect(battle_, LOOK, eyes, mirror);
    battle_.scope.after(ticks(5),
                        [this, mirror, goal] { createLineEffect(battle_, LOOK, mirror, goal); });
    showGlint(mirror, {.rotation = -90});
    showGlint(eyes, {.scale = 2, .rotation = headingOf(mirror - eyes)});
    battle_.playSound("dusa_beam");

    co_await ticks(10);
    const GameUnit* dunstan = nullptr;
    const UnitQuery there{.centre = goal, .radius = 20, .team = UnitQuery::EVERYBODY, .count = 100};
    const bool isAnybodyThere = bigBumCommand(battle_, there, [&dunstan](GameUnit& man) {
        if (man.data.type == DUNSTAN_POLISHED) dunstan = &man;
        man.addCast("StunStone", {.time = 150});
    });
    if (dunstan) co_return co_await seeHerself(dunstan->hartPoint());
    if (!isAnybodyThere) lookIntoDistance(goal);
    co_await ticks(2 * SECOND);
}

/// The target has walked away, so her look flies on and leaves the screen.
void Medusa::lookIntoDistance(Vec2 goal) {
    showGlint(goal, {.scale = 2, .rotation = -90}, 25);
    const float halfStart = goal.x > GW / 2 ? GW / 2 : 0;
    const float x = halfStart + battle_.visualRandom.offset(1, GW / 2);
    const float nearestEdge = goal.y > GH / 2 ? GH : 0;
    createLineEffect(battle_, LOOK, goal, {x, nearestEdge});
}

Task Medusa::seeHerself(Vec2 shield) {
    createLineEffect(battle_, LOOK, shield, figure_->position() + HEART);
    battle_.touches().clearField();
    PinchZoom& zoom = battle_.touches().zoom;
    co_await zoom.glideTo(battle_.scope, figure_->position(), 3, ticks(30));
    figure_->setSequence(ANIM_DEATH);
    figure_->isLooping = false;
    battle_.playSound("dusa_death");
    co_await ticks(55);
    battle_.playSound("sndIceStun");
    figure_->saturation = 0;
    figure_->pause();
    co_await zoom.glideTo(battle_.scope, SCREEN_CENTRE, 0, ticks(30));
    isStone_ = true;

    if (!battle_.isGameOwer()) battle_.decide(true);
    bigBumCommand(battle_, {}, [this](GameUnit& man) {
        battle_.scope.after(ticks(battle_.visualRandom.integer(10, 60)),
                            [this, &man] { petrify(man); });
    });
}

void Medusa::petrify(GameUnit& man) {
    if (man.isDead) return;
    const auto copy = battle_.scope.own(createManCopy(man, *battle_.mcUnitsContainer));
    copy->saturation = 0;
    statues_.push_back(copy);
    man.deleteIt();
    battle_.playSound("sndIceStun");
}

void Medusa::showGlint(Vec2 place, Placing how, int time) {
    const auto light = battle_.scope.own(
        battle_.effects.createAnimation(*battle_.mcEffectsContainer, "anim/Blick", place, how));
    battle_.scope.after(ticks(time), [light] { light->removeSelf(); });
}

// ---- appearing and disappearing

Task Medusa::hide() {
    figure_->setSequence(ANIM_STAY);
    puff();
    battle_.playSound("dusa_teleport");
    co_await battle_.scope.tween(figure_, ticks(5), {.alpha = 0}, {.delay = 5});
}

Task Medusa::show(Vec2 place, int facing) {
    figure_->setPosition(place);
    figure_->xScale = figure_->yScale * static_cast<float>(facing);
    puff();
    co_await battle_.scope.tween(figure_, ticks(5), {.alpha = 1}, {.delay = 5});
}

Task Medusa::showAt(const Vec2& base) {
    lastBase_ = &base;
    return show(base, base.x < GW / 2 ? 1 : -1);
}

void Medusa::puff() {
    battle_.effects.createEffect(*battle_.mcUnitsContainer, "effNinjaDust",
                                 figure_->position() + Vec2{0, 2}, {.scale = 2});
}

Task Medusa::play(Blow blow) {
    battle_.playSound(std::string(blow.sound));
    figure_->playOnce(blow.clip);
    co_await clipEnd(figure_);
}

// ----

Task receiveGuests(GameEngine& battle, Medusa& medusa) {
    co_await showStory(battle.game, battle.mcTopMenuLevel,
                       {left("OrkArmored", "meduza_3_1"),
                        {.text = "meduza_3_2", .anim = "Duza", .isLeft = false, .scale = 0.8F},
                        left("Hero3", "meduza_3_3")});
    co_await medusa.strikeAgainAndAgain();
}

/// A battle that is won doesn't end before Medusa has seen herself in a shield and turned to stone.
/// Then the knights talk about her.
Task sayGoodbye(GameEngine& battle, Medusa& medusa) {
    co_await won(battle);
    {
        const Token held = battle.holdEnd();
        co_await until([&medusa] { return medusa.isStone(); });
        co_await showStory(battle.game, battle.mcTopMenuLevel,
                           {right("Knight5_light", "meduza_3_6"), left("Hero3", "meduza_3_7"),
                            left("Hero3", "meduza_3_8")});
    }
    medusa.leave();
}

}  // namespace

void medusaBoss(GameEngine& battle, Scope& scope) {
    const auto medusa = std::make_shared<Medusa>(battle);
    scope.keep(medusa);
    battle.game.observer.addEventListener(
        scope, START_WAVE,
        [&medusa = *medusa](const WaveStart& start) { medusa.startWave(start); });
    scope.start(receiveGuests(battle, *medusa));
    scope.start(sayGoodbye(battle, *medusa));
}

}  // namespace ravel::levels
