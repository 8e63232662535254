// The battle against Mr Inkwell, a giant octopus who can't be hit. Whenever one of his clips ends,
// he chooses his next action; how he chooses depends on the wave.
#include "battle/Waves.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/Bubble.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/islands/Islands.h"
#include "services/Localization.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

// One endless coroutine, act(), drives the boss: it awaits one action after another, and an action
// lasts at least until his clip ends, so he never chooses anew while a clip is playing. The
// START_WAVE listener swaps the member pointer behaviour_, which act() reads again before the next
// action. Behaviours that want to hit call aim(), which forecasts where units will be, and pass
// its result to doHit(). Drops and bolts run as separate tasks in the battle's scope beside the
// clip. Choices that bear on the fight draw from battle.random, while skins and the order of his
// texts draw from visualRandom.
constexpr Vec2 PLACE{511, 318};
constexpr Vec2 FACE{40, -60};

/// The place where a tentacle comes out of the water.
struct Tentacle {
    Vec2 base;
    int facing;
    float reach = 0;  ///< it can hit up to 1.4 times as far from its usual target
};

constexpr Vec2 alongTentacle(int facing, Vec2 offset) {
    return {offset.x * static_cast<float>(facing), offset.y};
}

// Offset from a tentacle's base to the point it hits, written for facing 1; alongTentacle()
// mirrors x for -1. A base at {653, 240} facing 1 hits {863, 190}, and one at {773, 742} facing -1
// hits {563, 692}.
constexpr Vec2 TO_MARK{210, -50};
constexpr std::array HITTING{
    Tentacle{{653, 240}, 1, 20},  Tentacle{{612, 357}, 1, 20},  Tentacle{{200, 748}, 1, 50},
    Tentacle{{-25, 428}, 1, 50},  Tentacle{{773, 742}, -1, 20}, Tentacle{{1085, 357}, -1, 50},
    Tentacle{{424, 357}, -1, 20}, Tentacle{{987, 420}, -1, 20},
};
// Ticks from a tentacle's appearance to its blow. aim() forecasts with the same number that
// doHit() waits, so both must go on using this constant.
constexpr int HIT_TIME = 15;
constexpr int WARNING = 90;

constexpr Vec2 TO_SHORE{140, 2};
constexpr std::array DROPPING{Tentacle{{20, 418}, 1}, Tentacle{{680, 242}, 1},
                              Tentacle{{1036, 330}, -1}, Tentacle{{407, 335}, -1}};
constexpr int DROP_TIME = 20;

// Links aim() to doHit(). It holds the forecast place instead of a pointer to the unit, so the
// strike goes on even if that unit dies or turns aside in the meantime.
struct Strike {
    int team;
    Vec2 place;
    int facing;
    bool isSpoken;
};

class Octopus {
public:
    explicit Octopus(GameEngine& battle);

    void startWave(int wave);
    Task act();

private:
    using Behaviour = Task (Octopus::*)();
    static const std::array<Behaviour, 10> BY_WAVE;

    Task stayLessTime();
    Task stayMoreTime();
    Task waitSomeTime();
    Task killAllSaySome();
    Task rageKillAll();
    Task killEnemys();
    void limitRage();

    std::optional<Strike> aim(int team, bool isSpoken);
    Task doHit(Strike strike);
    Task doDrop();
    Task drop(Tentacle tentacle);
    GameUnit* findUnitInFront();
    Task doFire(GameUnit* target);
    Task shoot(Vec2 target);
    Task bolt(Vec2 crystal, Vec2 target);

    Ref<BoneSprite> addTentacle(const Tentacle& tentacle, std::string_view clip);
    Task playAnimation(std::string_view clip);
    Task sayText(std::string key);
    std::string nextTaunt(int line) const;

    GameEngine& battle_;
    const Ref<BoneSprite> figure_;
    Behaviour behaviour_ = &Octopus::stayLessTime;
    // Counts actions in a rage; startWave() sets it back, so patience isn't carried over to the
    // next wave.
    int actions_ = 0;
    // Numbers that go into the text keys. The constructor shuffles both arrays, and the indices
    // below walk through them in a circle, so all six are used before one comes again. excuses_
    // copies taunts_ and must therefore be declared after it.
    std::array<int, 6> taunts_{1, 2, 3, 4, 5, 6}, excuses_ = taunts_;
    std::size_t taunt_ = 0, excuse_ = 0;
};

