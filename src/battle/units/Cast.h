// A status effect: a stun, a poison, a blessing. A unit carries at most one of each name; putting
// the name on again refreshes it. It begins in its constructor, while the unit does not carry it
// yet, and changes the unit through layers that it owns, so effects may overlap and end in any
// order.
#pragma once

#include "battle/units/Spell.h"

namespace ravel {

/// What the giver says about an effect; each effect reads its own few, and has defaults for the
/// rest.
struct CastData {
    std::optional<int> time{};  ///< ticks
    std::optional<double> damage{}, perDamage{}, armor{}, magicArmor{}, count{}, proc{};
    std::optional<float> distance{};
    std::optional<int> team{}, type{};
    bool isCanKill = false;
    /// Only for effects that bring forth units: they are counted to this one's wave.
    const GameUnit* giver = nullptr;
    std::string item{};  ///< a part of equipment

    // Looks that go before the effect's own.
    std::string loop{}, flash{};
    std::optional<float> height{};  ///< of the loop
};

class Cast : public HitHooks {
public:
    Cast(GameUnit& man, int time) : man(man), time(time) {}

    GameUnit& man;

    /// Once a tick. It ends by itself when `time` ticks have passed since it was last put on.
    virtual void eventFrame() {
        if (++timer > time) remove();
    }
    /// It is put on again.
    virtual void update(const CastData& data) {
        timer = 0;
        time = data.time.value_or(time);
    }

    /// Ends it. However often and from wherever this is called, `undo` runs once.
    void remove() {
        if (isRemove_) return;
        isRemove_ = true;
        undo();
    }
    bool isRemove() const { return isRemove_; }

protected:
    /// Takes back what it has changed. The unit still counts as carrying it, and may be dead.
    virtual void undo() {}

    int time;
    int timer = 0;

private:
    bool isRemove_ = false;
};

}  // namespace ravel
