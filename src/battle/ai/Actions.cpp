// Actions for waiting, animations and positions.
#include "battle/ai/Actions.h"

#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"

namespace ravel {

// With n = 3 the calls return false, false, true. Values of 1 or less are done with the first
// call.
Action ActWait(int n) {
    return [n, calls = 0]() mutable {
        ++calls;
        if (calls < n) return false;
        // Starts the count again, which an action that is repeated in rounds needs.
        calls = 0;
        return true;
    };
}

Action ActChangeSkin(GameUnit& man, std::string_view clip) {
    return act([&man, clip = std::string(clip)] { man.loadSkin(clip); });
}

// Keeps a reference to `clip`, so the clip must exist as long as the action. The overload above
// copies the name instead, because a view doesn't own its text.
Action ActChangeSkin(GameUnit& man, const Layered<std::string>& clip) {
    return act([&man, &clip] { man.loadSkin(clip.get()); });
}

Action ActWaitEndAnimation(GameUnit& man) {
    // Stores a hash instead of the name, so that the action needs no memory allocation.
    return [&man, firstClip = std::size_t{0}]() mutable {
        if (man.currentAnim == ANIM_STAY) return true;
        const std::size_t clip = std::hash<std::string>()(man.currentAnim);
        // 0 means that no clip has been seen yet. The first call therefore compares the clip with
        // itself and goes on waiting.
        if (firstClip == 0) firstClip = clip;
        return clip != firstClip;
    };
}

Action ActRotateToPoint(GameUnit& man, Vec2 point) {
    return act([&man, point] { man.rotateTo(point); });
}

Action ActRotateToPoint(GameUnit& man, const GameUnit& other) {
    return act([&man, &other] { man.rotateTo(other.position()); });
}

Action ActRotateToTarget(GameUnit& man) {
    return act([&man] {
        // Without a target the unit keeps its direction, and the action is done all the same.
        if (man.currentTarget) man.rotateTo(man.currentTarget->position());
    });
}

Action ActSetPosition(GameUnit& man, Vec2 point) {
    return act([&man, point] {
        man.setPosition(point);
        man.loadSkin(ANIM_STAY);
    });
}

Action ActSetStayPoint(GameUnit& man, Vec2 point) {
    return act([&man, point] { man.pointToStay = point; });
}

Action ActCreateEffect(GameUnit& man, Vec2 point, std::string_view name) {
    // Holds the battle and a copy of the name, so the unit isn't needed when the action runs.
    return act([&battle = man.battle, point, name = std::string(name)] {
        battle.createEffect(name, point);
    });
}

Action ActPlaySound(GameUnit& man, std::string id, int delay) {
    return act([&battle = man.battle, id = std::move(id), delay] {
        SoundManager& sounds = battle.game.sounds;
        // A delay of 0 or less plays the sound at once.
        if (delay > 0) {
            sounds.tPlaySound(battle.scope, id, delay);
        } else {
            sounds.playSound(id);
        }
    });
}

Action ActMonsterPass(GameUnit& man) {
    return act([&man] {
        // The event hands the unit to its listeners, so it has to come before the deletion.
        man.battle.game.observer.dispatchEvent(ENEMY_PASS, man);
        man.deleteIt();
    });
}

Action ActExecuteSpells(GameUnit& man) {
    return act([&man] {
        // The size is read again in each round, which keeps the index in range if a skill changes
        // the list.
        for (std::size_t i = 0; i < man.spells().size(); ++i) {
            Spell& spell = *man.spells()[i];
            man.call(spell, [&] {
                // The result of execute is dropped: unlike CastSpellsState, this action doesn't
                // wait until a skill is over.
                if (spell.isSelect()) spell.execute();
            });
        }
    });
}

}  // namespace ravel
