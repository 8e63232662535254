// Base class of status effects whose look, sound and default duration are in
// data/effects/casts.json. An effect changes its unit only through layers that it owns. They are
// removed when it ends, so most effects need only a constructor.
#pragma once

#include "battle/units/GameUnit.h"
#include "model/effects/CastDefinition.h"

namespace ravel {

class ShownCast : public Cast {
public:
    void update(const CastData& data) override;

protected:
    ShownCast(GameUnit& man, std::string_view name, const CastData& data);
    /// A setting without a default. If the giver of the effect hasn't set it, this throws a
    /// DataError that names both.
    const auto& need(const auto& setting) const { return setting.neededBy(name_); }

    /// Removes the layers and what the effect shows. Overrides have to call it, too.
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
