// Puts pictures from a moment of the running game side by side on one sheet. They show faults of
// motion that a single picture can't, such as a sliding foot or a late blow.
#pragma once

#include <deque>

#include "engine/Pictures.h"
#include "engine/Stage.h"

namespace ravel {

class Game;

struct Take {
    /// On the screen; called before every shot, so that the film can follow a unit.
    std::function<Vec2()> centre;
    Vec2 size{200, 170};
    int shots = 24;
    int framesApart = 2;
};

class Film {
public:
    Film(Game& game, Textures& textures, Take take);

    /// Adds a picture of the game's stage to the sheet, with the number of its frame.
    void shoot();
    const Stage& sheet() const { return sheet_; }

private:
    Game& game_;
    Textures& textures_;
    Take take_;
    int columns_ = 1;
    float scale_ = 0;
    std::deque<Page> pages_;
    std::deque<Picture> shots_;
    Clock still_;
    Stage sheet_;
};

}  // namespace ravel
