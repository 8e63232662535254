// Writes a line for each battle that the player has won; `tools/journeys` reads these lines. A
// detailed diary has longer lines, and also lists lost battles.
#pragma once

#include <iosfwd>
#include <map>
#include <string>

namespace ravel {

class Game;
class GameEngine;

class Diary {
public:
    /// Only counts, and writes nothing.
    Diary() = default;
    explicit Diary(std::ostream& out, bool isDetailed = false)
        : out_(&out), isDetailed_(isDetailed) {}

    /// Call this after every start of the program.
    void listen(Game& game);
    /// Call this when a battle has its result.
    void note(const GameEngine& battle);
    /// Writes the summary. `why` is the reason for giving up; empty if the player reached his goal.
    void close(const Game& game, const std::string& why);

    const std::string& lastBattle() const { return battle_; }
    /// Defeats at the last battle since it was last won, and its wins in a row.
    int losses() const { return losses_; }
    int wins() const { return wins_; }

private:
    void write(const GameEngine& battle);

    std::ostream* out_ = nullptr;
    bool isDetailed_ = false;
    std::string battle_;
    int losses_ = 0;
    int wins_ = 0;
    double minutes_ = 0;
    int battleCount_ = 0;
    std::map<int, int> passed_;  // number of enemies that got through in this battle, by type
};

}  // namespace ravel
