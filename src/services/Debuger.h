// Keeps the last lines of the log in memory, for support mails and crash reports. The game owns it,
// and everything that is written to the game's Log arrives here. No file is written.
#pragma once

#include <deque>

#include "engine/Log.h"
#include "engine/Signal.h"
#include "services/state/Calendar.h"

namespace ravel {

class Debuger {
public:
    /// The colour in which testers see a line. Red means an error, and also opens the log overlay.
    enum class Ink { White = 1, Red, Green, Blue, Magenta };
    struct Line {
        std::string text;  ///< begins with the seconds since the start
        Ink ink;
    };

    /// Keeps more lines if `isTester`. `log` must not be used after this object is destroyed.
    Debuger(Log& log, const Calendar& calendar, bool isTester);
    Debuger(const Debuger&) = delete;
    Debuger& operator=(const Debuger&) = delete;

    /// Adds a line that isn't printed to the console.
    void showText(const std::string& text, Ink ink = Ink::White);

    /// Oldest first.
    const std::deque<Line>& lines() const { return lines_; }
    /// All lines in one text, each after a line break.
    std::string getLog() const;

    Signal<const Line&> added;

private:
    const Calendar& calendar_;
    Seconds start_;
    std::size_t capacity_;
    std::deque<Line> lines_;
};

}  // namespace ravel
