// A status effect: a stun, a poison, a blessing. A unit carries at most one of each name; putting
// the name on again refreshes it. It begins in its constructor, while the unit does not carry it
// yet, and changes the unit through layers that it owns, so effects may overlap and end in any
// order.
#pragma once

#include <concepts>

#include "battle/units/Spell.h"
#include "engine/Record.h"

namespace ravel {

/// How a setting is called in errors.
struct SettingName {
    template <std::size_t SIZE>
    consteval SettingName(const char (&name)[SIZE]) {  // NOLINT(google-explicit-constructor)
        std::copy_n(name, SIZE, text);
    }
    char text[16]{};
};

/// Something that the giver of an effect may say or leave out. An effect can only read it together
/// with what holds otherwise, or as one that it needs: see `ShownCast::need`.
template <class T, SettingName NAME>
class Setting {
public:
    Setting() = default;
    template <std::convertible_to<std::optional<T>> Value>
    Setting(Value value) : value_(std::move(value)) {}  // NOLINT(google-explicit-constructor)

    T value_or(T other) const { return value_.value_or(std::move(other)); }
    /// `other` is only called if it is needed.
    template <std::invocable Other>
    T value_or(Other other) const {
        return value_ ? *value_ : other();
    }
    const T& neededBy(std::string_view effect) const {
        if (value_) return *value_;
        throw DataError("The status effect " + std::string(effect) + " needs a `" + NAME.text +
                        "`");
    }

private:
    std::optional<T> value_;
};

/// What the giver says about an effect. Each effect reads its own few, and most of them have
/// defaults in data/effects/casts.json. Without these it fails:
///
///     AddArmor, EasyTarget    armor
///     AddDamage, OrcCourage   damage
///     AddItem                 item
///     Blood, Fire, Poison     perDamage
///     MinotaurBuff            damage, armor
///     Slow                    count
struct CastData {
    Setting<int, "time"> time{};  ///< ticks
    Setting<double, "damage"> damage{};
    Setting<double, "perDamage"> perDamage{};
    Setting<double, "armor"> armor{};
    Setting<double, "magicArmor"> magicArmor{};
    Setting<double, "count"> count{};
    Setting<double, "proc"> proc{};
    Setting<float, "distance"> distance{};
    Setting<int, "team"> team{};
    Setting<int, "type"> type{};
    bool isCanKill = false;
    /// Only for effects that bring forth units: they are counted to this one's wave.
    const GameUnit* giver = nullptr;
    Setting<std::string, "item"> item{};  ///< a part of equipment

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
