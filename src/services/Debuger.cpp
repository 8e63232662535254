#include "services/Debuger.h"

namespace ravel {

Debuger::Debuger(Log& log, const Calendar& calendar, bool isTester)
    : calendar_(calendar), start_(calendar.now()), capacity_(isTester ? 150 : 40) {
    log.addSink([this](Log::Level level, const std::string& text) {
        using enum Log::Level;
        showText(text, level == Error ? Ink::Red : level == Warning ? Ink::Magenta : Ink::White);
    });
}

void Debuger::showText(const std::string& text, Ink ink) {
    const Line line{std::to_string(calendar_.now() - start_) + " " + text, ink};
    lines_.push_back(line);
    if (lines_.size() > capacity_) lines_.pop_front();
    added.emit(line);
}

std::string Debuger::getLog() const {
    std::string log;
    for (const Line& line : lines_) log += "\n" + line.text;
    return log;
}

}  // namespace ravel
