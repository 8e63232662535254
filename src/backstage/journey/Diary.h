// What a journey looks like afterwards: a line for each battle that was won, which `tools/journeys`
// reads, too. If it is a detailed one, it also tells who got through, and of the battles that were
// lost.
#pragma once

#include <iosfwd>
#include <map>
#include <string>

namespace ravel {

class Game;
class GameEngine;

class Diary {
public:
    /// One that only counts, and tells nobody.
    Diary() = default;
    explicit Diary(std::ostream& out, bool isDetailed = false)
        : out_(&out), isDetailed_(isDetailed) {}

    /// At every start of the program.
    void listen(Game& game);
    /// A battle has ended.
    void note(const GameEngine& battle);
    /// `why` he plays no further; empty at the road's end.
    void close(const Game& game, const std::string& why);

    const std::string& lastBattle() const { return battle_; }
    /// How often it was lost since the last win, and won.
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
    std::map<int, int> passed_;  // by type, in this battle
};

}  // namespace ravel
