// The last lines of the log, for support mails and crash reports. The game owns it; whatever goes
// into its Log arrives here. Nothing is written to a file.
#pragma once

#include <deque>

#include "engine/Log.h"
#include "engine/Signal.h"
#include "services/state/Calendar.h"

namespace ravel {

class Debuger {
public:
    /// How a tester sees a line. Red is for errors, and opens the overlay.
    enum class Ink { White = 1, Red, Green, Blue, Magenta };
    struct Line {
        std::string text;  ///< after the seconds since the start
        Ink ink;
    };

    /// A tester's keeps more lines. The log must not be used once this has gone.
    Debuger(Log& log, const Calendar& calendar, bool isTester);
    Debuger(const Debuger&) = delete;
    Debuger& operator=(const Debuger&) = delete;

    /// For a line that the console need not see.
    void showText(const std::string& text, Ink ink = Ink::White);

    /// Oldest first.
    const std::deque<Line>& lines() const { return lines_; }
    /// All of them, each after a line break.
    std::string getLog() const;

    Signal<const Line&> added;

private:
    const Calendar& calendar_;
    Seconds start_;
    std::size_t capacity_;
    std::deque<Line> lines_;
};

}  // namespace ravel
