// The books on what the player owns. They look at it in every frame, and call what one frame has
// given and taken a deed: "gems -40 for a gain". What he pays is told exactly, what he gets isn't,
// since prizes are drawn. Energy counts as spent when it is no longer at stake.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Game;

class Books {
public:
    /// A program has begun, and has loaded its save. What it has less than the one before is lost.
    void open(Game& game);
    void look(Game& game);
    /// Whatever has changed since the last look is nobody's business.
    void settle(Game& game);
    /// A touch is about to come: what it costs has to change something.
    void expectDeed(Game& game) { rest_ = restOf(game); }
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
    /// All else that is saved, but for clocks and counters of news.
    static std::string restOf(Game& game);
    void book(const Figures& now, Game& game);

    std::optional<Figures> figures_;
    std::string rest_;
    std::vector<std::string> deeds_, faults_;
};

}  // namespace ravel
