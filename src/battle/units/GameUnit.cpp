// Creates and updates units, and manages their skills and status effects.
#include "battle/units/GameUnit.h"

#include "battle/BattleKinds.h"
#include "battle/Waves.h"
#include "battle/ai/AIManager.h"
#include "battle/ai/States.h"
#include "battle/units/CreateFriend.h"
#include "model/effects/EffectDefinitions.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

/// The speed of the player's units is rounded down to one decimal.
double walkingSpeed(const UnitDefinition& data, int team) {
    // For example, 1.27 becomes 12.7, then 12, then 1.2. The tiny addition keeps a product that
    // lands just below a whole number from losing a whole tenth.
    constexpr double ROUNDING_ERROR = 1e-9;
    if (team != TEAM_PLAYER) return data.speed;
    return std::floor(data.speed * 10 + ROUNDING_ERROR) / 10;
}

}  // namespace

// `type` and `team` are the current values, which effects may have changed, while `unitType` is
// always the original one.
Facts factsOf(const GameUnit& unit) {
    return {{"type", unit.type.get()},
            {"unitType", std::string(nameOf(unit.unitType))},
            {"team", unit.team.get()}};
}

Facts factsOf(const CastAdded& data) {
    Facts facts = factsOf(data.man);
    facts.push_back({"name", std::string(data.name)});
    return facts;
}

// Copies the values of the unit type and places empty groups on the field. The unit has no skills,
// AI or figure until `initMan` has run.
GameUnit::GameUnit(GameEngine& battle, const Spawn& spawn)
    : battle(battle),
      data(battle.game.roster.getData(spawn.type)),
      unitType(data.unitType),
      isCopy(spawn.isCopy),
      type(spawn.type),
      team(spawn.team),
      isBot(spawn.way.has_value()),
      damage(data.damage),
      armor(data.armor),
      magicArmor(data.magicArmor),
      speed(walkingSpeed(data, spawn.team)),
      range(data.range),
      isFlying(data.isFlying),
      isInvisible(data.isInvisible),
      anim_stay(std::string(ANIM_STAY)),
      anim_run(std::string(ANIM_RUN)),
      anim_death(std::string(ANIM_DEATH)),
      anim_melee(std::string(ANIM_ATTACK1)),
      anim_dist(std::string(ANIM_ATTACK2)),
      hp(data.maxHp),
      maxHp(data.maxHp),
      hpRegen(data.hpRegen),
      damageType(data.damageType),
      damageBuf(data.damageBuf),
      melee(data.melee),
      reloading(data.reloading),
      timeToAttack(data.timeToAttack),
      coinsCount(data.coinsCount),
      lifeCount(data.lifeCount),
      isSpirit(data.isSpirit),
      immunity(data.immunity),
      moveCommand(data.moveCommand),
      pointToStay(getLevelPoint(getMapPoint(spawn.position))),
      pointToGo(spawn.way),
      currentPoint(spawn.currentPoint),
      randomPoint(battle.random.scatter(20)),
      model(battle.mcUnitsContainer->addAt<Group>(spawn.position)),
      mcGuyContainer(model->add<Group>()),
      position_(spawn.position) {}

GameUnit::~GameUnit() = default;

// The order matters here: `infoData` comes first because the health depends on the wave, and the
// watchers are set before the values that they react to.
void GameUnit::initMan(const Spawn& spawn) {
    infoData = {.wave = battle.waves().currentWave(), .line = pointToGo ? pointToGo->line() : 1};
    addSpells(data.spells);
    maxHp = battle.setup.rules.survivalHp(maxHp, type, team, infoData.wave);
    hp = maxHp;
    // Set before the base value, so that the first AI is stored in `will_`. As there is no
    // previous AI then, `onWillChanged` returns before it touches the figure, which doesn't exist
    // yet.
    unitAiManager.watch([this] { onWillChanged(); });
    unitAiManager.setBase(std::make_shared<AIManager>(makeStates(*this, data.statesArray)));

    // Must come before `setSkin`, since the figure is created in answer to the change of `look`.
    // The watchers below and `loadSkin` need that figure.
    look.watch([this] { onLookChanged(); });
    setSkin(type, spawn.skinRandomArray
                      ? *spawn.skinRandomArray
                      : battle.game.animations.getSkinRandomArray(data.skin, battle.visualRandom));
    isPaused.watch([this] { playUnlessPaused(); });
    isGrey.watch([this] { mcGuy->saturation = isGrey ? 0 : 1; });
    speed.watch([this] { updatePace(); });
    walkClip_ = anim_run.get();
    anim_run.watch([this] { onWalkChanged(); });
    loadSkin(anim_stay.get());
    loadGuy();
    rotateTo(pointToGo ? pointToGo->point(currentPoint) : position_);
    if (spawn.isTurnedByLot) rotateUnit(battle.random.sign());
    addGain();
    // `addGain` can raise `maxHp` but leaves `hp` alone. Without this line, a unit with 100 health
    // and a bonus of 20 would start with 100 of 120.
    hp = maxHp;
    if (const HeroSetup* hero = battle.setup.getHeroByUnit(data.type)) addSpells(hero->skills);
}

