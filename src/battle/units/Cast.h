// A status effect on a unit, such as a stun, a poison or a blessing. A unit has at most one effect
// of each name; adding the name again restarts it. Effects usually change the unit through layers
// of their own, so several can overlap and end in any order.
#pragma once

#include <concepts>

#include "battle/units/Spell.h"
#include "engine/Record.h"

namespace ravel {

/// The name of a setting, for error messages.
struct SettingName {
    template <std::size_t SIZE>
    consteval SettingName(const char (&name)[SIZE]) {  // NOLINT(google-explicit-constructor)
        std::copy_n(name, SIZE, text);
    }
    char text[16]{};
};

/// An optional value that the code which adds an effect can pass to it. The effect can read it only
/// with a default (`value_or`), or as a required value, which throws if it is missing; see
/// `ShownCast::need`.
template <class T, SettingName NAME>
class Setting {
public:
    Setting() = default;
    template <std::convertible_to<std::optional<T>> Value>
    Setting(Value value) : value_(std::move(value)) {}  // NOLINT(google-explicit-constructor)

    T value_or(T other) const { return value_.value_or(std::move(other)); }
    /// `other` is called only if there is no value.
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

/// Settings for a status effect, passed by the code that adds it. Each effect reads only a few of
/// them, and most have defaults in data/effects/casts.json. These effects fail without the
/// following settings:
///
///     AddArmor, EasyTarget    armor
///     AddDamage, OrcCourage   damage
///     AddItem                 item
///     Blood, Fire, Poison     perDamage
///     MinotaurBuff            damage, armor
///     Slow                    count
struct CastData {
    Setting<int, "time"> time{};  ///< in ticks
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
    /// Only for effects that create units: in statistics, the new units have the road and number of
    /// `giver`.
    const GameUnit* giver = nullptr;
    Setting<std::string, "item"> item{};  ///< a part of equipment

    // Names of animations that replace the effect's own.
    std::string loop{}, flash{};
    std::optional<float> height{};  ///< height of the looped animation
};

class Cast : public HitHooks {
public:
    /// The constructor begins the effect. At this time, the effect isn't in the unit's list yet.
    Cast(GameUnit& man, int time) : man(man), time(time) {}

    GameUnit& man;

    /// Called once a tick. The effect ends `time` ticks after it was last added.
    virtual void eventFrame() {
        if (++timer > time) remove();
    }
    /// Called when the effect is added again.
    virtual void update(const CastData& data) {
        timer = 0;
        time = data.time.value_or(time);
    }

    /// Ends the effect. `undo` runs only once, however often this is called.
    void remove() {
        if (isRemove_) return;
        isRemove_ = true;
        undo();
    }
    bool isRemove() const { return isRemove_; }

protected:
    /// Reverts the changes to the unit, which may be dead. The unit still has the effect during
    /// this call.
    virtual void undo() {}

    int time;
    int timer = 0;

private:
    bool isRemove_ = false;
};

}  // namespace ravel
