// Where the game says what went wrong. Each game has one, used from the game thread only.
// An error is a fault of ours and fails tests and the tour; a warning is something known to be
// missing, for which there is a stand-in.
#pragma once

#include <exception>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravel {

class Log {
public:
    enum class Level { Info, Warning, Error };

    /// Receives the lines: for the console, a test, the debug overlay.
    using Sink = std::function<void(Level, const std::string&)>;
    void addSink(Sink sink) { sinks_.push_back(std::move(sink)); }

    void info(const std::string& text) { write(Level::Info, text); }
    /// Says each text once, however often it is asked to.
    void warning(const std::string& text);
    void error(const std::string& text);

    int errorCount() const { return errorCount_; }

    /// Told of every exception that `guard` caught.
    std::function<void(const std::string&)> onCaught;

    /// Runs `work` so that the game goes on if it throws. `door` names where the call came in:
    /// "frame", "touch", "timer" or "service". Within such a call, guard once more only work whose
    /// failure must not keep the rest from running.
    template <class Work>
    void guard(std::string_view door, Work&& work) {
        try {
            work();
        } catch (const std::exception& problem) {
            caught(door, problem);
        }
    }

private:
    void write(Level level, const std::string& text);
    void caught(std::string_view door, const std::exception& problem);

    std::vector<Sink> sinks_;
    std::set<std::string> warnings_;
    int errorCount_ = 0;
};

}  // namespace ravel
