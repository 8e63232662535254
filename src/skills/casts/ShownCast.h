// Base class of status effects whose look, sound and default duration are in
// data/effects/casts.json. An effect usually changes its unit through layers that it owns. These
// layers are removed when the effect ends, so most effects need only a constructor.
#pragma once

#include "battle/units/GameUnit.h"
#include "model/effects/CastDefinition.h"

namespace ravel {

class ShownCast : public Cast {
public:
    void update(const CastData& data) override;

protected:
    ShownCast(GameUnit& man, std::string_view name, const CastData& data);
    /// Returns the value of a setting that has no default. Throws a DataError that names the effect
    /// and the setting if the giver of the effect hasn't set it.
    const auto& need(const auto& setting) const { return setting.neededBy(name_); }

    /// Removes the layers, and everything that the effect shows. An override must call this
    /// function, too.
    void undo() override;

    /// Shows the animation of the effect's start once more.
    void flash() const { showOnce(definition.start); }

    /// The effect's data, with the looks that the giver has chosen.
    const CastDefinition definition;

private:
    void showOnce(const std::optional<CastLook>& look) const;

    const std::string name_;
};

}  // namespace ravel
