// A status effect that looks and sounds as data/effects/casts.json says, and lasts as long as it
// says where its giver names no time.
#pragma once

#include "battle/units/Cast.h"
#include "model/effects/CastDefinition.h"

namespace ravel {

class ShownCast : public Cast {
public:
    void update(const CastData& data) override;

protected:
    ShownCast(GameUnit& man, std::string_view name, const CastData& data);
    /// Takes the looks away; an override calls it, too.
    void undo() override;

    const CastDefinition& definition;

private:
    void showOnce(const std::optional<CastLook>& look) const;
};

}  // namespace ravel
