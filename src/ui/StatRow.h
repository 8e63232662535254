// The numbers of a unit, card or skill side by side around its middle, each with its icon. Values
// of one name share a column, one under the other, which is left out if the last of them is 0.
#pragma once

#include "engine/Node.h"
#include "model/cards/ShownValues.h"
#include "services/constants/Colors.h"

namespace ravel {

class Game;
class SmallHelpManager;

/// As it is written everywhere, with its unit.
std::string valueText(Game& game, const ShownValue& shown);

class StatRow : public Group {
public:
    struct Entry {
        std::string name;  ///< of its icon among "heroDataIcons/", of its tooltip and its column
        double value = 0;
        Color color = FONT_COLOR1;
        std::string sign{};   ///< in place of the unit that such values have
        bool isGain = false;  ///< it is what is added, and has a plus
    };

    StatRow(Game& game, const std::vector<Entry>& entries);
    StatRow(Game& game, const std::vector<ShownValue>& values);

    /// A finger on a column opens its tooltip there.
    void explain(SmallHelpManager& helps);

private:
    Game& game_;
};

}  // namespace ravel
