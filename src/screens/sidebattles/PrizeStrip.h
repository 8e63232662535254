// What is to be won day by day, stage by stage, wave by wave: a note for each, with its cards.
#pragma once

#include "model/cards/Prizes.h"
#include "ui/Scroller.h"

namespace ravel {

class PrizeNote final : public Group {
public:
    enum class Kind {
        Stage,   ///< of an island or an event: a win is worth a star, too
        Day,     ///< of the outpost
        Wave,    ///< of an arena; the title is its number
        Crystal  ///< of a tower's floor, without a title
    };
    static Vec2 sizeOf(Kind kind);

    /// A tap on a card that lies face up tells all about it.
    PrizeNote(Game& game, Kind kind, const std::string& title,
              const std::vector<PrizeSample>& prizes);
};

/// Any number of notes on a strip that scrolls. Only those in view are there.
class PrizeStrip final : public Scoped<> {
public:
    struct Note {
        std::string title;
        std::vector<PrizeSample> prizes;
        Callback onTap{};  ///< beside a card that lies face up
    };

    /// It shows its end first, if it is long, and then comes back to the beginning.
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