// Sums the gains of the unit's grade and, for a hero, of its items before applying them, so
// `cutReloading` runs once on the total.
void GameUnit::addGain() {
    const BattleSetup& setup = battle.setup;
    Gains gains;
    if (const auto grade = setup.gradeGains.find(unitType); grade != setup.gradeGains.end())
        gains += grade->second;
    if (const HeroSetup* hero = setup.getHeroByUnit(data.type)) {
        const std::vector<int> petsWithoutItems = gains.pets;
        gains += hero->itemGains;
        // A copy of a hero keeps the stats and spells of the items but not their pets. If the
        // grade gives pet A and an item pet B, the copy gets only A.
        if (isCopy) gains.pets = petsWithoutItems;
    }

    addStats(gains.stats);
    reloading = gains.cutReloading(reloading);
    immunity.insert(immunity.end(), gains.immunity.begin(), gains.immunity.end());
    if (gains.moveCommand) moveCommand = *gains.moveCommand;
    addSpells(gains.spells);
    for (const int pet : gains.pets) createFriend(*this, Friend::pet(pet));
}

// Changes the base values, so layers of running effects stay in place and the bonus remains when
// they are removed. `maxHp` and `hpRegen` have no layers and are changed directly.
void GameUnit::addStats(const Stats& stats) {
    damage.setBase(damage.base() + stats[Stat::damage]);
    armor.setBase(armor.base() + stats[Stat::armor]);
    magicArmor.setBase(magicArmor.base() + stats[Stat::magicArmor]);
    speed.setBase(speed.base() + stats[Stat::speed]);
    range.setBase(range.base() + static_cast<float>(stats[Stat::range]));
    maxHp += stats[Stat::maxHp];
    hpRegen += stats[Stat::hpRegen];
}

void GameUnit::removeLayers(const void* owner) {
    // A new `Layered` member must be added to the list below, or layers of an ended owner would
    // stay on it.
    const auto removeFrom = [owner](auto&... values) { (values.remove(owner), ...); };
    // `look` is removed first, because a borrowed figure may not have the unit's own animations,
    // which the following layers restore.
    removeFrom(look, type, team, isBot, damage, armor, magicArmor, speed, range, isFlying,
               isInvisible, anim_stay, anim_run, anim_death, anim_melee, anim_dist, unitAiManager,
               isPaused, isGrey);
}

void GameUnit::doSome() {
    // The count is taken before the loop, so skills that are added during this tick first run in
    // the next one. The same holds for the effects below.
    for (std::size_t i = 0, count = spells_.size(); i < count && !isDead; ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { spell.update(); });
    }
    for (std::size_t i = 0, count = casts_.size(); i < count && !isDead; ++i) {
        // The effect is looked up by index each time, because `eventFrame` may add effects and so
        // move the elements of `casts_`. An effect that throws is dropped like one that has ended.
        const bool hasRun = tryRun([&] {
            if (!casts_[i].isDropped && !casts_[i].cast->isRemove()) casts_[i].cast->eventFrame();
        });
        if (!hasRun || casts_[i].cast->isRemove()) dropCast(i);
    }
    // Dropped effects are moved out before the erase, which would otherwise destroy them. This
    // also runs if the unit has died during the tick.
    for (Carried& carried : casts_) {
        if (carried.isDropped) endedCasts_.push_back(std::move(carried.cast));
    }
    std::erase_if(casts_, [](const Carried& carried) { return carried.isDropped; });
    if (!isDead) think();
}

void GameUnit::think() {
    constexpr int TICKS_AFTER_ERROR = 30;
    const std::shared_ptr<AIManager> brain = unitAiManager;  // a copy: `update` may replace it
    const bool hasRun = tryRun([&] { brain->update(); });
    // The pause goes to the AI that failed, even if `update` has put another one on top.
    if (!hasRun) brain->addUrgentState(StayState(TICKS_AFTER_ERROR));
}

bool GameUnit::isStunned() const {
    // Dropped effects remain in the list until the end of the tick and must not count as stuns.
    return std::ranges::any_of(casts_, [](const Carried& c) { return c.isStun && !c.isDropped; });
}

