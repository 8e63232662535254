#include "battle/units/CreateFriend.h"

#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

constexpr float DISTANCE = 30;
constexpr int RETURN_TIME = 300;

Vec2 beside(const GameUnit& owner) {
    return owner.position() + direction(owner.battle.random.offset(1, 360)) * DISTANCE;
}

}  // namespace

GameUnit* createFriend(GameUnit& owner, const Friend& wanted) {
    if (owner.isDead) return nullptr;
    GameEngine& battle = owner.battle;
    const Vec2 place = wanted.position ? *wanted.position : beside(owner);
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
    while (!man.friendChildsArray.empty()) {
        GameUnit* companion = man.friendChildsArray.back();
        man.friendChildsArray.pop_back();
        companion->friendParent = nullptr;
        companion->death();
    }

    GameUnit* owner = std::exchange(man.friendParent, nullptr);
    if (!owner) return;
    std::erase(owner->friendChildsArray, &man);
    if (!man.isRestartable) return;
    man.battle.scope.after(ticks(RETURN_TIME), [owner, &man] {
        createFriend(*owner, {man.data.type, true, man.arrivalEffect});
    });
}

}  // namespace ravel
