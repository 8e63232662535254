// A status effect that looks and sounds as data/effects/casts.json says, and lasts as long as it
// says where its giver names no time. It changes its unit through layers that it owns; its end
// takes all of them back, so most effects are no more than a constructor.
#pragma once

#include "battle/units/GameUnit.h"
#include "model/effects/CastDefinition.h"

namespace ravel {

class ShownCast : public Cast {
public:
    void update(const CastData& data) override;

protected:
    ShownCast(GameUnit& man, std::string_view name, const CastData& data);
    /// What the giver has to say, since there is no default. Throws a DataError that names both.
    const auto& need(const auto& setting) const { return setting.neededBy(name_); }

    /// Takes the layers and the looks away; an override calls it, too.
    void undo() override;

    /// Shows what it shows at its start once more.
    void flash() const { showOnce(definition.start); }

    /// With the looks that its giver has chosen.
    const CastDefinition definition;

private:
    void showOnce(const std::optional<CastLook>& look) const;

    const std::string name_;
};

}  // namespace ravel
