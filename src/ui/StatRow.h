// The numbers of a unit or card side by side around its middle, each with its icon. What is 0 is
// left out.
#pragma once

#include "engine/Node.h"
#include "services/constants/Colors.h"

namespace ravel {

class Game;

class StatRow : public Group {
public:
    struct Entry {
        std::string name;  ///< of its icon among "heroDataIcons/", and of its column
        double value = 0;
        Color color = FONT_COLOR1;
    };

    StatRow(Game& game, std::vector<Entry> entries);
};

}  // namespace ravel
