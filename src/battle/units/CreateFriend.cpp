/*
 * Creates companions beside their owner and unlinks them when either side leaves the battle.
 * `createFriend` sets the links on both units, and `partFromFriends` clears both, so neither list
 * keeps a unit that has left. A restartable companion is created again by a timer that calls
 * `createFriend` with the values stored on the old one.
 */
#include "battle/units/CreateFriend.h"

#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

constexpr float DISTANCE_TO_OWNER = 30;
constexpr int TICKS_UNTIL_RETURN = 300;

Vec2 randomPlaceBeside(const GameUnit& owner) {
    const float angle = owner.battle.random.offset(1, 360);
    return owner.position() + direction(angle) * DISTANCE_TO_OWNER;
}

}  // namespace

GameUnit* createFriend(GameUnit& owner, const Friend& wanted) {
    if (owner.isDead) return nullptr;
    GameEngine& battle = owner.battle;
    const Vec2 place = wanted.position ? *wanted.position : randomPlaceBeside(owner);
    GameUnit* man = battle.createMan(
        {.type = wanted.type, .team = owner.team, .position = place, .isTurnedByLot = true});
    if (!man) return nullptr;
    man->friendParent = &owner;
    man->isRestartable = wanted.isRestartable;
    man->arrivalEffect = wanted.effect;
    owner.friendChildsArray.push_back(man);

    if (!wanted.effect.empty()) {
        battle.createEffect(wanted.effect, place + Vec2{0, man->data.hartPoint.y});
    }
    if (!wanted.sound.empty()) battle.playSound(wanted.sound);
    return man;
}

void partFromFriends(GameUnit& man) {
    // Each companion is unlinked before it is killed. When its own death leads here, it finds no
    // owner, so it neither changes this list nor schedules a return.
    while (!man.friendChildsArray.empty()) {
        GameUnit* companion = man.friendChildsArray.back();
        man.friendChildsArray.pop_back();
        companion->friendParent = nullptr;
        companion->death();
    }

    GameUnit* const owner = man.friendParent;
    if (!owner) return;
    man.friendParent = nullptr;
    std::erase(owner->friendChildsArray, &man);
    if (!man.isRestartable) return;
    // If the owner dies during the wait, `createFriend` returns null and the companion stays away.
    man.battle.scope.after(ticks(TICKS_UNTIL_RETURN), [owner, &man] {
        createFriend(*owner,
                     {.type = man.data.type, .isRestartable = true, .effect = man.arrivalEffect});
    });
}

}  // namespace ravel
