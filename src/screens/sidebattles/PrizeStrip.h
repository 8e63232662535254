// Shows the prizes that the player can win next: a note with cards for each day at the outpost, for
// each battle on an island, and so on.
#pragma once

#include "model/cards/Prizes.h"
#include "ui/Scroller.h"

namespace ravel {

class PrizeNote final : public Group {
public:
    enum class Kind {
        Stage,   ///< of an island or an event; a win also brings a star
        Day,     ///< of the outpost
        Wave,    ///< of an arena; the title is the number of the wave
        Crystal  ///< of a tower's floor, without a title
    };
    static Vec2 sizeOf(Kind kind);

    /// Tapping a card that lies face up opens the window about it.
    PrizeNote(Game& game, Kind kind, const std::string& title,
              const std::vector<PrizeSample>& prizes);
};

/// A strip of notes that the player can scroll. Only the notes in view exist.
class PrizeStrip final : public Scoped<> {
public:
    struct Note {
        std::string title;
        std::vector<PrizeSample> prizes;
        Callback onTap{};  ///< for taps that don't hit a card lying face up
    };

    /// If the strip is long, it first shows its end and then slides back to the beginning.
    PrizeStrip(Game& game, float width, PrizeNote::Kind kind, std::vector<Note> notes);

private:
    void showNotes();

    Game& game_;
    const PrizeNote::Kind kind_;
    const Vec2 size_;  ///< of a note
    const float step_;
    std::vector<Note> notes_;
    Ref<Scroller> strip_;
    std::map<int, Ref<Node>> shown_;
};

}  // namespace ravel
