// The books on what the player owns. They look at it in every frame, and call what one frame has
// given and taken a deed: "gems -40 for a gain". What he pays is told exactly, what he gets isn't,
// since prizes are drawn. Energy counts as spent when it is no longer at stake.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/Handle.h"

namespace ravel {

class Game;

class Books {
public:
    /// A program has begun, and has loaded its save. What it has less than the one before is lost.
    void open(Game& game);
    /// The program is about to be killed. The next one has to find everything as it is now or, if
    /// that `mayMiss` the last touch, as it was before.
    void leave(Game& game, bool mayMiss);
    /// The next one has just loaded its save.
    void find(Game& game);
    void look(Game& game);
    /// Whatever has changed since the last look is nobody's business.
    void settle(Game& game);
    /// A film has ended, or the store says that something is paid for. That has to bring something,
    /// unless it `isNeedless`: then nothing may change.
    void hear(Game& game, const Callback& answer, bool isNeedless);
    /// A touch is about to come: what it costs has to change something.
    void expectDeed(Game& game);
    /// All that is saved but for gems, energy and the time, when the last touch came.
    const std::string& rest() const { return rest_; }

    /// Without energy that comes back by itself.
    const std::vector<std::string>& deeds() const { return deeds_; }
    const std::vector<std::string>& faults() const { return faults_; }

private:
    static constexpr std::array NAMES{"gems",   "energy", "cards",   "heroes",
                                      "levels", "stars",  "products"};
    using Figures = std::array<int, NAMES.size()>;

    static Figures figuresOf(const Game& game);
    /// All that is saved, but for gems, energy and waits.
    static std::string restOf(Game& game);
    /// The same, but for energy and the score, which a battle changes until it is over.
    static std::string lastingOf(Game& game);
    void book(const Figures& now, Game& game);

    std::optional<Figures> figures_;
    std::string rest_;
    std::string touched_;            // all that was saved when the last touch came
    std::vector<std::string> left_;  // what the next program may find
    std::vector<std::string> deeds_, faults_;
};

}  // namespace ravel
