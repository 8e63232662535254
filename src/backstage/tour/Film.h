// Shots of a piece of the running game, side by side on one sheet, to be read like a comic: a
// still picture does not show a foot that slides or a blow that comes late.
#pragma once

#include <deque>

#include "engine/Pictures.h"
#include "engine/Stage.h"

namespace ravel {

class Game;

struct Take {
    std::function<Vec2()> centre;  ///< on the screen; asked before every shot, so it may follow
    Vec2 size{200, 170};
    int shots = 24;
    int framesApart = 2;
};

class Film {
public:
    Film(Game& game, Textures& textures, Take take);

    /// Photographs the game's stage as it is now into the next place, and numbers it by its frame.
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
