// A unit's hits, healing, death and removal.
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

/// Half a minute after a figure has gone, no skill's timer asks for it any more.
constexpr int REMEMBERED_TICKS = 900;
/// Any would do; this one is in every battle.
constexpr const char* PLAIN_FIGURE = "TowerDefault";

}  // namespace

Remains::Remains(GameEngine& battle)
    : model(battle.mcUnitsContainer->add<Group>()),
      mcGuyContainer(model->add<Group>()),
      mcGuy(battle.effects.createAnim(*mcGuyContainer, PLAIN_FIGURE, {})) {
    model->removeSelf();
}

// A hook may kill the unit; the others are then not called.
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
    const int least = std::max(1, static_cast<int>(damage.get()));
    return battle.random.integer(least, least * 5 / 4 + 1);
}

void GameUnit::setDamage(GameUnit& target, const Blow& blow) {
    Hit hit{blow.damage ? *blow.damage : getDemage(), blow.damageType.value_or(damageType),
            blow.subType, this};
    const double before = target.hp;
    target.haveDemage(hit);
    hit.isHarmless = target.hp == before;
    forEachHook([&](HitHooks& hooks) { hooks.setDamage(target, hit); });
}

void GameUnit::haveDemage(Hit hit) {
    if (isDead) return;
    if (hit.dealer) {
        const auto& factors = hit.dealer->damageBuf;
        if (const auto factor = factors.find(unitType); factor != factors.end())
            hit.damage *= factor->second;
    }
    if (hit.damageType != DamageType::PURE) {
        hit.damage -= hit.damage * (hit.damageType == DamageType::MAGIC ? magicArmor : armor) / 100;
    }
    const int count = std::max(1, roundHalfUp(hit.damage));
    hit.damage = count;
    constexpr int DOG = 1;  // what a pet suffers is no news
    if (type != DOG) battle.game.observer.dispatchEvent(EVENT_DAMAGE, {count, hit.damageType});

    forEachHook([&](HitHooks& hooks) { hit.damage = hooks.haveDamage(hit); });
    if (isDead) return;
    setHp(hp - hit.damage);
}

void GameUnit::setHp(double amount) {
    hp = std::min(maxHp, amount);
    if (hp <= 0) return death();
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
    // A listener to the event may hit the unit once more.
    if (isDead || std::exchange(isDying_, true)) return;
    battle.game.observer.dispatchEvent(MONSTER_DIE, *this);
    if (parentTower) parentTower->youWariorDied(*this);
    tellOfHerosFall();
    giveMoney();
    createDeadMan(*this);
    remove();
}

void GameUnit::tellOfHerosFall() {
    if (!std::exchange(isHero, false)) return;
    heroFell.emit();
    const HeroSetup* hero = battle.setup.getHeroByUnit(data.type);
    battle.game.observer.dispatchEvent(HERO_DIE, {*this, hero ? hero->name : ""});
}

void GameUnit::giveMoney() {
    if (team != TEAM_PLAYER) battle.addMoney(coinsCount);
}

void GameUnit::deleteIt() {
    if (parentTower) parentTower->youWariorDied(*this);
    // That the battle is over, or left, is no fall.
    if (!battle.isGameOwer() && !battle.scope.isEnded()) tellOfHerosFall();
    remove();
    removeModel();
}

void GameUnit::remove() {
    if (std::exchange(isDead, true)) return;
    for (std::size_t i = 0; i < casts_.size(); ++i) dropCast(i);
    for (std::size_t i = 0; i < spells_.size(); ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { spell.remove(); });
    }
    removeMarks();
    freeFromTarget();
    // His own opponent is free with that, but he may have had several.
    for (GameUnit* other : battle.manArray()) {
        if (other->currentTarget == this) other->freeFromTarget();
    }
    battle.stopMeeleSound();
    partFromFriends(*this);
    parentTower = nullptr;
}

void GameUnit::removeModel() {
    model->removeSelf();
    if (isDead) battle.scope.after(ticks(REMEMBERED_TICKS), [this] { freeMemory(); });
}

void GameUnit::freeMemory() {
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
    GameUnit* target = std::exchange(currentTarget, nullptr);
    if (!target) return;
    if (target->currentTarget == this) {
        target->currentTarget = nullptr;
        target->isInMeleBattle = false;
    }
    battle.stopMeeleSound();
}

}  // namespace ravel
