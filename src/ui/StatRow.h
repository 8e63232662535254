// The values of a unit, card or skill in a row, each with its icon. Values with the same name are
// shown below each other in one column. A column is left out if its last value is 0.
#pragma once

#include "engine/Node.h"
#include "model/cards/ShownValues.h"
#include "services/constants/Colors.h"

namespace ravel {

class Game;
class SmallHelpManager;

/// The value with its unit, as it is written on all screens.
std::string valueText(Game& game, const ShownValue& shown);

class StatRow : public Group {
public:
    struct Entry {
        std::string name;  ///< name of the icon in "heroDataIcons/", and key of the tooltip
        double value = 0;
        Color color = FONT_COLOR1;
        std::string sign{};   ///< replaces the default unit of the value
        bool isGain = false;  ///< an increase, which is shown with a plus sign
    };

    StatRow(Game& game, const std::vector<Entry>& entries);
    StatRow(Game& game, const std::vector<ShownValue>& values);

    /// Shows a tooltip while a finger rests on a column.
    void explain(SmallHelpManager& helps);

private:
    Game& game_;
};

}  // namespace ravel