void GameUnit::addUrgentState(std::shared_ptr<StateFactory> state, bool clear) {
    // An order to a stunned unit is lost, not queued. A stun can still pass its own state from its
    // constructor, because `addCast` lists the effect only afterwards.
    if (isDead || isStunned()) return;
    if (const std::shared_ptr<AIManager> brain = unitAiManager)
        brain->addUrgentState(std::move(state), clear);
}

void GameUnit::onWillChanged() {
    const std::shared_ptr<AIManager> previous = will_;
    will_ = unitAiManager.get();
    // Nothing is to be done if the AI on top is still the same, for example after a change to a
    // covered layer.
    if (!previous || previous == will_) return;
    // A frozen unit may still show its walking clip. If the ice is gone when this AI takes over
    // again, the unit must stand.
    const bool isWalking = currentAnim == anim_run.get() && !isPaused;
    previous->suspend(isWalking);
    loadSkin(will_->isWalking() ? anim_run.get() : anim_stay.get());
}

void GameUnit::addSpells(std::span<const Record> entries) {
    for (const Record& shared : entries) {
        const Record entry = battle.game.effectDefinitions.withDefaults(shared);
        const auto name = entry.get<std::string>("name");
        // An unknown name costs the unit only this skill; the remaining entries are still added.
        const auto* make = battle.game.shared<BattleKinds>().spells.find(name);
        if (!make) {
            battle.game.log.warning("Nobody makes the spell " + name);
            continue;
        }
        std::unique_ptr<Spell> spell = (*make)(*this, entry);
        // These two keys are exempt from the check below. It must follow the maker, which reads
        // the settings that it knows from the entry.
        entry.ignore("stars");
        entry.ignore("level");
        entry.expectNoMoreKeys();
        spell->name = name;
        spells_.push_back(std::move(spell));
    }
}

void GameUnit::switchOff(const Spell& spell) {
    for (std::unique_ptr<Spell>& own : spells_) {
        if (own.get() != &spell) continue;
        // The skill is moved, not destroyed, since the failed call may still refer to it. Its
        // place is filled again so that the indexes and the count in `doSome` stay valid.
        endedSpells_.push_back(std::move(own));
        own = std::make_unique<Spell>(*this);  // a skill that does nothing
    }
}

Cast* GameUnit::findCast(std::string_view name) const {
    for (const Carried& carried : casts_) {
        // Skipping dropped effects lets one of the same name be added again within the same tick.
        if (!carried.isDropped && carried.name == name) return carried.cast.get();
    }
    return nullptr;
}

bool GameUnit::isHaveCast(std::string_view name) const { return findCast(name) != nullptr; }

void GameUnit::addCast(std::string_view name, const CastData& data) {
    if (isDead || std::ranges::find(immunity, name) != immunity.end()) return;
    // Sent before the effect is looked up, so observers are also told when a running effect is
    // only restarted.
    battle.game.observer.dispatchEvent(CAST_ADDED, {*this, name, data});
    if (Cast* carried = findCast(name)) {
        if (!carried->isRemove()) {
            carried->update(data);
            return;
        }
        // The carried effect has already ended but is still listed. It is marked as dropped, and a
        // new one is made instead of restarting it.
        removeCast(name);
    }
    const auto* make = battle.game.shared<BattleKinds>().casts.find(name);
    if (!make) {
        battle.game.log.warning("Nobody makes the status effect " + std::string(name));
        return;
    }
    // During the constructor `findCast` doesn't find the new effect yet, as it enters the list
    // only below.
    std::unique_ptr<Cast> cast = (*make)(*this, data);
    const auto& definitions = battle.game.effectDefinitions.casts();
    const auto definition = definitions.find(name);
    // An effect without a definition isn't a stun.
    const bool isStun = definition != definitions.end() && definition->second.isStun;
    casts_.push_back({.name = std::string(name), .cast = std::move(cast), .isStun = isStun});
    // The effect's constructor may have killed the unit.
    const bool hasKilled = isDead;
    // The effect wasn't listed when the unit died, and `doSome` runs no effects of dead units, so
    // it is ended here to undo its changes.
    if (hasKilled) dropCast(casts_.size() - 1);
}

void GameUnit::removeCast(std::string_view name) {
    // The size is read anew in each round, because ending an effect may add others. Dropping an
    // effect twice does no harm, since its `undo` runs only once.
    for (std::size_t i = 0; i < casts_.size(); ++i) {
        if (casts_[i].name == name) dropCast(i);
    }
}

// Dropped effects stay in the list until the end of `doSome`, so that loops by index skip none.
void GameUnit::dropCast(std::size_t index) {
    tryRun([&] { casts_[index].cast->remove(); });
    // Reached even if `undo` has thrown, so a failing effect can't stay active. The element is
    // indexed again because `undo` may have made the list grow.
    casts_[index].isDropped = true;
}

}  // namespace ravel
