// Hits, healing, death and removal of units.
#include "battle/commands/CreateDeadMan.h"
#include "battle/towers/Tower.h"
#include "battle/units/CreateFriend.h"
#include "battle/units/GameUnit.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

/// After half a minute, no timer of a skill uses the figure of a dead unit any more.
constexpr int TICKS_UNTIL_FORGOTTEN = 900;
/// Any figure would do. This one is loaded in every battle.
constexpr const char* PLAIN_FIGURE = "TowerDefault";

}  // namespace

Remains::Remains(GameEngine& battle)
    : model(battle.mcUnitsContainer->add<Group>()),
      mcGuyContainer(model->add<Group>()),
      mcGuy(battle.effects.createAnim(*mcGuyContainer, PLAIN_FIGURE, {})) {
    model->removeSelf();
}

// Calls `hook` for all skills and status effects. Stops if one of them kills the unit.
template <class Hook>
void GameUnit::forEachHook(Hook hook) {
    for (std::size_t i = 0, count = spells_.size(); i < count && !isDead; ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { hook(spell); });
    }
    for (std::size_t i = 0, count = casts_.size(); i < count && !isDead; ++i) {
        Cast& cast = *casts_[i].cast;
        if (!cast.isRemove() && !tryRun([&] { hook(cast); })) dropCast(i);
    }
}

int GameUnit::getDemage() {
    const int lowest = std::max(1, static_cast<int>(damage.get()));
    const int highest = lowest * 5 / 4 + 1;
    return battle.random.integer(lowest, highest);
}

void GameUnit::setDamage(GameUnit& target, const Blow& blow) {
    Hit hit{.damage = blow.damage ? *blow.damage : getDemage(),
            .damageType = blow.damageType.value_or(damageType),
            .subType = blow.subType,
            .dealer = this};
    const double hpBefore = target.hp;
    target.haveDemage(hit);
    hit.isHarmless = target.hp == hpBefore;
    forEachHook([&](HitHooks& hooks) { hooks.setDamage(target, hit); });
}

void GameUnit::haveDemage(Hit hit) {
    if (isDead) return;
    if (hit.dealer) {
        const auto& factorsByUnitType = hit.dealer->damageBuf;
        const auto factor = factorsByUnitType.find(unitType);
        if (factor != factorsByUnitType.end()) hit.damage *= factor->second;
    }
    if (hit.damageType != DamageType::PURE) {
        const double absorbedPercent =
            hit.damageType == DamageType::MAGIC ? magicArmor.get() : armor.get();
        hit.damage -= hit.damage * absorbedPercent / 100;
    }
    const int damageAfterArmor = std::max(1, roundHalfUp(hit.damage));
    hit.damage = damageAfterArmor;
    constexpr int DOG = 1;  // damage to a pet isn't reported
    if (type != DOG)
        battle.game.observer.dispatchEvent(EVENT_DAMAGE, {damageAfterArmor, hit.damageType});

    forEachHook([&](HitHooks& hooks) { hit.damage = hooks.haveDamage(hit); });
    if (isDead) return;
    setHp(hp - hit.damage);
}

void GameUnit::setHp(double amount) {
    hp = std::min(maxHp, amount);
    if (hp <= 0) {
        death();
        return;
    }
    showHp();
    hpChanged.emit();
}

void GameUnit::addHp(double amount, bool showHeart) {
    if (isDead || hp >= maxHp) return;
    setHp(hp + roundHalfUp(amount));
    if (!showHeart) return;
    battle.createEffect("newManEffects/Hart", position_ + data.hartPoint, {.scale = 0.6F});
}

void GameUnit::death() {
    // A listener of the event may hit the unit again.
    if (isDead || isDying_) return;
    isDying_ = true;
    battle.game.observer.dispatchEvent(MONSTER_DIE, *this);
    if (parentTower) parentTower->youWariorDied(*this);
    reportHeroDeath();
    giveMoney();
    createDeadMan(*this);
    remove();
}

void GameUnit::reportHeroDeath() {
    if (!isHero) return;
    isHero = false;
    heroFell.emit();
    const HeroSetup* hero = battle.setup.getHeroByUnit(data.type);
    battle.game.observer.dispatchEvent(HERO_DIE, {*this, hero ? hero->name : ""});
}

void GameUnit::giveMoney() {
    if (team != TEAM_PLAYER) battle.addMoney(coinsCount);
}

void GameUnit::deleteIt() {
    if (parentTower) parentTower->youWariorDied(*this);
    // Units are also removed when the battle is over or the player leaves it. This doesn't count as
    // the hero's death.
    const bool isBattleOver = battle.isGameOwer() || battle.scope.isEnded();
    if (!isBattleOver) reportHeroDeath();
    remove();
    removeModel();
}

void GameUnit::remove() {
    if (isDead) return;
    isDead = true;
    for (std::size_t i = 0; i < casts_.size(); ++i) dropCast(i);
    for (std::size_t i = 0; i < spells_.size(); ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { spell.remove(); });
    }
    removeMarks();
    freeFromTarget();
    // `freeFromTarget` has freed the unit's own target, but other units may have attacked it as
    // well.
    for (GameUnit* other : battle.manArray()) {
        if (other->currentTarget == this) other->freeFromTarget();
    }
    battle.stopMeeleSound();
    partFromFriends(*this);
    parentTower = nullptr;
}

void GameUnit::removeModel() {
    model->removeSelf();
    if (isDead)
        battle.scope.after(ticks(TICKS_UNTIL_FORGOTTEN), [this] { replaceFigureWithRemains(); });
}

void GameUnit::replaceFigureWithRemains() {
    if (!battle.remains) battle.remains = std::make_shared<Remains>(battle);
    model = battle.remains->model;
    mcGuyContainer = battle.remains->mcGuyContainer;
    mcGuy = battle.remains->mcGuy;
    unitAiManager = Layered<std::shared_ptr<AIManager>>();
    will_ = nullptr;
    hpCounter_ = nullptr;
    bubble_ = nullptr;
}

void GameUnit::freeFromTarget() {
    isInMeleBattle = false;
    GameUnit* const target = currentTarget;
    if (!target) return;
    currentTarget = nullptr;
    if (target->currentTarget == this) {
        target->currentTarget = nullptr;
        target->isInMeleBattle = false;
    }
    battle.stopMeeleSound();
}

}  // namespace ravel
