// Writes a line for each battle that the automatic player has won. `tools/journeys` reads these
// lines. A detailed diary has longer lines, and also lists lost battles.
#pragma once

#include <iosfwd>
#include <map>
#include <string>

namespace ravel {

class Game;
class GameEngine;

class Diary {
public:
    /// A diary that writes nothing, and only counts battles.
    Diary() = default;
    explicit Diary(std::ostream& out, bool isDetailed = false)
        : out_(&out), isDetailed_(isDetailed) {}

    /// Call this after every start of the game.
    void listen(Game& game);
    /// Call this once when a battle has ended.
    void note(const GameEngine& battle);
    /// Writes a summary. `why` tells why the player gave up; it is empty if he reached his goal.
    void close(const Game& game, const std::string& why);

    const std::string& lastBattle() const { return battle_; }
    /// How often in a row the player has lost the last battle.
    int losses() const { return losses_; }
    /// How often the player has won the last battle since he last fought another one.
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
