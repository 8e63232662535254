// What a journey looks like afterwards: a line for each battle, once it is won or given up.
#pragma once

#include <iosfwd>
#include <string>

namespace ravel {

class Game;
class GameEngine;

class Diary {
public:
    explicit Diary(std::ostream& out) : out_(out) {}

    /// A battle has ended; a win closes its line.
    void note(const GameEngine& battle);
    /// How often the last battle was lost in a row.
    int losses() const { return losses_; }
    /// How often it was won.
    int winsInARow() const { return wins_; }

    /// `why` he plays no further; empty at the road's end.
    void close(const Game& game, const std::string& why);

private:
    void write(const GameEngine& battle);

    std::ostream& out_;
    std::string battle_;
    int losses_ = 0;
    int wins_ = 0;
    int tries_ = 0;
    double minutes_ = 0;
    int battleCount_ = 0;
};

}  // namespace ravel
