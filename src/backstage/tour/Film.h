// A film is a sheet with several pictures of the game, taken one after another. It shows faults of
// motion that a single picture can't show, such as a sliding foot or a late blow.
#pragma once

#include <deque>

#include "engine/Pictures.h"
#include "engine/Stage.h"

namespace ravel {

class Game;

struct Take {
    /// The point of the screen that is in the middle of a picture. This is called before every
    /// picture, so that the film can follow a unit.
    std::function<Vec2()> centre;
    Vec2 size{200, 170};
    int shots = 24;
    int framesApart = 2;
};

class Film {
public:
    Film(Game& game, Textures& textures, Take take);

    /// Adds a picture of what the game shows now to the sheet, labelled with its frame number.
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