// Entry 0 belongs to wave 1.
const std::array<Octopus::Behaviour, 10> Octopus::BY_WAVE{
    &Octopus::killAllSaySome, &Octopus::waitSomeTime, &Octopus::waitSomeTime,
    &Octopus::rageKillAll,    &Octopus::waitSomeTime, &Octopus::killAllSaySome,
    &Octopus::waitSomeTime,   &Octopus::waitSomeTime, &Octopus::killEnemys,
    &Octopus::rageKillAll};

Octopus::Octopus(GameEngine& battle)
    : battle_(battle),
      figure_(battle.scope.own(
          battle.effects.createAnim(*battle.mcUnitsContainer, "BossOctopus", PLACE))) {
    battle.visualRandom.shuffle(taunts_);
    battle.visualRandom.shuffle(excuses_);
}

void Octopus::startWave(int wave) {
    actions_ = 0;
    // Waves count from 1, as at() would throw for wave 0. After the tenth wave the table has no
    // entry and he keeps the behaviour he has, which may be the calmer one set by limitRage().
    if (wave <= std::ssize(BY_WAVE)) behaviour_ = BY_WAVE.at(wave - 1);
}

Task Octopus::act() {
    co_await stayLessTime();
    while (true) co_await (this->*behaviour_)();
}

// ---- choosing the next action

Task Octopus::stayLessTime() { return playAnimation(ANIM_STAY); }

Task Octopus::stayMoreTime() {
    static constexpr std::array SHOWS{"happy", "frog", "smoke", "fire"};
    // The end of the clip decides when he acts next, so this choice touches the fight and uses the
    // battle's main generator.
    return playAnimation(battle_.random.pick(SHOWS));
}

Task Octopus::waitSomeTime() {
    const bool isAttacking = battle_.random.chance(0.2);
    if (!isAttacking) {
        const int lot = battle_.random.integer(1, 11);
        if (lot == 1) return playAnimation("happy");
        if (lot == 2) return playAnimation("tent1");
        return playAnimation(ANIM_STAY);
    }
    // Half of the attacks try to fire. With no unit in front of him such an attack becomes a drop,
    // so drops are the more frequent of the two.
    GameUnit* target = battle_.random.chance(0.5) ? findUnitInFront() : nullptr;
    return target ? doFire(target) : doDrop();
}

Task Octopus::killAllSaySome() {
    auto strike = aim(TEAM_ENEMY, true);
    // The player's units are in danger only when no tentacle can reach an enemy.
    if (!strike) strike = aim(TEAM_PLAYER, true);
    if (!strike) co_return co_await stayLessTime();
    co_await doHit(*strike);
    co_await stayMoreTime();
}

Task Octopus::rageKillAll() {
    // Counting comes first, but a change of behaviour_ takes effect only at the next turn of
    // act(), so the action that uses up his patience is still a raging one.
    limitRage();
    auto strike = aim(TEAM_PLAYER, false);
    if (!strike) strike = aim(TEAM_ENEMY, false);
    if (strike) return doHit(*strike);
    if (GameUnit* target = findUnitInFront()) return doFire(target);
    return battle_.random.chance(0.5) ? doDrop() : stayLessTime();
}

Task Octopus::killEnemys() {
    limitRage();
    const auto strike = aim(TEAM_ENEMY, false);
    return strike ? doHit(*strike) : stayMoreTime();
}

/// After 13 actions in a rage he becomes calmer, until the next wave begins.
void Octopus::limitRage() {
    constexpr int PATIENCE = 12;
    ++actions_;
    // The counter reaches 12 without effect; the 13th call sets it to 0 and switches the
    // behaviour.
    if (actions_ <= PATIENCE) return;
    actions_ = 0;
    behaviour_ = &Octopus::killAllSaySome;
}

// ---- hitting with a tentacle

/// Chooses a unit that will be within reach of a tentacle when the tentacle comes down. Returns
/// nothing if there is none.
std::optional<Strike> Octopus::aim(int team, bool isSpoken) {
    const bool isAtPlayer = team == TEAM_PLAYER;
    // This must be the same condition under which doHit() waits for WARNING. A spoken strike at
    // the player is forecast 90 + 15 = 105 ticks ahead, any other 15 ticks. If the two conditions
    // differed, the tentacle would come down where the unit no longer is or not yet is.
    const int delay = isSpoken && isAtPlayer ? WARNING : 0;
    std::vector<GameUnit*> units = battle_.manArray();
    std::erase_if(units, [isAtPlayer](const GameUnit* man) {
        const bool isPlayers = man->team == TEAM_PLAYER;
        // Every team other than the player's counts as the enemy here.
        return man->isDead || isPlayers != isAtPlayer;
    });
    // The search below stops at the first unit within reach, so without shuffling the units at the
    // front of the list would be hit again and again.
    battle_.random.shuffle(units);
    for (const GameUnit* man : units) {
        const Vec2 place = man->getNextPosition(delay + HIT_TIME);
        for (const auto& [base, facing, reach] : HITTING) {
            const Vec2 usualMark = base + alongTentacle(facing, TO_MARK);
            // Compares squares, which saves a root: reach 20 allows a squared distance below 800,
            // about 28 from the usual mark, and reach 50 one below 5000, about 70. If several
            // tentacles reach the place, the first in HITTING wins.
            const bool isInReach = dist2(place, usualMark) < 2 * reach * reach;
            if (isInReach) return Strike{team, place, facing, isSpoken};
        }
    }
    return std::nullopt;
}

