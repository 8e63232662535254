// The game's log. Each game has one, and only the game thread uses it. An error makes tests and the
// tour fail, since it is nearly always a bug. A warning reports a problem that the game can handle.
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

    /// Receives each line, for example for the console, a test or the log overlay.
    using Sink = std::function<void(Level, const std::string&)>;
    void addSink(Sink sink) { sinks_.push_back(std::move(sink)); }

    void info(const std::string& text) { write(Level::Info, text); }
    /// Logs each text only once.
    void warning(const std::string& text);
    void error(const std::string& text);

    int errorCount() const { return errorCount_; }

    /// Called for each exception that `runSafely` has caught.
    std::function<void(const std::string&)> onCaught;

    /// Runs `work` and logs an exception instead of letting it end the game. `door` names the
    /// entrance through which the system has called the game: "frame", "touch", "timer" or
    /// "service". Inside such a call, use `runSafely` only for steps whose failure must not prevent
    /// the following steps.
    template <class Work>
    void runSafely(std::string_view door, Work&& work) {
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
