/*
 * Receives log entries through a sink, puts the seconds since its construction before the text,
 * and keeps them in a queue of limited length. Each stored line is also emitted to listeners, with
 * an ink chosen by its level.
 */
#include "services/Debuger.h"

namespace ravel {

namespace {

constexpr std::size_t KEPT_LINES = 40;
constexpr std::size_t KEPT_LINES_OF_TESTERS = 150;

Debuger::Ink inkOf(Log::Level level) {
    if (level == Log::Level::Error) return Debuger::Ink::Red;
    if (level == Log::Level::Warning) return Debuger::Ink::Magenta;
    return Debuger::Ink::White;
}

}  // namespace

Debuger::Debuger(Log& log, const Calendar& calendar, bool isTester)
    : calendar_(calendar),
      start_(calendar.now()),
      capacity_(isTester ? KEPT_LINES_OF_TESTERS : KEPT_LINES) {
    log.addSink(
        [this](Log::Level level, const std::string& text) { showText(text, inkOf(level)); });
}

void Debuger::showText(const std::string& text, Ink ink) {
    const Seconds sinceStart = calendar_.now() - start_;
    const Line line{std::to_string(sinceStart) + " " + text, ink};
    lines_.push_back(line);
    // One removal is enough, as a call adds one line: with 40 kept, the 41st pushes out the first.
    if (lines_.size() > capacity_) lines_.pop_front();
    // The local copy stays valid even if a listener adds lines and the queue drops this one.
    added.emit(line);
}

std::string Debuger::getLog() const {
    std::string log;
    for (const Line& line : lines_) log += "\n" + line.text;
    return log;
}

}  // namespace ravel