Task Octopus::doHit(Strike strike) {
    const bool isTaunt = strike.isSpoken && strike.team == TEAM_PLAYER;
    Token mark = markDanger(battle_, strike.place, {.scale = 0.5F});
    Handle taunt;
    if (isTaunt) {
        // The taunt runs beside the strike, because a long text may take more time than the
        // warning.
        taunt = battle_.scope.start(sayText(nextTaunt(1)));
        co_await ticks(WARNING);
    }
    // The base is worked back from the target, so that the tip lands exactly on the mark. For a
    // strike at {870, 200} facing 1, the tentacle rises at {660, 250} instead of its usual {653,
    // 240}.
    addTentacle({strike.place - alongTentacle(strike.facing, TO_MARK), strike.facing}, "hit");
    battle_.playSound("octopus_hit");
    // Started without waiting, since the blow falls in the middle of the clip; the rest of the
    // clip is awaited after the damage is done.
    const Handle hit = battle_.scope.start(playAnimation("hit"));
    co_await ticks(HIT_TIME);
    mark.reset();
    shaker(battle_);
    const bool isHit = crush(battle_, strike.place);
    co_await hit;
    taunt.cancel();  // a long text may still be visible
    if (isTaunt) {
        co_await sayText(nextTaunt(isHit ? 2 : 3));
        // Moves on only after the second line, because both lines must use the same number: if it
        // is 4, "Islends_bt_4_1" is followed by "Islends_bt_4_2" after a hit or by
        // "Islends_bt_4_3" after a miss.
        taunt_ = (taunt_ + 1) % taunts_.size();
    } else if (strike.isSpoken && isHit) {
        co_await sayText("Islends_bt_a_" + std::to_string(excuses_.at(excuse_)));
        excuse_ = (excuse_ + 1) % excuses_.size();
    }
}

// ---- dropping starfish

Task Octopus::doDrop() {
    battle_.scope.start(drop(battle_.random.pick(DROPPING)));
    return playAnimation("drop");
}

// Takes the tentacle by value, as the coroutine still needs it after its pause. Until then the
// starfish is a mere picture hanging on the tentacle; afterwards a real unit with the same skin
// variants takes its place, so the exchange doesn't show.
Task Octopus::drop(Tentacle from) {
    const auto tentacle = addTentacle(from, "drop");
    const UnitDefinition& data = battle_.game.roster.getData(STARFISH);
    const SkinVariants variants =
        battle_.game.animations.getSkinRandomArray(data.skin, battle_.visualRandom);
    const auto passenger =
        battle_.effects.createBoneAnimation(*battle_.mcUnitsContainer, data.skin, variants);
    passenger->setScale(data.scale * tentacle->definition().scale);
    passenger->setSequence(ANIM_STAY);
    tentacle->attach("Unit", passenger);
    co_await ticks(DROP_TIME);
    passenger->removeSelf();

    const Vec2 shore = from.base + alongTentacle(from.facing, TO_SHORE);
    // The shore point needn't be the start of a way, so the new unit joins the nearest way at the
    // point found there. From the base {20, 418} the shore is {160, 420}.
    const Way::Nearest road = battle_.way.getClosedWay(shore);
    GameUnit* man = battle_.createMan({.type = STARFISH,
                                       .position = shore,
                                       .way = road.way,
                                       .currentPoint = road.i,
                                       .skinRandomArray = variants});
    man->rotateUnit(from.facing);
    battle_.effects.createEffect(*battle_.mcBackContainer, "effDust", shore);
}

// ---- bolts from his two crystals

/// Returns a random unit of the player in front of him, or null. He can't see units behind him.
GameUnit* Octopus::findUnitInFront() {
    std::vector<GameUnit*> units = battle_.manArray();
    std::erase_if(units, [](const GameUnit* man) {
        // In front means a y greater than his own 318.
        return man->isDead || man->team != TEAM_PLAYER || man->position().y <= PLACE.y;
    });
    return units.empty() ? nullptr : battle_.random.pick(units);
}

Task Octopus::doFire(GameUnit* target) {
    // Passes on the position, not the unit: the bolts don't follow a unit that walks away, and
    // nothing later depends on its being alive.
    battle_.scope.start(shoot(target->position()));
    return playAnimation("fire");
}

// Both bolts go to the same spot, one from each crystal. Counted from the mark, they start at
// ticks 28 and 61 and strike 6 ticks later, at 34 and 67, so a unit that stays there is caught
// twice.
Task Octopus::shoot(Vec2 target) {
    const Token mark = markDanger(battle_, target, {.scale = 0.5F});
    co_await ticks(28);
    battle_.scope.start(bolt({19, -228}, target));
    co_await ticks(33);
    battle_.scope.start(bolt({-26, -225}, target));
}

Task Octopus::bolt(Vec2 crystal, Vec2 target) {
    battle_.playSound("octopus_crystal");
    createLineEffect(battle_, "light/BlueLight", PLACE + crystal, target);
    co_await ticks(6);
    battle_.createEffect("effBlueBang", target, {.facing = battle_.visualRandom.sign()});
    // The blast doesn't ask for a side: his own allies within the radius are hurt as well.
    const UnitQuery near{
        .centre = target, .radius = 30, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle_, near, [](GameUnit& man) {
        man.haveDemage({.damage = 50, .damageType = DamageType::MAGIC});
    });
}

// ---- his figure and his words

Ref<BoneSprite> Octopus::addTentacle(const Tentacle& tentacle, std::string_view clip) {
    const auto figure = battle_.scope.own(battle_.effects.createAnim(
        *battle_.mcUnitsContainer, "BossOctopusTent", tentacle.base, clip));
    // Multiplying keeps the size the figure came with and mirrors it for facing -1.
    figure->xScale *= static_cast<float>(tentacle.facing);
    // The figure goes away when its clip ends, which is why doHit() can ignore the returned
    // reference.
    figure->isRemovedAtEnd = true;
    return figure;
}

Task Octopus::playAnimation(std::string_view clip) {
    if (clip == "smoke" || clip == "frog") battle_.playSound("octopus_" + std::string(clip));
    figure_->playOnce(clip);
    co_await clipEnd(figure_);
}

/// Shows a text until the player can have read it.
Task Octopus::sayText(std::string key) {
    // The coroutine holds the bubble, so it disappears when the task ends or when doHit() cancels
    // it.
    const Token bubble = addBubble(battle_, key, PLACE + Vec2{180, -150}, PLACE + FACE);
    figure_->setSequence("say");
    Localization& texts = battle_.game.texts;
    // Reading time grows with the translated text: 40 characters give 25 + 120 = 145 ticks.
    co_await ticks(25 + static_cast<int>(3 * texts.characterCount(texts.getText(key))));
}

std::string Octopus::nextTaunt(int line) const {
    return "Islends_bt_" + std::to_string(taunts_.at(taunt_)) + "_" + std::to_string(line);
}

/// After the dialogue the first wave begins, unless the player has called it already.
Task welcomePlayer(GameEngine& battle) {
    const auto inkwell = [](std::string text) {
        return StoryLine{
            .text = std::move(text), .anim = "BossOctopus", .isLeft = false, .scale = -1};
    };
    co_await tellAtStart(battle, {{.text = "Islends_story_boss_preboss_1", .isLeft = false},
                                  left("HelpHero", "Islends_story_boss_preboss_2"),
                                  inkwell("Islends_story_boss_preboss_3"),
                                  inkwell("Islends_story_boss_preboss_4"),
                                  inkwell("Islends_story_boss_preboss_5")});
    if (battle.waves().currentWave() == 1) battle.waves().startNextWave();
}

}  // namespace

void octopusBoss(GameEngine& battle, Scope& scope) {
    const auto octopus = std::make_shared<Octopus>(battle);
    // The listener and act() use the boss through a bare reference and `this`, so the scope has to
    // own him. The listener is added before the tasks start, because welcomePlayer() may itself
    // begin the first wave, which he must hear.
    scope.keep(octopus);
    battle.game.observer.addEventListener(
        scope, START_WAVE,
        [&octopus = *octopus](const WaveStart& start) { octopus.startWave(start.wave); });
    scope.start(octopus->act());
    scope.start(welcomePlayer(battle));
}

}  // namespace ravel::levels
